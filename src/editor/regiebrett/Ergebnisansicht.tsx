/*
 * Lays out the result of a run: the heading, the gallery with its selection bar, the findings, and
 * the chat about one ad. Selection, active ad and playing position live in the shared board state,
 * so the gallery and the chat agree on the active ad without knowing each other. Cards report
 * clicks and playing time, the gallery writes them to the board, and the chat follows. Without any
 * ad, the causes take the place of the gallery and the chat is left out.
 */
import { useStore } from 'zustand';
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import type { AdsPlan, RegieAds } from '../../lib/projekt/anzeigentypen.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { Haken } from '../../ui/Schalter.tsx';
import { AdKarte } from './AdKarte.tsx';
import { Befunde, Ursachen } from './Befunde.tsx';
import styles from './RegieBoard.module.css';
import { generieren, inSchnittUebernehmen, setBrett, useBrett } from './stand.ts';
import { VelmiChat } from './VelmiChat.tsx';
import { exportplatz, variantenExportieren } from './variantenexport.ts';

/** The ads of the project: watched, chosen, changed by a sentence, taken over or exported. */
export function Ergebnisansicht({ ads: { plaene, ergebnis } }: { ads: RegieAds }) {
  // Counts the ads that carry warnings, not the warnings: two ads with three and one give 2.
  const mitHinweis = plaene.filter(({ plan }) => plan.warnungen.length).length;
  const titel = plaene.length
    ? `${mitWort(plaene.length, 'Ad', 'Ads')} erstellt`
    : 'Keine Anzeige entstanden';
  return (
    <div className={styles.ergebnis}>
      <header className={styles.ergebniskopf}>
        <div>
          <h2>
            {titel}
            {mitHinweis > 0 && <span> · {mitHinweis} mit Hinweis</span>}
          </h2>
          {ergebnis.kopf && <p>{ergebnis.kopf}</p>}
        </div>
        <div className={styles.knoepfe}>
          <Knopf art={plaene.length ? 'normal' : 'haupt'} onClick={() => setBrett({ einstellungen: true })}>
            Einstellungen ändern
          </Knopf>
          {/* Where nothing came out, the same would come out again. */}
          {plaene.length > 0 && (
            <Knopf onClick={() => generieren({ neben: plaene })}>Weitere Varianten</Knopf>
          )}
        </div>
      </header>
      <div className={styles.ergebnisbereich}>
        <div className={styles.galerie}>
          {plaene.length > 0 ? <Galerie plaene={plaene} /> : <Ursachen ergebnis={ergebnis} />}
          <Befunde ergebnis={ergebnis} alle={!plaene.length} />
        </div>
        {plaene.length > 0 && <Chat plaene={plaene} />}
      </div>
    </div>
  );
}

function Chat({ plaene }: { plaene: readonly AdsPlan[] }) {
  const aktiv = useBrett((stand) => stand.aktiv);
  // findIndex gives -1 if no ad is active or the active one no longer exists; the bound turns that
  // into 0, the first ad. This matches the fallback of the gallery, so the chat refers to the card
  // that is marked.
  const stelle = Math.max(
    0,
    plaene.findIndex(({ plan }) => plan.id === aktiv),
  );
  const eintrag = plaene[stelle];
  // The number counts from 1, like the one on the card. Without plans the entry is undefined and
  // nothing is drawn.
  return eintrag && <VelmiChat bezug={{ eintrag, nummer: stelle + 1 }} />;
}

function Galerie({ plaene }: { plaene: readonly AdsPlan[] }) {
  const gewaehlt = useBrett((stand) => stand.gewaehlt);
  // Before the first click no ad is active, so the first one stands in; the board itself isn't
  // changed by that.
  const aktiv = useBrett((stand) => stand.aktiv) ?? plaene[0]?.plan.id;
  const exportLaeuft = useStore(exportplatz, ({ phase }) => phase === 'laeuft');
  // Goes through the plans and not through the ids, so ids without a plan drop out, and export and
  // takeover get the ads in gallery order, whatever order they were ticked in.
  const gewaehlte = plaene.filter(({ plan }) => gewaehlt.includes(plan.id));
  // Comparing lengths is enough because the chosen ones are a subset of the plans. With no plans
  // it would be true, but the gallery is only drawn if there are some.
  const alle = gewaehlte.length === plaene.length;
  // Toggles one id and builds a new array either way instead of changing the stored one.
  const markieren = (id: string) =>
    setBrett({
      gewaehlt: gewaehlt.includes(id) ? gewaehlt.filter((eine) => eine !== id) : [...gewaehlt, id],
    });
  return (
    <>
      <div className={styles.wahlleiste}>
        <Haken an={alle} setze={(an) => setBrett({ gewaehlt: an ? plaene.map(({ plan }) => plan.id) : [] })}>
          Alle auswählen
        </Haken>
        <span className={styles.leise}>{gewaehlte.length} ausgewählt</span>
        <Knopf
          art={gewaehlte.length ? 'haupt' : 'normal'}
          disabled={!gewaehlte.length || exportLaeuft}
          onClick={() => variantenExportieren(gewaehlte)}
        >
          {exportLaeuft ? 'Export läuft…' : 'Ausgewählte exportieren'}
        </Knopf>
        <Knopf disabled={!gewaehlte.length} onClick={() => inSchnittUebernehmen(gewaehlte)}>
          In Schnitt übernehmen
        </Knopf>
      </div>
      <div className={styles.karten}>
        {plaene.map((eintrag, i) => {
          // The id links a card to the selection and to the active ad. A click on the card that is
          // already active writes nothing, as it would set the position back to 0. Playing makes
          // its ad the active one, together with the second reached. The export button of the
          // active card stands out only while nothing is ticked; after that the one in the bar
          // does.
          const { id } = eintrag.plan;
          return (
            <AdKarte
              key={id}
              eintrag={eintrag}
              nummer={i + 1}
              gewaehlt={gewaehlt.includes(id)}
              aktiv={id === aktiv}
              alsNaechstes={id === aktiv && !gewaehlte.length}
              exportLaeuft={exportLaeuft}
              anklicken={() => id !== aktiv && setBrett({ aktiv: id, sekunde: 0 })}
              markieren={() => markieren(id)}
              inSchnitt={() => inSchnittUebernehmen([eintrag])}
              exportieren={() => variantenExportieren([eintrag])}
              zeitMelden={(sekunde) => setBrett({ aktiv: id, sekunde })}
            />
          );
        })}
      </div>
    </>
  );
}

/*
 * Lists the shorts of the project as cards under a total, a button for making new ones and the
 * progress of the run. The project comes from the editor store, the search term and the chosen
 * target timeline from the studio store, and the state of a running job from useAuftrag. A card
 * passes only its short's id to the functions that open, export or take over, so these look the
 * short up themselves. The target is chosen once above the cards and not per card.
 */
import { minSek, passtZurSuche } from '../../../lib/medien/text.ts';
import type { Sequenz } from '../../../lib/projekt/typen.ts';
import { letztesEnde } from '../../../lib/tempo/dauer.ts';
import { Auswahl } from '../../../ui/Auswahl.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Menue } from '../../../ui/Menue.tsx';
import { useEditor } from '../../store/useEditor.ts';
import { useAuftrag } from '../auftrag.ts';
import { setShortsEntwurf } from '../entwurf.ts';
import { gespeicherteShorts, hauptzeitachsen } from '../zeitachsen.ts';
import { shortExportieren } from './GespeicherterShort.tsx';
import { ShortBild } from './ShortBild.tsx';
import { SHORTSTAND_NAMEN, ShortsFortschritt } from './ShortsFortschritt.tsx';
import styles from './Studio.module.css';
import { setStudio, shortOeffnen, useStudio, zielzeitachse } from './stand.ts';
import { shortAlsProjektOeffnen, shortUebernehmenIn } from './uebernahme.ts';

/** All shorts, each with what can be done with it. */
export function Ergebnisse() {
  const project = useEditor((stand) => stand.project);
  const suche = useStudio((stand) => stand.suche);
  // The header counts this full list, while the search narrows only the cards: with 5 shorts and 2
  // matching names it still says "5 Shorts" above two cards.
  const shorts = gespeicherteShorts(project);
  // The choice of a target appears only from two main timelines on, since with one there is
  // nothing to choose.
  const ziele = hauptzeitachsen(project);
  // The value is dropped, the subscription is what counts: zielzeitachse gets only the project, so
  // without this line a new ziel would not make this component render and the selection could keep
  // showing the old entry.
  useStudio((stand) => stand.ziel);
  return (
    <div className={styles.formular}>
      <div className={styles.zeile}>
        <strong>
          {shorts.length} {shorts.length === 1 ? 'Short' : 'Shorts'}
        </strong>
        <Knopf groesse="klein" onClick={() => setShortsEntwurf({ ansicht: 'quelle' })}>
          Neue Shorts erstellen
        </Knopf>
      </div>
      <ShortsFortschritt />
      {ziele.length > 1 && (
        <Auswahl
          name="nach"
          tipp="In welche Zeitachse soll übernommen werden?"
          werte={ziele.map(({ id, name }) => ({ wert: id, text: `nach „${name}"` }))}
          wert={zielzeitachse(project)?.id ?? null}
          setze={(ziel) => setStudio({ ziel })}
        />
      )}
      {shorts
        .filter(({ name }) => passtZurSuche(name, suche.trim()))
        .map((seq) => (
          <ShortErgebnisKarte key={seq.id} seq={seq} />
        ))}
    </div>
  );
}

function ShortErgebnisKarte({ seq }: { seq: Sequenz }) {
  // Undefined without a job and for shorts the job does not list; the card then leaves out the
  // state, warum and grund.
  const stand = useAuftrag()?.staende.find(({ seqId }) => seqId === seq.id);
  const { width, height } = seq.settings;
  return (
    <article className={styles.karte} data-tabhalt>
      <button
        type="button"
        className={styles.kartenbild}
        data-tipp="Diesen Short bearbeiten"
        aria-label={`${seq.name} bearbeiten`}
        onClick={() => shortOeffnen(seq.id)}
      >
        <ShortBild seq={seq} />
      </button>
      <div className={styles.kartentext}>
        <strong>{seq.name}</strong>
        <span>
          {minSek(letztesEnde(seq.clips))} · {width}×{height}
          {stand && ` · ${SHORTSTAND_NAMEN[stand.art]}`}
        </span>
        {stand?.warum && <p>{stand.warum}</p>}
        {stand?.grund && <Hinweis art="warnung">{stand.grund}</Hinweis>}
        <div className={styles.knoepfe}>
          <Knopf groesse="klein" onClick={() => shortOeffnen(seq.id)}>
            Bearbeiten
          </Knopf>
          <Knopf groesse="klein" onClick={() => shortExportieren(seq.id)}>
            Exportieren
          </Knopf>
          <Menue
            ausrichtung="end"
            knopf={<Knopf groesse="klein">Übernehmen…</Knopf>}
            eintraege={[
              {
                text: 'In Timeline übernehmen',
                tipp: 'Die Clips dieses Shorts hinter allem Bestehenden einfügen',
                // The three ways into a timeline share one function and differ in this second
                // argument, which decides where the clips go.
                tun: () => shortUebernehmenIn(seq.id, 'ende'),
              },
              {
                text: 'Am Abspielkopf',
                tipp: 'Ab dem Abspielkopf einfügen — vorhandene Clips bleiben, notfalls auf neuen Spuren',
                tun: () => shortUebernehmenIn(seq.id, 'abspielkopf'),
              },
              {
                text: 'Auf neuen Spuren',
                tipp: 'Auf eigenen, neuen Spuren ab dem Abspielkopf einfügen',
                tun: () => shortUebernehmenIn(seq.id, 'neueSpur'),
              },
              {
                text: 'Als neues Projekt öffnen',
                tipp: 'Diesen Short als eigenes, noch nicht gespeichertes Projekt öffnen',
                // The one entry that takes no place argument, since it goes into a project of its
                // own and not into the chosen target.
                tun: () => shortAlsProjektOeffnen(seq.id),
              },
            ]}
          />
        </div>
      </div>
    </article>
  );
}

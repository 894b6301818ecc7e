import { useStore } from 'zustand';
import { bausteineVon, REGIE_ROLLEN } from '../../lib/regie/bausteine.ts';
import { REFERENZ_GRENZEN } from '../../lib/regie/referenz.ts';
import { Feldzeile } from '../../ui/Feldzeile.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Klappe } from '../../ui/Klappe.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Segmente } from '../../ui/Segmente.tsx';
import { Textbereich } from '../../ui/Textfeld.tsx';
import { Wertfeld } from '../../ui/Wertfeld.tsx';
import { zahlform } from '../../ui/wertform.ts';
import { bibliothekZeigen } from '../ansicht/spalten.ts';
import { setRegieEntwurf, useRegieEntwurf } from '../regie/entwurf.ts';
import { useEditor } from '../store/useEditor.ts';
import { Langmaterial } from './Langmaterial.tsx';
import styles from './RegieBoard.module.css';
import { RolleFeld } from './RolleFeld.tsx';
import { referenzEntfernen, referenzplatz, referenzWaehlen } from './referenzwahl.ts';
import { generieren, setBrett } from './stand.ts';

const ANZAHLEN = [
  { wert: '3', text: '3' },
  { wert: '6', text: '6' },
  { wert: '9', text: '9' },
  { wert: '0', text: 'automatisch' },
] as const;
const VARIANTENARTEN = [
  { wert: 'verschiedene-ads', text: 'Verschiedene Anzeigen', tipp: 'jede mit eigenem Schwerpunkt' },
  { wert: 'hook-test', text: 'Hook-Test', tipp: 'gleicher Hauptteil, anderer Einstieg' },
] as const;
const HAUPTTEILE = [
  { wert: 'material-pool', text: 'Materialpool', tipp: 'Velmi wählt aus' },
  { wert: 'festes-skript', text: 'Festes Skript', tipp: 'Reihenfolge bleibt' },
] as const;
const ZAHL = zahlform();

/** What the ads are made from, and what they are to be. */
export function Materialansicht() {
  const bausteine = bausteineVon({ bausteine: useEditor(({ project }) => project.bausteine) });
  const vorhandene = useEditor(({ project }) => project.regieAds?.plaene.length ?? 0);
  const leer = REGIE_ROLLEN.every(({ art }) => !bausteine[art].length);
  return (
    <div className={styles.material}>
      <header className={styles.kopf}>
        <h2>Regie · Velmi-AI</h2>
        <p>
          Material in die vier Rollen, einmal generieren — Velmi analysiert, plant und legt dir fertige
          Entwürfe zum Ansehen hin.
        </p>
      </header>
      <div className={styles.rollen}>
        {REGIE_ROLLEN.map(({ art, name }) => (
          <RolleFeld key={art} art={art} name={name} ids={bausteine[art]} />
        ))}
      </div>
      <div className={styles.auftrag}>
        <Auftrag />
        <Freiwilliges />
      </div>
      <footer className={styles.start}>
        <Knopf art="haupt" groesse="gross" disabled={leer} onClick={() => generieren()}>
          Mit Velmi generieren
        </Knopf>
        <Knopf
          groesse="gross"
          disabled={leer}
          tipp="Takes bewerten, Skript abgleichen, Szenen vorschlagen — ohne etwas zu bauen"
          onClick={() => bibliothekZeigen('bausteine')}
        >
          Material prüfen…
        </Knopf>
        {vorhandene > 0 && (
          <Knopf groesse="gross" onClick={() => setBrett({ einstellungen: false })}>
            Zurück zu den {vorhandene} Vorschauen
          </Knopf>
        )}
        {leer && <Hinweis>Noch kein Material. Zieh Aufnahmen auf die vier Rollen oben.</Hinweis>}
      </footer>
    </div>
  );
}

function Auftrag() {
  const entwurf = useRegieEntwurf((stand) => stand);
  const { adsAnzahl, adsVariantenArt, adsHauptteilArt, adsZielDauer, adsToleranz } = entwurf;
  return (
    <div className={styles.spalte}>
      <Feldzeile name="Wie viele" oben>
        <Segmente
          name="Wie viele"
          werte={ANZAHLEN}
          wert={String(adsAnzahl) as '3'}
          setze={(wert) => setRegieEntwurf({ adsAnzahl: Number(wert) })}
        />
        <Wertfeld
          name="Eigene Anzahl"
          tipp="Eigene Anzahl; 0 ist automatisch"
          className={styles.zahl}
          wert={adsAnzahl}
          min={0}
          max={40}
          sonst={0}
          form={ZAHL}
          setze={(neue) => setRegieEntwurf({ adsAnzahl: Math.round(neue) })}
        />
      </Feldzeile>
      <Hinweis>
        „Automatisch" ist keine feste Zahl: Velmi hört auf, sobald die nächste Anzeige sich die Hälfte ihres
        Hauptteils mit einer schon gefundenen teilen würde oder deutlich schwächer wäre. Der Grund steht
        danach unter dem Ergebnis.
      </Hinweis>
      <Feldzeile name="Was soll sich unterscheiden" oben>
        <Segmente
          name="Was soll sich unterscheiden"
          werte={VARIANTENARTEN}
          wert={adsVariantenArt}
          setze={(neue) => setRegieEntwurf({ adsVariantenArt: neue })}
        />
      </Feldzeile>
      <Feldzeile name="Hauptteil" oben>
        <Segmente
          name="Hauptteil"
          werte={HAUPTTEILE}
          wert={adsHauptteilArt}
          setze={(neue) => setRegieEntwurf({ adsHauptteilArt: neue })}
        />
      </Feldzeile>
      <Feldzeile name="Länge" oben>
        <Wertfeld
          name="Länge in Sekunden"
          className={styles.zahl}
          wert={adsZielDauer}
          min={5}
          max={180}
          form={ZAHL}
          setze={(neue) => setRegieEntwurf({ adsZielDauer: Math.round(neue) })}
        />
        <span>Sekunden, ±</span>
        <Wertfeld
          name="Spielraum in Sekunden"
          className={styles.zahl}
          wert={adsToleranz}
          min={1}
          max={30}
          form={ZAHL}
          setze={(neue) => setRegieEntwurf({ adsToleranz: Math.round(neue) })}
        />
      </Feldzeile>
    </div>
  );
}

function Freiwilliges() {
  const entwurf = useRegieEntwurf((stand) => stand);
  const { referenzPfad, referenzSatz, referenzProfil, adsAuftrag, adsSkript } = entwurf;
  const misst = useStore(referenzplatz, ({ phase }) => phase === 'laeuft');
  return (
    <div className={styles.spalte}>
      <Klappe titel="Auftrag und Skript" kurz={adsAuftrag || 'freiwillig'} start>
        <Feldzeile name="Auftrag in einem Satz" oben>
          <Textbereich
            name="Auftrag in einem Satz"
            rows={2}
            placeholder="z. B. Unterschiedliche Anzeigen für Eltern. Die Erklärung zur Bedienung muss erhalten bleiben."
            wert={adsAuftrag}
            setze={(neuer) => setRegieEntwurf({ adsAuftrag: neuer })}
          />
        </Feldzeile>
        <Feldzeile name="Skript" oben>
          <Textbereich
            name="Skript"
            rows={3}
            placeholder="Eine Zeile je Satz. Mit „Hook:“, „Mainpart:“ oder „CTA:“ davor gehört sie zu dieser Rolle."
            wert={adsSkript}
            setze={(neues) => setRegieEntwurf({ adsSkript: neues })}
          />
        </Feldzeile>
      </Klappe>
      <Klappe titel="Referenz-Anzeige" kurz={referenzPfad ? 'gewählt' : 'freiwillig'}>
        <div className={styles.knoepfe}>
          <Knopf disabled={misst} onClick={referenzWaehlen}>
            {misst ? 'Wird gemessen…' : referenzPfad ? 'Andere wählen' : 'Video wählen'}
          </Knopf>
          {referenzPfad && (
            <Knopf art="still" onClick={referenzEntfernen}>
              Entfernen
            </Knopf>
          )}
        </div>
        <Hinweis>
          {referenzSatz ||
            'Ein Video, an dessen Schnitt sich Velmi messen soll. Daraus wird nur gemessen — kein Bild und kein Ton daraus landet in deiner Anzeige.'}
        </Hinweis>
        {referenzProfil && (
          <Klappe titel="Was daran nicht messbar ist">
            {REFERENZ_GRENZEN.map((satz) => (
              <Hinweis key={satz}>{satz}</Hinweis>
            ))}
          </Klappe>
        )}
      </Klappe>
      <Klappe titel="Aus langem Material" kurz="freiwillig">
        <Langmaterial />
      </Klappe>
    </div>
  );
}

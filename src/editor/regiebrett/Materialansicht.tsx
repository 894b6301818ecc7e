/*
 * Shows the screen on which recordings are sorted into roles and a generation is started. The
 * contents of the roles come from the editor store, and one flag, whether all of them are empty,
 * steers the start button, the hint in the footer and the large invitation to drop files. Files
 * picked here go to the import without a role, and recordings still without one are listed above
 * the role fields. The way back to existing previews is a flag in the board's own state, which the
 * board reads to choose its screen.
 */
import { ImagePlus } from 'lucide-react';
import { velmo } from '../../bruecke/zugang.ts';
import { bausteineVon, ohneRolle, REGIE_ROLLEN } from '../../lib/regie/bausteine.ts';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Leerzustand } from '../../ui/Leerzustand.tsx';
import { bibliothekZeigen } from '../ansicht/spalten.ts';
import { ohneRolleImportieren } from '../regie/rollenimport.ts';
import { Rollenfeld } from '../rollen/Rollenfeld.tsx';
import { Takes } from '../rollen/Takes.tsx';
import { useEditor } from '../store/useEditor.ts';
import { Auftrag } from './Auftrag.tsx';
import { Ladebedarf } from './Ladebedarf.tsx';
import styles from './RegieBoard.module.css';
import { generieren, setBrett } from './stand.ts';

/** So many recordings without a role show at first: about a row. */
const GEZEIGT = 14;

async function aufnahmenWaehlen(): Promise<void> {
  const pfade = await velmo?.importMedia();
  // A missing bridge, no answer and an empty list all end here without an import.
  if (pfade?.length) await ohneRolleImportieren(pfade);
}

/** What the ads are made from, and what they are to be. */
export function Materialansicht() {
  // Only this one field is selected and wrapped again for bausteineVon, so the view depends on the
  // roles here and not on the whole project.
  const bausteine = bausteineVon({ bausteine: useEditor(({ project }) => project.bausteine) });
  // Without ads this is 0 and the button back is left out; 1 gives "Zurück zur Vorschau", 3 gives
  // "Zurück zu den 3 Vorschauen".
  const vorhandene = useEditor(({ project }) => project.regieAds?.plaene.length ?? 0);
  // One recording in one role is enough to make this false and to enable generating. Recordings
  // without a role don't count, so the start button can be disabled while the list above is full.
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
      <Unsortiertes leer={leer} />
      <div className={styles.rollen}>
        {REGIE_ROLLEN.map(({ art, name, wort }) => (
          <Rollenfeld
            key={art}
            art={art}
            name={name}
            ids={bausteine[art]}
            anzahl={[wort, bausteine[art].length].filter((teil) => teil !== '').join(' · ')}
            leer="leer — hierher ziehen oder +"
            waehlenTipp={`${name}: Dateien wählen`}
          />
        ))}
      </div>
      <Auftrag />
      <footer className={styles.start}>
        <Knopf art="haupt" groesse="gross" disabled={leer} onClick={() => generieren()}>
          Mit Velmi generieren
        </Knopf>
        <Knopf
          groesse="gross"
          tipp="Takes bewerten, Skript abgleichen, Szenen vorschlagen — ohne etwas zu bauen"
          onClick={() => bibliothekZeigen('bausteine')}
        >
          Material prüfen…
        </Knopf>
        {vorhandene > 0 && (
          <Knopf groesse="gross" onClick={() => setBrett({ einstellungen: false })}>
            {vorhandene === 1 ? 'Zurück zur Vorschau' : `Zurück zu den ${vorhandene} Vorschauen`}
          </Knopf>
        )}
        {!leer && <Ladebedarf />}
        {leer && <Hinweis>Noch kein Material. Zieh Aufnahmen auf die vier Rollen oben.</Hinweis>}
      </footer>
    </div>
  );
}

/** Recordings of the project that have no role yet, to be looked at and dragged to one. */
function Unsortiertes({ leer }: { leer: boolean }) {
  const projekt = useEditor(({ project }) => project);
  const ids = ohneRolle(projekt);
  // Without loose recordings there are two cases: if the roles are empty too, the large invitation
  // appears; if they hold something, leer is false and React draws nothing for it.
  if (!ids.length)
    return (
      leer && (
        <section className={styles.ablage}>
          <Leerzustand
            icon={ImagePlus}
            titel="Zieh alle Aufnahmen auf einmal hierher"
            text="Danach siehst du ihre Bilder und sortierst sie in die vier Rollen."
          >
            <Knopf art="haupt" onClick={aufnahmenWaehlen}>
              Aufnahmen wählen…
            </Knopf>
          </Leerzustand>
        </section>
      )
    );
  // The header counts all loose recordings, while Takes is told how many to show at first: with 20
  // of them it says 20 and passes 14.
  return (
    <section className={styles.ablage} aria-label="Noch ohne Rolle">
      <header>
        <strong>Noch ohne Rolle</strong>
        <span className={styles.leise}>{ids.length} · Klick zum Ansehen, dann auf eine Rolle ziehen</span>
      </header>
      <Takes ids={ids} gezeigt={GEZEIGT} />
    </section>
  );
}

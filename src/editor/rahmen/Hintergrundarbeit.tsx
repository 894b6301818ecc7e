import { useStore } from 'zustand';
import { exportplanStore } from '../export/plan.ts';
import { type Laufplatz, laufendeStore } from '../lauf/lauf.ts';
import { arbeitStore } from '../medien/arbeit.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './Hintergrundarbeit.module.css';

const WORTE = { lesen: 'Datei', kopieren: 'Arbeitskopie' } as const;

/**
 * How far the export of the list is that runs, tools whose panels may be closed, an import, and after it the working
 * copies; nothing while none is under way.
 */
export function Hintergrundarbeit() {
  const film = useStore(exportplanStore, (liste) => liste.find(({ stand }) => stand === 'laeuft'));
  const laeufe = useStore(laufendeStore);
  const arbeit = useStore(arbeitStore);
  const offener = useEditor((stand) => stand.bereich);
  const art = arbeit.lesen.von > 0 ? 'lesen' : 'kopieren';
  const { fertig, von } = arbeit[art];
  return (
    <>
      {film && <Arbeit wort="Export" text={`Export ${film.prozent} %`} fertig={film.prozent} von={100} />}
      {laeufe.map(
        // A panel that is in view tells how far its own run is.
        ({ platz, still, bereich }, i) =>
          // biome-ignore lint/suspicious/noArrayIndexKey: a place has no name, and its line keeps nothing
          !still && bereich !== offener && <Laufanzeige key={i} platz={platz} />,
      )}
      {von > 0 && (
        <Arbeit wort={WORTE[art]} text={`${WORTE[art]} ${fertig + 1} von ${von}`} fertig={fertig} von={von} />
      )}
    </>
  );
}

/** Only for work that can tell how far it is: what is over in a moment would flicker. */
function Laufanzeige({ platz }: { platz: Laufplatz }) {
  const { text, prozent } = useStore(platz);
  if (prozent === null) return null;
  return <Arbeit wort={text} text={`${text} ${Math.round(prozent)} %`} fertig={prozent} von={100} />;
}

function Arbeit({ wort, text, fertig, von }: { wort: string; text: string; fertig: number; von: number }) {
  return (
    <span
      role="progressbar"
      aria-label={wort}
      aria-valuemax={von}
      aria-valuenow={fertig}
      aria-valuetext={text}
      className={styles.arbeit}
    >
      {text}
      <span className={styles.spur}>
        <span className={styles.balken} style={{ scale: `${fertig / von} 1` }} />
      </span>
    </span>
  );
}

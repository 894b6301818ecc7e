/*
 * Shows one saved short as a row with its picture, source range and origin, and offers to open,
 * rename, export or delete it. The row reads live state from the editor store and the current job,
 * while its actions go by the id of the short. Opening and exporting share shortOeffnen, and the
 * export is also used by the result cards.
 */
import { Pencil, Trash2, Upload } from 'lucide-react';
import { minSek } from '../../../lib/medien/text.ts';
import type { Sequenz } from '../../../lib/projekt/typen.ts';
import { letztesEnde } from '../../../lib/tempo/dauer.ts';
import { IconKnopf } from '../../../ui/Knopf.tsx';
import { dialogZeigen } from '../../dialoge.ts';
import { textFragen } from '../../store/fragen.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { useAuftrag } from '../auftrag.ts';
import { ShortBild } from './ShortBild.tsx';
import styles from './Studio.module.css';
import { quellbereich, shortOeffnen } from './stand.ts';

/**
 * Null means the question was cancelled and leaves the name alone; any other answer goes to the
 * store as it is.
 */
async function umbenennen({ id, name }: Sequenz): Promise<void> {
  const neuer = await textFragen('Neuer Name', name, { jaWort: 'Umbenennen' });
  if (neuer !== null) editorStore.getState().sequenzUmbenennen(id, neuer);
}

/**
 * The dialog gets no id, so the short has to be opened before it is shown; the other order would
 * bring up the dialog over whatever was open until then.
 */
export function shortExportieren(id: string): void {
  shortOeffnen(id);
  dialogZeigen('export');
}

/** A finished short in the list: it opens with a click. */
export function GespeicherterShort({ seq }: { seq: Sequenz }) {
  const offen = useEditor(({ project }) => project.aktiveSequenz === seq.id);
  // The name stored with the short wins; without one the source timeline is looked up by id, and
  // if that is gone too the row says "unbekannt".
  const quelle = useEditor(
    ({ project }) =>
      seq.quelleName ?? project.sequenzen?.find(({ id }) => id === seq.quelleSeqId)?.name ?? 'unbekannt',
  );
  const neu = useAuftrag()?.ergebnisse.includes(seq.id);
  // Without a range the row says "leer" instead of two times.
  const bereich = quellbereich(seq);
  const { sequenzLoeschen } = editorStore.getState();
  return (
    <div className={styles.short} data-tabhalt data-offen={offen || undefined} data-neu={neu || undefined}>
      <button
        type="button"
        className={styles.oeffnen}
        data-tipp={`„${seq.name}" öffnen`}
        onClick={() => shortOeffnen(seq.id)}
      >
        <ShortBild seq={seq} dauer={minSek(letztesEnde(seq.clips))} />
        <strong>{seq.name}</strong>
        <span>{bereich ? `${minSek(bereich.von)} – ${minSek(bereich.bis)}` : 'leer'}</span>
        <span>aus {quelle}</span>
      </button>
      <div className={styles.knoepfe}>
        <IconKnopf icon={Pencil} groesse="klein" tipp="Umbenennen" onClick={() => umbenennen(seq)} />
        <IconKnopf
          icon={Upload}
          groesse="klein"
          tipp="Exportieren"
          onClick={() => shortExportieren(seq.id)}
        />
        <IconKnopf
          icon={Trash2}
          groesse="klein"
          tipp={
            offen
              ? 'Diesen Short löschen – die Ansicht wechselt dabei zurück auf die Hauptzeitachse'
              : 'Löschen'
          }
          onClick={() => sequenzLoeschen(seq.id)}
        />
      </div>
    </div>
  );
}

/*
 * Lets the user step through a project's timelines or pick, rename and delete them in a popover.
 * The outer component mounts the chooser only from two timelines on, so the chooser's hooks do not
 * run for a simple project. The open timeline is found by its id in the list, and that one
 * position feeds the label, the highlighted row and both arrows. Opening, renaming and deleting go
 * to the store, whose changed project then brings a new list.
 */
import { Popover as Basis } from '@base-ui/react/popover';
import { ChevronDown, ChevronLeft, ChevronRight, Pencil, RectangleVertical, Trash2 } from 'lucide-react';
import { useMemo } from 'react';
import type { Sequenz } from '../../../lib/projekt/typen.ts';
import { alleSequenzen, istHauptzeitachse } from '../../../lib/zeitachse/sequenzen.ts';
import { sequenzInfo } from '../../../lib/zeitachse/sequenzinfo.ts';
import { Icon } from '../../../ui/Icon.tsx';
import { IconKnopf, Knopf } from '../../../ui/Knopf.tsx';
import { klassen } from '../../../ui/klassen.ts';
import { Popover } from '../../../ui/Popover.tsx';
import { textFragen } from '../../store/fragen.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import styles from './SequenzWahl.module.css';

async function umbenennen({ id, name }: Sequenz) {
  // The id is fixed before the wait, so the answer goes to the timeline that was asked about, even
  // if another one is opened meanwhile. An empty or missing answer leaves the name as it is.
  const neuer = await textFragen('Neuer Name für diese Zeitachse', name);
  if (neuer) editorStore.getState().sequenzUmbenennen(id, neuer);
}

/** Switches between the timelines of the project. With only one there is nothing to switch. */
export function SequenzWahl() {
  // A project without a list of sequences counts as having none.
  return useEditor(({ project }) => (project.sequenzen?.length ?? 0) > 1) ? <Wahl /> : null;
}

function Wahl() {
  const project = useEditor((stand) => stand.project);
  // The list is rebuilt only with a new project object. The rows are compared with the open one by
  // identity, so both must come from this same array.
  const sequenzen = useMemo(() => alleSequenzen(project), [project]);
  const { sequenzOeffnen } = editorStore.getState();
  const anzahl = sequenzen.length;
  // findIndex gives -1 when no entry carries the active id; the lower bound of 0 then treats the
  // first timeline as the open one.
  const stelle = Math.max(
    0,
    sequenzen.findIndex(({ id }) => id === project.aktiveSequenz),
  );
  const offene = sequenzen[stelle]!;
  // Wraps around at both ends. With three timelines, going back from position 0 gives -1 % 3 = -1,
  // which at() reads as the last entry; going on from 2 gives 3 % 3 = 0, the first.
  const nachbar = (schritt: number) => () => sequenzOeffnen(sequenzen.at((stelle + schritt) % anzahl)!.id);

  // Opening and deleting are wrapped in Close, so they also shut the popover; the rename button is
  // not.
  return (
    <div className={styles.wahl} data-zeitachsen>
      <IconKnopf icon={ChevronLeft} groesse="klein" tipp="Vorige Zeitachse" onClick={nachbar(-1)} />
      <Popover
        seite="top"
        ausrichtung="start"
        breite={320}
        knopf={
          <Knopf
            art="still"
            groesse="klein"
            endIcon={ChevronDown}
            className={styles.offene}
            tipp={`Offen: ${offene.name} · ${sequenzInfo(offene)} — klicken für alle ${anzahl} Zeitachsen`}
          >
            <span className={styles.stand}>
              <Name sequenz={offene} /> <span className={styles.stelle}>{`${stelle + 1}/${anzahl}`}</span>
            </span>
          </Knopf>
        }
      >
        <p className={styles.titel}>
          Zeitachsen in diesem Projekt <span>{anzahl}</span>
        </p>
        <ul>
          {sequenzen.map((sequenz) => (
            <li key={sequenz.id} className={klassen(styles.zeile, sequenz === offene && styles.gewaehlt)}>
              <Basis.Close
                className={styles.oeffnen}
                aria-current={sequenz === offene}
                onClick={() => sequenzOeffnen(sequenz.id)}
              >
                <Name sequenz={sequenz} />
                <span className={styles.info}>{sequenzInfo(sequenz)}</span>
              </Basis.Close>
              <IconKnopf
                icon={Pencil}
                groesse="klein"
                tipp={`„${sequenz.name}" umbenennen`}
                aria-label="Name"
                onClick={() => void umbenennen(sequenz)}
              />
              <Basis.Close
                render={
                  <IconKnopf
                    icon={Trash2}
                    groesse="klein"
                    aria-label="Löschen"
                    disabled={istHauptzeitachse(sequenz)}
                    tipp={
                      istHauptzeitachse(sequenz) ? 'Das Hauptprojekt bleibt' : `„${sequenz.name}" löschen`
                    }
                  />
                }
                onClick={() => editorStore.getState().sequenzLoeschen(sequenz.id)}
              />
            </li>
          ))}
        </ul>
      </Popover>
      <IconKnopf icon={ChevronRight} groesse="klein" tipp="Nächste Zeitachse" onClick={nachbar(1)} />
    </div>
  );
}

function Name({ sequenz: { art, name } }: { sequenz: Sequenz }) {
  return (
    <span className={styles.name}>
      {art === 'short' && <Icon bild={RectangleVertical} groesse={14} />}
      <span>{name}</span>
    </span>
  );
}

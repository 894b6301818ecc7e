/*
 * Shows the project's format whenever the inspector has no single clip or transition to show. A
 * list offers the presets, and in the "profi" mode number fields for width, height and frame rate
 * join it. Both write through the same store action, and the new settings come back through the
 * subscription, which also updates the entry chosen in the list. The header and the closing text
 * depend on whether several clips are selected.
 */
import { PROJEKT_VORGABEN } from '../../lib/projekt/neu.ts';
import type { Projekteinstellungen } from '../../lib/projekt/typen.ts';
import { Auswahl } from '../../ui/Auswahl.tsx';
import { Feldzeile } from '../../ui/Feldzeile.tsx';
import { klassen } from '../../ui/klassen.ts';
import { Zahlenfeld } from '../../ui/Zahlenfeld.tsx';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './Inspektor.module.css';
import { Kopf } from './Kopf.tsx';

/**
 * Turns a format into a string that a list can compare: 1920 by 1080 at 30 becomes "1920x1080@30".
 * Two formats count as the same only if all three numbers match.
 */
const kennung = ({ width, height, fps }: Projekteinstellungen) => `${width}x${height}@${fps}`;

const VORGABEN = Object.entries(PROJEKT_VORGABEN).map(([text, werte]) => ({
  wert: kennung(werte),
  text,
  werte,
}));

/** Larger frames are more than a browser can draw. */
const BILDMASS = { min: 16, max: 16384, einheit: 'px' };

/**
 * Each "feld" is the key in the settings as well as the id that ties the label to its input. What
 * remains beside "feld" and "name" is spread onto the number field as its limits.
 */
const MASSE = [
  { feld: 'width', name: 'Breite', ...BILDMASS },
  { feld: 'height', name: 'Höhe', ...BILDMASS },
  { feld: 'fps', name: 'Bildrate', min: 1, max: 120 },
] as const;

/** The format of the project, and what to do to see more. */
export function Projektansicht() {
  const settings = useEditor(({ project }) => project.settings);
  const anzahl = useEditor(({ selectedClipIds }) => selectedClipIds.length);
  const profi = useEditor((stand) => stand.mode === 'profi');
  const { setSettings } = editorStore.getState();
  const jetzt = kennung(settings);
  // A format that matches no preset gets an entry of its own at the top, since the list would
  // otherwise have none for the current value.
  const eigenes = VORGABEN.some(({ wert }) => wert === jetzt)
    ? []
    : [{ wert: jetzt, text: `${settings.width} × ${settings.height}, ${settings.fps} Bilder/s` }];
  // A count of 1 can occur here too, when the selected id belongs to no clip. It is then worded
  // like an empty selection.
  const mehrere = anzahl > 1;

  return (
    <>
      <Kopf
        titel={mehrere ? `${anzahl} Clips ausgewählt` : 'Nichts ausgewählt'}
        zusatz={mehrere ? 'Für Regler bitte genau einen wählen' : 'Es gelten die Projekteinstellungen'}
      />
      <div className={klassen(styles.inhalt, styles.ohneRand)}>
        <div className={styles.gruppe}>
          <Feldzeile name="Format">
            <Auswahl
              name="Format"
              className={styles.breit}
              werte={[...eigenes, ...VORGABEN]}
              wert={jetzt}
              setze={(neu) => {
                // Choosing the project's own format finds no preset and changes nothing, which is
                // right because it is already set.
                const vorgabe = VORGABEN.find(({ wert }) => wert === neu);
                if (vorgabe) setSettings(vorgabe.werte);
              }}
            />
          </Feldzeile>
          {profi &&
            MASSE.map(({ feld, name, ...zahl }) => (
              <Feldzeile key={feld} name={name} fuer={feld}>
                <Zahlenfeld
                  id={feld}
                  wert={settings[feld]}
                  setze={(wert) => setSettings({ [feld]: wert })}
                  {...zahl}
                />
              </Feldzeile>
            ))}
        </div>
        <p className={styles.leer}>
          {mehrere ? (
            <>
              Es sind {anzahl} Clips ausgewählt.
              <br />
              Die Regler gelten immer für genau einen Clip — klick einen davon an.
            </>
          ) : (
            <>
              Klick auf einen Clip, einen Schnitt oder einen Übergang —
              <br />
              hier erscheint dann alles Passende dazu.
            </>
          )}
        </p>
      </div>
    </>
  );
}

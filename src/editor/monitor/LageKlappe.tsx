/*
 * Offers buttons that fit or fill the selected picture into the whole frame or into one half of
 * it. Each button hands an area and a fill flag to one function, which looks up the clip at that
 * moment, has its new fields computed and patches them into the store. The halves share a mode
 * that is kept in the component, while the two buttons for the whole frame bring their own flag.
 */
import { Frame } from 'lucide-react';
import { useState } from 'react';
import { type Einlegeziel, eingelegt, GANZER_RAHMEN } from '../../lib/bild/einlegen.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { Popover } from '../../ui/Popover.tsx';
import { Segmente } from '../../ui/Segmente.tsx';
import { gesperrtMelden } from '../store/gesperrt.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { griffclip, projektrahmen, quelleVon } from './griffe/griffclip.ts';
import styles from './LageKlappe.module.css';

const RUECKWEG = 'Rückgängig mit Strg+Z.';

const GANZ = [
  {
    name: 'Ganzes Bild einpassen',
    tipp: `Das ganze Bild ins Projektformat legen – es bleibt vollständig sichtbar, Ränder sind möglich. ${RUECKWEG}`,
    fuellen: false,
  },
  {
    name: 'Projektfläche ausfüllen',
    tipp: `Das Bild auf die ganze Projektfläche vergrößern – keine Ränder, dafür wird angeschnitten. ${RUECKWEG}`,
    fuellen: true,
  },
];

/**
 * The literal types kept by "as const" make up Modus, so a new entry here widens that type too.
 */
const MODI = [
  { wert: 'einpassen', text: 'Einpassen', tipp: 'Für die Hälften: ganzes Bild zeigen, Rand möglich' },
  { wert: 'ausfuellen', text: 'Ausfüllen', tipp: 'Für die Hälften: Hälfte füllen, dafür anschneiden' },
] as const;
type Modus = (typeof MODI)[number]['wert'];

/**
 * Areas are shares of the frame, with x and y for the top left corner, b for the width and h for
 * the height. "Rechts" starts at 0.5 and is 0.5 wide, so in a frame of 1920 it spans 960 to 1920.
 */
const HAELFTEN = [
  { name: 'Links', haelfte: 'Linke Hälfte', flaeche: { x: 0, y: 0, b: 0.5, h: 1 } },
  { name: 'Rechts', haelfte: 'Rechte Hälfte', flaeche: { x: 0.5, y: 0, b: 0.5, h: 1 } },
  { name: 'Oben', haelfte: 'Obere Hälfte', flaeche: { x: 0, y: 0, b: 1, h: 0.5 } },
  { name: 'Unten', haelfte: 'Untere Hälfte', flaeche: { x: 0, y: 0.5, b: 1, h: 0.5 } },
] as const;

function einlegen(ziel: Einlegeziel): void {
  // Reading the store on the click, not while rendering, gives the clip and playhead of this very
  // moment.
  const stand = editorStore.getState();
  const { project, playhead, patchClips } = stand;
  const clip = griffclip(stand);
  // Without a clip, or when gesperrtMelden returns true, nothing is patched.
  if (!clip || gesperrtMelden(clip)) return;
  // The second argument is time within the clip: with the playhead at 6.5 and a clip that starts
  // at 4 it is 2.5.
  const felder = eingelegt(
    clip,
    playhead - clip.start,
    projektrahmen(project),
    quelleVon(project, clip),
    ziel,
  );
  patchClips([{ id: clip.id, patch: felder }]);
}

/** Lays the selected picture into the whole frame or into a half of it. */
export function LageKlappe() {
  // This state sits above the early return, so the chosen mode outlasts the times when the button
  // is hidden.
  const [modus, setModus] = useState<Modus>('ausfuellen');
  const moeglich = useEditor(
    (stand) => !stand.pipette && stand.bereich !== 'farbe' && griffclip(stand)?.type === 'media',
  );
  if (!moeglich) return null;
  // Counts for the halves only. Inside the GANZ loop a fuellen of the same name hides this one, so
  // the mode doesn't touch those two buttons.
  const fuellen = modus === 'ausfuellen';
  return (
    <Popover
      ausrichtung="end"
      breite={248}
      knopf={
        <Knopf
          art="still"
          className={styles.knopf}
          icon={Frame}
          aria-label="Lage"
          tipp="Lage des Clips im Bild: einpassen, ausfüllen, Split-Screen"
        >
          Lage
        </Knopf>
      }
    >
      <div className={styles.lage}>
        {GANZ.map(({ name, tipp, fuellen }) => (
          <Knopf key={name} tipp={tipp} onClick={() => einlegen({ flaeche: GANZER_RAHMEN, fuellen })}>
            {name}
          </Knopf>
        ))}
        <h4>Split-Screen</h4>
        <Segmente name="Split-Screen" breit werte={MODI} wert={modus} setze={setModus} />
        <div className={styles.haelften}>
          {HAELFTEN.map(({ name, haelfte, flaeche }) => (
            <Knopf
              key={name}
              tipp={`${haelfte} – ${fuellen ? 'ausgefüllt' : 'eingepasst'}. ${RUECKWEG}`}
              onClick={() => einlegen({ flaeche, fuellen })}
            >
              {name}
            </Knopf>
          ))}
        </div>
      </div>
    </Popover>
  );
}

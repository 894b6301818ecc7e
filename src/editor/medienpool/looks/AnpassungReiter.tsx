/*
 * Sets light, colour and sharpness for the selected clips together. The selection is narrowed to
 * clips that can take colours, and that list decides between an empty state and the sliders.
 * Slider changes and the reset both go through the store action setzeFarbeAlle, so one path writes
 * the values.
 */
import { RotateCcw, SlidersHorizontal } from 'lucide-react';
import { zeigtDatei } from '../../../lib/clip/finden.ts';
import { clipsMitIds } from '../../../lib/clip/patchen.ts';
import { EINFACH_NEUTRAL } from '../../../lib/looks/einfachlook.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { istGesperrt } from '../../../lib/zeitachse/sperre.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Leerzustand } from '../../../ui/Leerzustand.tsx';
import { LookRegler } from '../../regler/LookRegler.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { Gruppe } from '../Gruppe.tsx';

/**
 * The const assertion keeps the field names as literal types instead of plain strings, so a
 * misspelt one can be caught where LookRegler takes them.
 */
const GRUPPEN = [
  { titel: 'Licht', felder: ['helligkeit', 'kontrast', 'lichter', 'tiefen'] },
  { titel: 'Farbe', felder: ['saettigung', 'waerme', 'tint'] },
  { titel: 'Bild', felder: ['schaerfe', 'weich', 'vignette', 'koernung'] },
] as const;

/** The selected clips whose colours can be set: pictures from files, on tracks that are not locked. */
function useFarbclips(): Clip[] {
  const projekt = useEditor((stand) => stand.project);
  const auswahl = useEditor((stand) => stand.selectedClipIds);
  const gesperrt = istGesperrt(projekt.tracks);
  // Locked clips drop out here, so a selection made up solely of them leads to the empty state,
  // just like no selection.
  return clipsMitIds(projekt, auswahl).filter((clip) => zeigtDatei(projekt, clip) && !gesperrt(clip));
}

/** Light, colour and sharpness of all selected clips at once. */
export function AnpassungReiter() {
  const clips = useFarbclips();
  // Read without subscribing, since only the action is needed. It receives values but no clip ids,
  // so the list above serves the display and is not passed along.
  const { setzeFarbeAlle } = editorStore.getState();

  if (!clips.length)
    return (
      <Leerzustand
        icon={SlidersHorizontal}
        titel="Farbe anpassen"
        text="Klick zuerst einen Clip in der Timeline an. Dann kannst du hier Helligkeit, Kontrast, Lichter, Tiefen, Farbstich, Vignette und Körnung einstellen."
      />
    );
  // Several clips may differ in their values, so LookRegler gets a look only when exactly one is
  // selected and undefined otherwise. With three clips no single clip's values are shown, and the
  // note names the three.
  return (
    <>
      {GRUPPEN.map(({ titel, felder }) => (
        <Gruppe key={titel} titel={titel}>
          <LookRegler
            felder={felder}
            look={clips.length === 1 ? clips[0]?.farbe : undefined}
            setze={setzeFarbeAlle}
          />
        </Gruppe>
      ))}
      <Knopf icon={RotateCcw} onClick={() => setzeFarbeAlle(EINFACH_NEUTRAL)}>
        Alles zurücksetzen
      </Knopf>
      <Hinweis>
        {clips.length === 1
          ? 'Wirkt auf den ausgewählten Clip.'
          : `Wirkt auf alle ${clips.length} ausgewählten Clips.`}
      </Hinweis>
    </>
  );
}

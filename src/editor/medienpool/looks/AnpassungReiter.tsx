import { RotateCcw, SlidersHorizontal } from 'lucide-react';
import { clipMitId } from '../../../lib/clip/finden.ts';
import { EINFACH_NEUTRAL } from '../../../lib/looks/einfachlook.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Leerzustand } from '../../../ui/Leerzustand.tsx';
import { LookRegler } from '../../regler/LookRegler.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { Gruppe } from '../Gruppe.tsx';

const GRUPPEN = [
  { titel: 'Licht', felder: ['helligkeit', 'kontrast', 'lichter', 'tiefen'] },
  { titel: 'Farbe', felder: ['saettigung', 'waerme', 'tint'] },
  { titel: 'Bild', felder: ['schaerfe', 'weich', 'vignette', 'koernung'] },
] as const;

/** Light, colour and sharpness of all selected clips at once. */
export function AnpassungReiter() {
  const anzahl = useEditor((stand) => stand.selectedClipIds.length);
  const farbe = useEditor(({ project, selectedClipIds: [id, weiterer] }) =>
    id && !weiterer ? clipMitId(project.clips, id)?.farbe : undefined,
  );
  const { setzeFarbeAlle } = editorStore.getState();

  if (anzahl === 0)
    return (
      <Leerzustand
        icon={SlidersHorizontal}
        titel="Farbe anpassen"
        text="Klick zuerst einen Clip in der Timeline an. Dann kannst du hier Helligkeit, Kontrast, Lichter, Tiefen, Farbstich, Vignette und Körnung einstellen."
      />
    );
  return (
    <>
      {GRUPPEN.map(({ titel, felder }) => (
        <Gruppe key={titel} titel={titel}>
          <LookRegler felder={felder} look={farbe} setze={setzeFarbeAlle} />
        </Gruppe>
      ))}
      <Knopf icon={RotateCcw} onClick={() => setzeFarbeAlle(EINFACH_NEUTRAL)}>
        Alles zurücksetzen
      </Knopf>
      <Hinweis>
        {anzahl === 1 ? 'Wirkt auf den ausgewählten Clip.' : `Wirkt auf alle ${anzahl} ausgewählten Clips.`}
      </Hinweis>
    </>
  );
}

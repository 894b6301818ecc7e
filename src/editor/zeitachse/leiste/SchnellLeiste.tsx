/*
 * Shows the buttons for the selected clip between the header's other tools. Selectors gather the
 * clip, its track's kind and its medium, and from these the component derives which buttons are
 * enabled and what their tips say. Split and delete act on the store's own state, while sound
 * separation and keyframes get the id of the clip.
 */
import { AudioLines, Diamond, Gauge, Magnet, Scissors, Trash2 } from 'lucide-react';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { IconKnopf } from '../../../ui/Knopf.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { TempoKlappe } from './TempoKlappe.tsx';

/** Quick access to what one does most with the selected clip. */
export function SchnellLeiste() {
  const clip = useEditor((stand) => stand.selectedClip());
  // Deleting depends on the list of chosen ids and not on the single clip, because deleteSelected
  // is given no id.
  const gewaehlt = useEditor(({ selectedClipIds }) => selectedClipIds.length > 0);
  const magnet = useEditor(({ snapping }) => snapping);
  const rueckt = useEditor(({ rippleEdit }) => rippleEdit);
  const art = useEditor(({ project }) => project.tracks.find(({ id }) => id === clip?.trackId)?.kind);
  const medium = useEditor(({ project }) => project.assets[clip?.assetId ?? '']);
  const { splitAtPlayhead, deleteSelected, audioTrennen, kfAlleSetzen, toggleSnapping } =
    editorStore.getState();
  // Only an unmuted clip with sound on a video track can hand its sound over. Separation mutes the
  // clip, which disables the button and keeps the same sound from being taken off twice. Without a
  // clip no track matches, so the result is false.
  const trennbar = art === 'video' && medium?.kind === 'video' && medium.hasAudio && !clip?.muted;
  // Turns an action that needs a clip into a click handler that does nothing when there is none.
  const mitClip = (tun: (clip: Clip) => void) => () => clip && tun(clip);

  return (
    <>
      <IconKnopf
        icon={Scissors}
        tipp="Am Abspielkopf teilen (Strg+B)"
        aria-label="Teilen"
        onClick={splitAtPlayhead}
      />
      <IconKnopf
        icon={Trash2}
        tipp={rueckt ? 'Löschen, der Rest rückt nach (Entf)' : 'Löschen (Entf)'}
        aria-label="Löschen"
        disabled={!gewaehlt}
        onClick={() => deleteSelected(rueckt)}
      />
      <TempoKlappe
        clip={clip?.type === 'media' ? clip : null}
        knopf={
          <IconKnopf
            icon={Gauge}
            tipp="Geschwindigkeit des Clips"
            aria-label="Geschwindigkeit"
            disabled={clip?.type !== 'media'}
          />
        }
      />
      <IconKnopf
        icon={AudioLines}
        tipp="Ton vom Video trennen: der Ton kommt auf eine eigene Audiospur, das Video wird stumm"
        aria-label="Ton trennen"
        disabled={!trennbar}
        onClick={mitClip(({ id }) => audioTrennen(id))}
      />
      <IconKnopf
        icon={Diamond}
        tipp={`Keyframe: ${art === 'audio' ? 'Lautstärke' : 'Größe, Lage, Drehung und Deckkraft'} an dieser Stelle festhalten`}
        aria-label="Keyframe"
        disabled={!clip}
        onClick={mitClip(({ id }) => kfAlleSetzen(id))}
      />
      <IconKnopf
        icon={Magnet}
        tipp={`Magnet ${magnet ? 'an' : 'aus'}: Clips rasten an Schnitten, Markern und Beats ein (N)`}
        aria-label="Magnet"
        aktiv={magnet}
        onClick={toggleSnapping}
      />
    </>
  );
}

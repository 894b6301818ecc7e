import { aufBild } from '../../../lib/zeitachse/bildraster.ts';
import { editorStore } from '../../store/store.ts';
import { ziehenMelden } from '../../wiedergabe/spulen.ts';
import type { Achse } from '../achse.ts';
import { zugVerfolgen } from './zug.ts';

/** Takes the playhead along with the pointer, from the press on. */
export function abspielkopfZiehen(
  { blick }: Achse,
  ereignis: { pointerId: number; clientX: number; clientY: number },
  flaeche: HTMLElement,
): void {
  const { setPlayhead, project } = editorStore.getState();
  // A cut at the playhead is one between two frames.
  const unterHand = (stelle: Pick<MouseEvent, 'clientX' | 'clientY'>) =>
    aufBild(blick.ort(stelle).zeit, project.settings.fps);
  let zeit = unterHand(ereignis);
  ziehenMelden(true);
  setPlayhead(zeit);
  zugVerfolgen(blick, ereignis, flaeche, {
    rollt: 'quer',
    bewegen(jetzt) {
      zeit = unterHand(jetzt);
      setPlayhead(zeit);
    },
    beenden() {
      ziehenMelden(false);
      // The preview seeks exactly now that the hand has let go.
      setPlayhead(zeit);
    },
  });
}

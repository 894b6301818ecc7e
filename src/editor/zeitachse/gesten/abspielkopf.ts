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
  const { setPlayhead } = editorStore.getState();
  let zeit = blick.ort(ereignis).zeit;
  ziehenMelden(true);
  setPlayhead(zeit);
  zugVerfolgen(blick, ereignis, flaeche, {
    rollt: 'quer',
    bewegen(jetzt) {
      zeit = blick.ort(jetzt).zeit;
      setPlayhead(zeit);
    },
    beenden() {
      ziehenMelden(false);
      // The preview seeks exactly now that the hand has let go.
      setPlayhead(zeit);
    },
  });
}

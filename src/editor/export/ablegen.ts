import { atempausen } from '../../lib/atempausen.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Zeichenauftrag } from './schritt.ts';

/** Ways of drawn pictures into the folder of their export. Pictures are PNG data addresses. */

const bytes = async (adresse: string): Promise<Uint8Array<ArrayBuffer>> =>
  new Uint8Array(await (await fetch(adresse)).arrayBuffer());

/** Frames that are on their way at once, so that drawing doesn't wait for the disk. */
const UNTERWEGS = 4;

/** Keeps one picture of a clip and gives its name for the request. */
export const bildAblegen = async ({ velmo, ordner }: Zeichenauftrag, { id }: Clip, png: string) =>
  velmo.renderTextImage(ordner, await bytes(png), id);

/** Keeps each frame of a clip as soon as it is drawn, and gives the name of their folder for the request. */
export async function folgeAblegen(
  { velmo, ordner, signal, melden }: Zeichenauftrag,
  { id }: Clip,
  anzahl: number,
  zeichnen: (frame: number) => string | Promise<string>,
): Promise<string> {
  const folge = await velmo.maskenOrdner(ordner, id);
  const ablegen = async (frame: number, bis: number, png: string) => {
    if (!(await velmo.maskenBild(ordner, folge, frame, await bytes(png), bis)))
      throw new Error(
        `Das Bild ${frame + 1} ließ sich nicht ablegen. Ist auf dem Laufwerk des Zwischenspeichers noch Platz?`,
      );
  };
  const atmen = atempausen();
  const unterwegs: Promise<void>[] = [];
  let gezeigt = { ab: 0, png: await zeichnen(0) };
  for (let frame = 1; frame <= anzahl; frame++) {
    await atmen();
    signal.throwIfAborted();
    const png = frame < anzahl ? await zeichnen(frame) : '';
    melden(frame, anzahl);
    // While nothing moves the same picture comes again and again, and goes to the host once.
    if (png === gezeigt.png) continue;
    const lauf = ablegen(gezeigt.ab, frame, gezeigt.png);
    // Whoever waits for it hears of a failure.
    lauf.catch(() => {});
    unterwegs.push(lauf);
    if (unterwegs.length >= UNTERWEGS) await unterwegs.shift();
    gezeigt = { ab: frame, png };
  }
  await Promise.all(unterwegs);
  return folge;
}

import { velmo } from '../../bruecke/zugang.ts';
import { hellstesBild } from '../projekt/bildhelligkeit.ts';
import { BILD_FASSUNG, kartenbildSetzen, zuletztStore } from '../projekt/zuletzt.ts';

/** New pictures at most in one go. */
const HOECHSTENS = 16;

let laeuft = false;

const ohneBild = () =>
  (zuletztStore.getState() ?? []).filter(({ thumb, thumbV }) => !thumb || thumbV !== BILD_FASSUNG);

/** Gives cards without a good picture the brightest one of their project, one card after another. */
export async function kartenbilderErneuern(): Promise<void> {
  if (!velmo || laeuft) return;
  laeuft = true;
  for (const { path, thumb } of ohneBild().slice(0, HOECHSTENS)) {
    const weitere = await velmo.recentsThumb(path).catch(() => []);
    const bild = (await hellstesBild([thumb, ...weitere]))?.bild;
    // The project may have been saved, and have got its picture, in the meantime.
    if (!bild || !ohneBild().some((eintrag) => eintrag.path === path)) continue;
    await kartenbildSetzen(path, bild);
  }
  laeuft = false;
}

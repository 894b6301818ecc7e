/*
 * Drags that change a value of a clip: the length of a fade, the volume, or the time of keyframes.
 * Each one computes from the clip as it was at the press and the whole distance since, so writes
 * replace one another instead of adding up. Fades and volume open their gesture when the drag is
 * created and rely on `beenden` to close it; keyframes leave their course to `keyframezug`.
 */
import { eingefasst } from '../../../lib/clip/eingefasst.ts';
import { kfKartenAendern, kfVerschiebe } from '../../../lib/keyframes/karte.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { clipDauer } from '../../../lib/tempo/dauer.ts';
import { keyframesLauterText, lauter } from '../../../lib/ton/lautstaerke.ts';
import { dauerSek } from '../../../lib/zeitachse/zeittext.ts';
import { editorStore } from '../../store/store.ts';
import { keyframezug } from '../../ziehen/keyframezug.ts';
import { ZIEHSCHWELLE } from '../../ziehen/zeiger.ts';
import type { Achse } from '../achse.ts';
import { BLENDEN, type Blendenfeld, blendeGezogen } from '../geometrie/blenden.ts';
import { lautstaerkeBei, lautstaerkeText } from '../geometrie/lautstaerke.ts';
import type { Druck, Zug } from './zug.ts';

/** Writes a field of a clip while the hand holds it; all writes make one step. */
function feldSchreiber(clip: Clip, feld: keyof Clip) {
  // Opens the gesture at once, even if the press turns out to be a click, so the caller must call
  // `beenden` in either case.
  const { gesteStarten, gesteBeenden, patchClip, setStatus } = editorStore.getState();
  gesteStarten(`clip:${clip.id}:${feld}`);
  return {
    schreiben(wert: Clip[typeof feld], meldung?: string) {
      patchClip(clip.id, { [feld]: wert });
      if (meldung) setStatus(meldung);
    },
    beenden: gesteBeenden,
  };
}

/** The status line of a fade: "Ton einblenden: 1,20 s". */
const blendenText = (feld: Blendenfeld, sekunden: number) => `${BLENDEN[feld].was}: ${dauerSek(sekunden, 2)}`;

/** Makes a fade longer or shorter. A click selects its clip. */
export function blendenZug({ blick }: Achse, druck: Druck, clip: Clip, feld: Blendenfeld): Zug {
  const anfang = blick.ort(druck);
  const { schreiben, beenden } = feldSchreiber(clip, feld);
  let bewegt = false;
  return {
    rollt: 'quer',
    bewegen(jetzt) {
      // Stays true once passed, so the hand can return to the starting point and restore the old
      // length.
      bewegt ||= Math.abs(jetzt.clientX - druck.clientX) > ZIEHSCHWELLE;
      if (!bewegt) return;
      const sekunden = blendeGezogen(clip, feld, blick.ort(jetzt).zeit - anfang.zeit);
      schreiben(sekunden, blendenText(feld, sekunden));
    },
    beenden() {
      beenden();
      if (!bewegt) editorStore.getState().select([clip.id]);
    },
  };
}

/** Draws the volume line up or down; `unten` is the lower edge of its band in pixels of the window. */
export function lautstaerkeZug({ anzeige }: Achse, gegriffener: Clip, unten: number, band: number): Zug {
  const clip = eingefasst(gegriffener);
  const { gesteStarten, gesteBeenden, patchClip, setStatus } = editorStore.getState();
  // A step of 0 changes nothing here; it is asked for to learn which fields `lauter` writes, and
  // these form the merge key.
  gesteStarten(`clip:${clip.id}:${Object.keys(lauter(clip, 0)).join(',')}`);
  anzeige.setState({ lautstaerke: true });
  // Without `rollt` the lanes don't scroll along, which keeps `unten` valid as a window position.
  return {
    bewegen({ clientY }) {
      // `unten - band` is the band's upper edge: with 300 and 40 it lies at 260, so a pointer at
      // 270 is 10 pixels down.
      const lautstaerke = lautstaerkeBei(clientY - (unten - band), band);
      // A missing volume counts as 1. From 0.8 at the press to 0.5 under the hand the step is
      // -0.3, however many moves lie between.
      const schritt = lautstaerke - (clip.volume ?? 1);
      const felder = lauter(clip, schritt);
      patchClip(clip.id, felder);
      setStatus(felder.kf ? keyframesLauterText(schritt) : lautstaerkeText(lautstaerke));
    },
    beenden() {
      anzeige.setState({ lautstaerke: false });
      gesteBeenden();
    },
  };
}

/** Moves the keyframes at a clip time. A click selects their clip. */
export function keyframeZug({ blick }: Achse, druck: Druck, gegriffener: Clip, t: number): Zug {
  const clip = eingefasst(gegriffener);
  const { patchClip, select, setStatus } = editorStore.getState();
  const anfang = blick.ort(druck);
  const dauer = clipDauer(clip);
  // Each write moves the keyframes from `t` in the map of the press, so `t` still finds them after
  // earlier writes.
  const { ziehen, beenden } = keyframezug(clip, t, (nach) =>
    patchClip(
      clip.id,
      kfKartenAendern(clip, t, (karte) => kfVerschiebe(karte, null, t, nach, dauer)),
    ),
  );
  return {
    rollt: 'quer',
    bewegen: (jetzt) => ziehen(jetzt.clientX - druck.clientX, blick.ort(jetzt).zeit - anfang.zeit),
    beenden() {
      // `beenden` tells whether anything was moved; if not, the press was a click.
      if (beenden()) setStatus('Keyframe verschoben.');
      else select([clip.id]);
    },
  };
}

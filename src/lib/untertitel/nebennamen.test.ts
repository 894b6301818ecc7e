/*
 * Places a name and two subtitles in both orders, in a landscape and an upright frame, and checks
 * by their text boxes that whichever was added second stands above the first. Only the subtitle at
 * 2 s is expected to meet the name.
 */
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import { textKasten } from '../bild/textlage.ts';
import type { Clip } from '../projekt/typen.ts';

const GESAGT = 'Und dann haben wir gemeinsam angefangen,\ndie alte Mühle wieder aufzubauen.';

test.each([
  ['wide', 1920, 1080],
  ['upright', 1080, 1920],
])('in a %s film names stand above the subtitles, whichever came first', (_, width, height) => {
  const name = { vorlage: 'bb-klassisch', texte: { name: 'Katharina Lindemann', rolle: 'Müllerin' } };
  // Heights are shares of the frame counted downwards from its top and `y` is the middle of a box,
  // so the smallest `y - h / 2` is the topmost edge.
  const oberkante = (clips: Clip[]) =>
    Math.min(...clips.map((clip) => textKasten(clip, width, height)).map(({ y, h }) => y - h / 2));
  const unterkante = (clips: Clip[]) =>
    Math.max(...clips.map((clip) => textKasten(clip, width, height)).map(({ y, h }) => y + h / 2));

  for (const nameZuerst of [true, false]) {
    const { store, a } = schnittplatz();
    a.setSettings({ width, height });
    a.addClip('video', 'v1', 0);
    const binden = () => a.vorlageEinsetzen(name.vorlage, 1, name.texte);
    const untertiteln = () =>
      a.untertitelEinsetzen(() => [
        { start: 2, ende: 4, text: GESAGT },
        { start: 8, ende: 9, text: GESAGT },
      ]);
    const schritte = [binden, untertiteln];
    for (const schritt of nameZuerst ? schritte : schritte.toReversed()) schritt();
    const texte = store.getState().project.clips.filter(({ text }) => text);
    const [zugleich, allein] = texte.filter(({ istUntertitel }) => istUntertitel);
    const namen = texte.filter(({ istUntertitel }) => !istUntertitel);
    if (nameZuerst) expect(unterkante([zugleich!])).toBeLessThan(oberkante(namen));
    else expect(unterkante(namen)).toBeLessThan(oberkante([zugleich!]));
    // The subtitle at 8 s meets no name, so it has to stay low in the frame in either order.
    expect(allein!.text!.y).toBeGreaterThan(0.6);
    expect(oberkante(texte)).toBeGreaterThan(0.4);
  }
});

/*
 * Drives the running program through captions, auto-cut and word muting on one eight-second
 * recording, and checks both the saved project and the exported film. The setup stores a hearing
 * model built for three words and renders the film in which they are spoken; each test then opens
 * its own project over that film in the same window. The expected times follow from the table of
 * spoken words, so a change there shifts the captions, cuts and loudness windows expected below.
 */
import { execFileSync, spawnSync } from 'node:child_process';
import { beforeAll, expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { vorgabeEinstellungen } from '../../src/lib/projekt/neu.ts';
import type { Clip, Projekt } from '../../src/lib/projekt/typen.ts';
import { clipEnde } from '../../src/lib/tempo/dauer.ts';
import { modellAblegen } from '../modelle/ablegen.ts';
import { hoermodell, sprechen } from '../modelle/hoermodell.ts';
import { medium } from '../schnittplatz.ts';
import { testbild } from '../testmedien.ts';
import { ausgeben } from '../treiber/ausgeben.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';

/** The automatic tools in the real program, on a recording whose words and pauses are known. */
const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();
const { seite } = velmo;
await seite.setViewportSize({ width: 1180, height: 720 });

const WORTE = ['Hallo!', 'Welt.', 'Mist!'];
const GESPROCHEN = [
  ['Hallo!', 0, 2],
  ['Mist!', 3, 5],
  ['Welt.', 6, 7],
  ['Mist!', 7.3, 8],
] as const;
const DAUER = 8;

let path: string;
beforeAll(async () => {
  const { ordner } = await seite.evaluate(() => window.velmo!.modelleInfo());
  for (const name of ['whisper-base', 'whisper-base_timestamped'])
    modellAblegen(ordner, `onnx-community/${name}`, hoermodell(WORTE));
  // Mixes noise with a peak of 0.001 into the sound, so a pause is quiet but not digitally silent.
  // That is roughly -65 dB, which keeps an ordinary pause distinguishable from a muted word, for
  // which less than -80 dB is demanded.
  const ton = sprechen(WORTE, GESPROCHEN, DAUER).map((teil) =>
    teil.replace("aevalsrc='", "aevalsrc='0.001*(2*random(0)-1)+"),
  );
  path = medien.machen('Interview.mp4', ...testbild('320x180', DAUER), ...ton, '-preset', 'ultrafast');
});

/** Opens a project with clips of the recording, all selected. */
async function oeffnen(name: string, ...felder: Partial<Clip>[]) {
  const datei = medium('i', 'video', { path, name: 'Interview', duration: DAUER, width: 320, height: 180 });
  const assets = { i: datei };
  let start = 0;
  const clips = felder.map((mehr, i) => {
    // The given fields come last and win over the defaults. A clip without a start of its own
    // follows the end of the one before: with start 1 and eight seconds of film the first ends at
    // 9, and the next begins there.
    const clip = { ...medienClip(assets, datei, { trackId: 'v1', start }), id: `${name}${i}`, ...mehr };
    start = clipEnde(clip);
    return clip;
  });
  const settings = { ...vorgabeEinstellungen(), width: 320, height: 180 };
  const gespeichert = await projektOeffnen(velmo, name, { settings, assets, clips });
  // This click lands on the first clip; the test with two clips presses Control+a itself.
  await seite.locator(`[data-clip=${name}0]`).click({ force: true });
  return gespeichert;
}

const dialog = (name: string) => seite.getByRole('dialog', { name });
/**
 * The filter yields a new array, so sorting it leaves the clips of the project in their order.
 */
const untertitel = ({ clips }: Projekt) =>
  clips
    .filter(({ istUntertitel }) => istUntertitel)
    .sort((a, b) => a.start - b.start)
    .map(({ text, start }) => [text?.content, start]);

/** Exports the timeline and gives the film. */
async function exportieren(): Promise<string> {
  await seite.keyboard.press('Control+e');
  return ausgeben(velmo);
}

/** How loud a stretch of a film is, in dB. */
function pegel(film: string, von: number, bis: number): number {
  // Both times stand before the input, so they are positions in the film itself and not in the
  // trimmed output.
  const stelle = ['-ss', String(von), '-to', String(bis), '-i', film];
  const messen = ['-vn', '-af', 'volumedetect', '-f', 'null', '-'];
  // The volumedetect filter reports on stderr, which execFileSync would not return.
  const { stderr } = spawnSync('ffmpeg', ['-hide_banner', ...stelle, ...messen], { encoding: 'utf8' });
  // Without a reading this becomes NaN, and a comparison with NaN fails instead of passing by
  // accident.
  return Number(/mean_volume: (.*) dB/.exec(stderr)?.[1]);
}

test('captions are written down, and an auto-cut takes the pauses and keeps them at their words', async () => {
  const gespeichert = await oeffnen('schnitt', {});
  await seite.evaluate(() => window.dispatchEvent(new Event('velmo:untertitel')));
  const captions = dialog('Auto-Caption & Text');
  await captions.getByRole('button', { name: 'Auto-Captions generieren' }).click();
  await captions.getByRole('textbox', { name: 'Text bei 3,0 s' }).fill('So ein Mist!');
  // A press beside the dialog costs nobody his corrections.
  await seite.keyboard.press('Escape');
  await captions.waitFor({ state: 'detached' });
  // Nor does a cut of their clip.
  for (const taste of ['Home', 'Shift+ArrowRight', 'Shift+ArrowRight', 'Control+b'])
    await seite.keyboard.press(taste);
  // The playhead stood at two seconds, so the recording now consists of two clips; captions have
  // not been inserted yet.
  await expect.poll(async () => (await gespeichert()).clips).toHaveLength(2);
  await seite.evaluate(() => window.dispatchEvent(new Event('velmo:untertitel')));
  // The button offers three lines straight away, without the captions being generated a second
  // time.
  await captions.getByRole('button', { name: '3 Zeilen einsetzen' }).waitFor();
  await seite.keyboard.press('Escape');
  await seite.keyboard.press('Control+z');
  await seite.evaluate(() => window.dispatchEvent(new Event('velmo:untertitel')));
  await captions.getByRole('button', { name: '3 Zeilen einsetzen' }).click();
  await captions.waitFor({ state: 'detached' });
  const anfaenge = async () => untertitel(await gespeichert());
  // One digit of precision allows a deviation of less than 0.05 s.
  const mitte = (anfang: number) => expect.closeTo(anfang, 1);
  const vorher = [
    ['Hallo!', 0],
    ['So ein Mist!', mitte(2.95)],
    ['Welt.', mitte(5.95)],
  ];
  await expect.poll(anfaenge).toEqual(vorher);

  await seite.locator('[data-clip=schnitt0]').click({ force: true });
  await seite.keyboard.press('Control+Shift+a');
  const auto = dialog('Auto-Schnitt');
  await auto.getByRole('button', { name: 'Analysieren' }).click();
  await auto.getByText('Aus 8,0 s werden 6,5 s.').waitFor();
  // Nothing behind the dialog hears a key, and its main button waits for one.
  for (const taste of ['Control+z', 'Enter']) await seite.keyboard.press(taste);
  await auto.waitFor({ state: 'detached' });
  // About 0.76 s go before the second caption and 1.5 s before the third. As the whole film loses
  // 1.5 s too, the gap of 0.3 s before the last word stays uncut.
  await expect.poll(anfaenge).toEqual([
    ['Hallo!', 0],
    ['So ein Mist!', mitte(2.95 - 0.76)],
    // Both pauses were cut at whole frames.
    ['Welt.', mitte(5.95 - 1.5)],
  ]);
  const film = await exportieren();
  const dauer = ['-show_entries', 'format=duration', '-of', 'csv=p=0'];
  // ffprobe prints the bare number with a line break; the conversion to a number turns the buffer
  // into text and ignores the break.
  const sekunden = Number(execFileSync('ffprobe', ['-v', 'error', ...dauer, film]));
  expect(Math.abs(sekunden - 6.52)).toBeLessThan(0.041);
  // One undo has to bring back the pauses and the old caption times together.
  await seite.keyboard.press('Control+z');
  await expect.poll(anfaenge).toEqual(vorher);
});

test('a listed word is silent wherever a selected clip says it, and the rest stays as loud as it was', async () => {
  // The first clip lies at 1 to 9 s. The second plays the same eight seconds at fourfold speed, so
  // it lies at 9 to 11 s.
  await oeffnen('still', { volume: 0.5, start: 1 }, { volume: 0.5, speed: 4 });
  await seite.keyboard.press('Control+a');
  await seite.getByRole('tab', { name: 'Audio', exact: true }).first().click();
  await seite.getByPlaceholder('z. B. mist, blöd*').fill('mist');
  await seite.getByRole('button', { name: 'Stellen suchen' }).click();
  // The word is spoken twice in the recording, and two clips play it.
  await seite.getByText('4 Stellen gefunden').waitFor();
  // A cut through the first one, at 0:05, leaves them where they are.
  await seite.locator('[data-clip=still0]').click({ force: true });
  await seite.keyboard.press('Home');
  // Five steps of one second put the playhead at 5 s, the middle of the word that lasts from 4 to
  // 6 s on the timeline.
  for (let sekunde = 0; sekunde < 5; sekunde++) await seite.keyboard.press('Shift+ArrowRight');
  await seite.keyboard.press('Control+b');
  await seite.locator('[data-clip]').nth(2).waitFor();
  await seite.getByRole('button', { name: '4 Stellen stummschalten' }).click();
  await seite.getByText('4 Stellen stummgeschaltet —').waitFor();
  const film = await exportieren();
  // Half the volume is about 6 dB less, measured against the first word in the untouched
  // recording.
  const halb = pegel(path, 0.1, 1.9) - 6;
  // The first clip begins after a second, the second one after nine and plays the same in two.
  for (const [von, bis] of [
    [1.1, 2.9],
    [7.1, 7.9],
    [9.05, 9.4],
    [10.52, 10.7],
  ] as const)
    expect(Math.abs(pegel(film, von, bis) - halb)).toBeLessThan(1);
  // The windows lie within the spoken word. In the second clip a source time is divided by four
  // and added to 9: 3 to 5 s become 9.75 to 10.25 s, and 7.3 s becomes 10.825 s.
  for (const [von, bis] of [
    [4, 6],
    [8.32, 9],
    [9.77, 10.22],
    [10.84, 11],
  ] as const)
    expect(pegel(film, von, bis)).toBeLessThan(-80);
});

/*
 * Takes a silent film and a separate sound recording through the shorts studio to an exported
 * film, then measures its picture and sound with ffmpeg and looks at the saved project. The
 * program is started once for the file, and the recordings and the hearing model are put in place
 * before the test. Sound and picture are tied together by VORLAUF, which shifts both the spoken
 * words and the clip that plays them.
 */
import { execFileSync } from 'node:child_process';
import { beforeAll, expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { modellAblegen } from '../modelle/ablegen.ts';
import { hoermodell, sprechen } from '../modelle/hoermodell.ts';
import { medium } from '../schnittplatz.ts';
import { ausgeben } from '../treiber/ausgeben.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';

/** The shorts studio in the real program: two people side by side become one above the other, with their words from a recorder. */
const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();
const { seite } = velmo;
await seite.setViewportSize({ width: 1180, height: 720 });

/**
 * Both the model and the spoken sound are made from these words, so the subtitle is known
 * beforehand: 'Hallo Welt.'
 */
const WORTE = ['Hallo', 'Welt.'];
const DAUER = 8;
/** The recorder was started so many seconds before the camera, which has no sound. */
const VORLAUF = 1;
let path: string;
let rekorder: string;
beforeAll(async () => {
  const { ordner } = await seite.evaluate(() => window.velmo!.modelleInfo());
  modellAblegen(ordner, 'onnx-community/whisper-base', hoermodell(WORTE));
  // Green all over, with the right half from x = 160 painted blue. Put one above the other, the
  // halves must give green on top and blue below.
  const bild = ['-f', 'lavfi', '-i', `color=lime:s=320x180:r=25:d=${DAUER}`];
  const rechts = ['-vf', 'drawbox=x=160:w=160:h=180:color=blue:t=fill'];
  // These times are the recorder's. 'Hallo' from 2 to 4 s falls on 1 to 3 s of the film and
  // 'Welt.' from 6 to 8 s on 5 to 7 s, which leaves a pause from 3 to 5 s.
  const ton = sprechen(
    WORTE,
    [
      ['Hallo', VORLAUF + 1, VORLAUF + 3],
      ['Welt.', VORLAUF + 5, VORLAUF + 7],
    ],
    VORLAUF + DAUER,
  );
  path = medien.machen('Gespräch.mp4', ...bild, ...rechts, '-preset', 'ultrafast');
  rekorder = medien.machen('Rekorder.wav', ...ton);
});

/** Whether a film is heard from one second to another. */
function istZuHoeren(film: string, von: number, bis: number): boolean {
  const stelle = ['-ss', String(von), '-to', String(bis), '-i', film, '-ac', '1', '-f', 'f32le', '-'];
  const werte = execFileSync('ffmpeg', ['-v', 'error', ...stelle]);
  // Copying gives the samples a buffer of their own that begins at zero; Node's may be a piece of
  // a larger one. The threshold lets faint noise from encoding pass as silence.
  return new Float32Array(new Uint8Array(werte).buffer).some((wert) => Math.abs(wert) > 0.02);
}

/** The colours of a film's upper and lower half. */
function haelften(film: string, zeit: number): ('oben gruen' | 'unten blau' | 'anders')[] {
  // Shrinks the picture to one column of eight pixels, three bytes each. Bytes 3 to 5 are the
  // second row and 15 to 17 the sixth, both clear of the seam and the edges.
  const punkt = ['-frames:v', '1', '-vf', 'scale=1:8:flags=area', '-f', 'rawvideo', '-pix_fmt', 'rgb24', '-'];
  const rgb = execFileSync('ffmpeg', ['-v', 'error', '-ss', String(zeit), '-i', film, ...punkt]);
  const [, gruen = 0] = rgb.subarray(3, 6);
  const [, , blau = 0] = rgb.subarray(15, 18);
  return [gruen > 200 ? 'oben gruen' : 'anders', blau > 200 ? 'unten blau' : 'anders'];
}

test('a marked range becomes an upright short with its words, and the long project stays as it was', async () => {
  // Without sound in the film, the words can only come from the recorder.
  const stumm = { path, name: 'Gespräch', duration: DAUER, width: 320, height: 180, hasAudio: false };
  const assets = {
    g: medium('g', 'video', stumm),
    r: medium('r', 'audio', { path: rekorder, name: 'Rekorder', duration: VORLAUF + DAUER }),
  };
  const clips = [
    { ...medienClip(assets, assets.g, { trackId: 'v1', start: 0 }), id: 'lang' },
    { ...medienClip(assets, assets.r, { trackId: 'a1', start: 0 }), in: VORLAUF },
  ];
  const gespeichert = await projektOeffnen(velmo, 'Podcast', { assets, clips });
  await seite.keyboard.press('Control+Shift+h');

  await seite.getByRole('button', { name: /Übereinander/ }).click();
  await seite.getByRole('button', { name: 'Anfang' }).click();
  await seite.getByText('Untertitel gleich mitschreiben').click();
  await seite.getByRole('button', { name: '1 ausgewählten Short erstellen' }).click();
  await seite.getByText('1 Short vollständig.', { exact: true }).waitFor();

  await seite.getByRole('radio', { name: 'Untertitel' }).click();
  const zeilen = seite.getByRole('textbox', { name: /Zeile bei/ });
  expect(
    await zeilen.evaluateAll((felder) => felder.map((feld) => (feld as HTMLInputElement).value)),
  ).toEqual(['Hallo Welt.']);

  await seite.getByRole('button', { name: 'Exportieren' }).last().click();
  const film = await ausgeben(velmo);
  expect([0.5, 4, 7.5].map((zeit) => haelften(film, zeit))).toEqual(
    Array.from({ length: 3 }, () => ['oben gruen', 'unten blau']),
  );
  // The first stretch lies within 'Hallo', the second within the pause. Without the shift by
  // VORLAUF the word would last until 4 s and be heard in the second too.
  expect([istZuHoeren(film, 1.5, 2.5), istZuHoeren(film, 3.5, 4.5)]).toEqual([true, false]);

  await seite.getByRole('button', { name: 'Zurück zur Quelle' }).click();
  // The long clip must still run from 0 to DAUER, with the short as a second sequence beside it.
  await expect.poll(gespeichert).toMatchObject({
    clips: [{ id: 'lang', start: 0, in: 0, out: DAUER }, { assetId: 'r' }],
    sequenzen: [{ art: 'haupt' }, { art: 'short' }],
  });
});

/*
 * Makes ads from six spoken takes, exports them and listens to the films. Each word is a tone of
 * its own, and takes, hearing model and check share one vocabulary, so a film can be read back as
 * text. The models have to lie in the program's folder before the first generating. From there the
 * test works through the page alone: files by role, length, generating twice, export.
 */
import { execFileSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { beforeAll, expect, test, vi } from 'vitest';
import { modellAblegen } from '../modelle/ablegen.ts';
import { hoermodell } from '../modelle/hoermodell.ts';
import { maskenmodell } from '../modelle/maskenmodell.ts';
import { aufgenommen, gehoert, type Rede, wortschatzVon } from '../rede.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { BIS_FERTIG, GANZE_FILME } from '../treiber/velmo.ts';

/** From what is said in takes to films in which one hears it again, each word by its own tone. */
const medien = medienFuerDatei();
vi.setConfig(GANZE_FILME);
const velmo = await velmoFuerDatei();
const { seite, dialog } = velmo;

/** People look for words, break off, talk to themselves and begin anew. */
const TAKES: { rolle: string; name: string; gesagt: Rede; quer?: true }[] = [
  { rolle: 'Hook', name: 'IMG_1', gesagt: ['Kennst du', 0.9, 'Tinte?'] },
  { rolle: 'Hook', name: 'IMG_2', gesagt: ['Nie wieder', 0.8, 'Nochmal.', 0.8, 'Nie wieder suchen!'] },
  { rolle: 'Mainpart', name: 'IMG_3', gesagt: ['Der Stift schreibt ähm schreibt sieben Stunden lang.'] },
  {
    rolle: 'Mainpart',
    name: 'IMG_4',
    gesagt: ['Moment.', 1, 'Der Stift schreibt sechs', 0.9, 'Stunden lang.'],
  },
  {
    rolle: 'Mainpart',
    name: 'IMG_5',
    gesagt: ['Die Kappe ist', 0.8, 'Ach Mist.', 0.8, 'Also, die Kappe', 0.5, 'hält dicht.'],
    quer: true,
  },
  { rolle: 'CTA', name: 'IMG_6', gesagt: ['Bestell ihn jetzt!'] },
];
/**
 * Gathered from all takes at once, so that a word has the same tone in each recording and for the
 * model that hears it.
 */
const WORTE = wortschatzVon(TAKES.map(({ gesagt }) => gesagt));

// Asks the running program for its model folder and lays the small models there under the names by
// which it looks for them.
beforeAll(async () => {
  const { ordner } = await seite.evaluate(() => window.velmo!.modelleInfo());
  modellAblegen(ordner, 'onnx-community/whisper-base_timestamped', hoermodell(WORTE));
  modellAblegen(ordner, 'Xenova/modnet', maskenmodell('modnet'));
});

/** A take whose speaker stands to the right, white before green. */
function aufnehmen({ name, gesagt, quer }: (typeof TAKES)[number]): string {
  // `ton` holds arguments for ffmpeg, and `dauer` makes the picture as long as the sound.
  const { ton, dauer } = aufgenommen(WORTE, gesagt);
  const bild = `color=green:s=${quer ? '320x180' : '180x320'}:r=25:d=${dauer}`;
  // In an upright take of 180x320 the box starts at x 126 and y 96, is 18 wide and reaches the
  // bottom. It stands off the middle, as a speaker might.
  return medien.machen(
    `${name}.mp4`,
    ...['-f', 'lavfi', '-i', bild, ...ton],
    ...['-vf', 'drawbox=x=iw*0.7:y=ih*0.3:w=iw*0.1:h=ih*0.7:c=white:t=fill', '-preset', 'ultrafast'],
  );
}

/** The darkest brightness at the edges of any frame: a black bar would be 0. */
function dunkelsterRand(film: string): number {
  // Cuts a strip 8 pixels high over the full width, a quarter of the way down, and shrinks it to
  // 16 grey values. With 5 frames a second, 8 s of film give 640 of them. A bar at the left or
  // right darkens the outer values, and one bar is enough to pull the minimum down.
  const rand = ['crop=iw:8:0:ih/4', 'scale=16:1'].join(',');
  const roh = execFileSync('ffmpeg', [
    ...['-v', 'error', '-i', film, '-vf', `fps=5,${rand}`, '-f', 'rawvideo', '-pix_fmt', 'gray', '-'],
  ]);
  return Math.min(...roh);
}

test('each sentence comes once and whole, without pauses and slips, and the frame is filled', async () => {
  await seite.getByText('Video erstellen').click();
  // Each role comes once, and all its takes go into a single answer of the file dialog, which must
  // be ready before the click.
  for (const rolle of new Set(TAKES.map((take) => take.rolle))) {
    dialog.antworten('oeffnen', TAKES.filter((take) => take.rolle === rolle).map(aufnehmen));
    await seite.getByRole('button', { name: `${rolle}: Dateien wählen` }).click();
    await seite.getByRole('region', { name: rolle, exact: true }).getByText('in der Rolle').waitFor();
  }
  const laenge = seite.getByRole('textbox', { name: 'Länge in Sekunden' });
  await laenge.fill('8');
  await laenge.press('Enter');
  await seite.getByRole('button', { name: 'Mit Velmi generieren' }).click();
  // Two different hooks, with the main part and the call to action in common, make two ads.
  await seite.getByText('2 Ads erstellt').waitFor(BIS_FERTIG);
  await seite.getByRole('button', { name: 'Einstellungen ändern' }).click();
  // The message of the first run has to be gone, or the wait after the second run would be met by
  // the old one.
  await seite.getByText('2 Ads erstellt').waitFor({ state: 'detached' });
  await seite.getByRole('button', { name: 'Mit Velmi generieren' }).click();
  await seite.getByText('2 Ads erstellt').waitFor(BIS_FERTIG);
  await seite.getByText('2 Anzeigen zum Ansehen.').waitFor();
  await seite.getByText('„IMG_5.mp4" ist quer aufgenommen').first().waitFor();
  await seite.getByText('Genommen ist der spätere Versuch.').first().waitFor();

  const ordner = join(velmo.ordner, 'Videos');
  dialog.antworten('ordner', ordner);
  await seite.getByText('Alle auswählen').click();
  await seite.getByRole('button', { name: 'Ausgewählte exportieren' }).click();
  const filme = () => readdirSync(ordner).filter((name) => name.endsWith('.mp4'));
  await expect.poll(() => filme().length, { timeout: GANZE_FILME.testTimeout }).toBe(2);
  const texte = await Promise.all(filme().map((name) => gehoert(velmo, join(ordner, name))));
  // Both films share this part. Of the two takes about the pen the one with `sechs` is used, as
  // the other has a slip in it. `Moment.`, `Ach Mist.` and the broken-off start about the cap are
  // left out.
  const rest = 'Der Stift schreibt sechs Stunden lang. Also, die Kappe hält dicht. Bestell ihn jetzt!';
  // Sorted, because the order in which the folder lists the films says nothing about which hook
  // they begin with.
  expect(texte.toSorted()).toEqual([`Kennst du Tinte? ${rest}`, `Nie wieder suchen! ${rest}`]);
  // The green of the takes is well above 30 in grey, a black bar well below it.
  for (const name of filme()) expect(dunkelsterRand(join(ordner, name))).toBeGreaterThan(30);
});

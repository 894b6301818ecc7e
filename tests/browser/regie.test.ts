/*
 * Takes recordings through the ad director, from the drop to the finished film, and then checks
 * how a run can be stopped. Two things are controlled from here: a function in the page gives
 * fixed words and pauses instead of a measurement, and a script written by the test plays the
 * language model's process. The tests build on one another: the number of ads goes from one to
 * three, and a stopped run must not add to it.
 */
import { execFileSync } from 'node:child_process';
import { readdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeAll, expect, test } from 'vitest';
import type { Materialmessung } from '../../src/lib/regie/materialtypen.ts';
import { framezahl } from '../exportprobe.ts';
import { modellAblegen } from '../modelle/ablegen.ts';
import { sprachmodell } from '../modelle/sprachmodell.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';

/** The ad director in the real program: takes in four roles become an ad that can be changed and exported. */
const medien = medienFuerDatei();
/**
 * The program learns the path at its start, but the second test writes the script, and later
 * writes it anew.
 */
const knecht = medien.pfad('knecht.mjs');
const velmo = await velmoFuerDatei({ umgebung: { VELMO_KNECHT_DATEI: knecht } });
const { seite, dialog } = velmo;
await seite.setViewportSize({ width: 1180, height: 720 });

interface Haken {
  __velmoRegieAblegen(pfade: string[], rolle: string): Promise<unknown>;
}

/** Words of 0.35 s, each sentence after a pause; an "ähm" and its pauses belong to no ad. */
function gesprochen(saetze: string[], pause = 1.2): Materialmessung {
  // One clock runs through all sentences. The hook has seven words: its pause lasts from 0 to 1.2
  // s and its words from 1.2 to 3.65 s, well within the 6 s of its film. No sentences give no
  // words and no pauses.
  let zeit = 0;
  const pausen: Materialmessung['pausen'] = [];
  const woerter = saetze.flatMap((satz) => {
    pausen.push({ von: zeit, bis: zeit + pause });
    zeit += pause;
    return satz.split(' ').map((text) => {
      const von = zeit;
      zeit += 0.35;
      return { text, von, bis: zeit };
    });
  });
  return { woerter, pausen, tonStand: 'ok', tonGrund: '', bildAnalyse: 'nichtNoetig', bildGrund: '' };
}

/**
 * The colour tells later which role a moment of the ad comes from. The takes last 30 s together,
 * far more than the 14 s asked for, so the director has to choose.
 */
const ROLLEN = [
  { rolle: 'Hook', farbe: 'red', dauer: 6, saetze: ['Kennst du das, wenn die Tinte verschmiert?'] },
  {
    rolle: 'Mainpart',
    farbe: 'lime',
    dauer: 18,
    saetze: [
      'Der Stift radiert ähm jede Tinte sauber weg.',
      'Die Kappe hält die Mine ein Jahr lang frisch.',
      'Der Griff liegt auch kleinen Händen gut in der Hand.',
    ],
  },
  { rolle: 'CTA', farbe: 'blue', dauer: 6, saetze: ['Bestell dir gleich heute deinen Stift.'] },
];

let pfade: string[];
beforeAll(() => {
  // The role goes into the file name, by which the first test finds the tile to drag. The paths
  // keep the order of `ROLLEN`, so the first one is the hook.
  pfade = ROLLEN.map(({ rolle, farbe, dauer }) =>
    medien.machen(
      `${rolle}.mp4`,
      ...['-f', 'lavfi', '-i', `color=${farbe}:s=180x320:r=25:d=${dauer}`],
      ...['-f', 'lavfi', '-i', `sine=f=440:d=${dauer}`, '-preset', 'ultrafast'],
    ),
  );
});

/** Which of red, green and blue a film shows. */
function farbe(film: string, zeit: number): number {
  // The frame is shrunk to one pixel and comes out as three bytes. The place of the largest is the
  // colour: 0 for red, 1 for green, 2 for blue.
  const punkt = ['-frames:v', '1', '-vf', 'scale=1:1', '-f', 'rawvideo', '-pix_fmt', 'rgb24', '-'];
  const rgb = execFileSync('ffmpeg', ['-v', 'error', '-ss', String(zeit), '-i', film, ...punkt]);
  return rgb.indexOf(Math.max(...rgb));
}

test('takes become an ad in the wished length; a sentence changes it, and its film shows hook, main part and closing', async () => {
  await seite.getByText('Video erstellen').click();
  const feld = (rolle: string) => seite.getByRole('region', { name: rolle, exact: true });
  // All at once, beside the four fields, and then each by its picture to its role.
  await velmo.ablegen(seite.getByText('Zieh alle Aufnahmen'), pfade);
  const kacheln = feld('Noch ohne Rolle').locator('[draggable=true]');
  await expect.poll(() => kacheln.count()).toBe(ROLLEN.length);
  for (const { rolle } of ROLLEN) await kacheln.filter({ hasText: rolle }).dragTo(feld(rolle));
  // A file that is in the project already is filed, not imported once more.
  dialog.antworten('oeffnen', [pfade[0]]);
  await seite.getByRole('button', { name: 'Hook: Dateien wählen' }).click();
  await feld('Hook').getByText('1 von 1 erfasst · 1 in der Rolle').waitFor();
  await seite.evaluate(
    (messungen) => {
      // Measurements are handed out by position, not by file, so the ids have to come in the order
      // of `ROLLEN`. The last one has no words and serves a fourth id.
      window.__velmoRegieMessen = async (ids) => Object.fromEntries(ids.map((id, i) => [id, messungen[i]!]));
    },
    [...ROLLEN.map(({ saetze }) => gesprochen(saetze)), gesprochen([])],
  );
  const laenge = seite.getByRole('textbox', { name: 'Länge in Sekunden' });
  await laenge.fill('14');
  await laenge.press('Enter');
  await seite.getByRole('button', { name: 'Mit Velmi generieren' }).click();
  await seite.getByText('1 Ad erstellt').waitFor();

  const dauer = seite.getByText(/^\d+(,\d)? s$/);
  // Kept so that the undo can be checked against the exact length shown before the change.
  const vorher = await dauer.textContent();
  await seite.getByPlaceholder('Was soll anders sein?').fill('hier zu früh geschnitten');
  await seite.getByRole('button', { name: 'Senden' }).click();
  await seite.getByText('beginnt jetzt 150 ms später').waitFor();
  await seite.getByRole('button', { name: 'Rückgängig', exact: true }).click();
  await seite.getByText('Zurückgenommen.').waitFor();
  expect(await dauer.textContent()).toBe(vorher);

  const ordner = join(velmo.ordner, 'Videos');
  dialog.antworten('ordner', ordner);
  await seite.getByRole('button', { name: 'Exportieren' }).last().click();
  await expect.poll(() => readdirSync(ordner).filter((name) => name.endsWith('.mp4'))).toHaveLength(1);
  const film = join(ordner, readdirSync(ordner).find((name) => name.endsWith('.mp4'))!);
  // `13,8 s` becomes 13.8. The frames are counted at 30 a second, so the allowed 0.1 s is three
  // frames.
  const sekunden = Number(vorher!.replace(',', '.').replace(' s', ''));
  // The card shows tenths of a second.
  expect(Math.abs(framezahl(film) / 30 - sekunden)).toBeLessThan(0.1);
  // For an ad of 14 s the samples lie at 0.5, 7 and 13.5 s: red hook, green main part, blue
  // closing. The half second keeps clear of the very ends.
  expect([0.5, 0.5 * sekunden, sekunden - 0.5].map((zeit) => farbe(film, zeit))).toEqual([0, 1, 2]);

  // The run before doesn't end the next one.
  await seite.getByRole('button', { name: 'Weitere Varianten' }).click();
  await seite.getByText('2 Ads erstellt').waitFor();
});

test('a run that waits for a stuck language model ends when it is told to, and the next one comes to its end', async () => {
  const { ordner } = await seite.evaluate(() => window.velmo!.modelleInfo());
  modellAblegen(ordner, 'onnx-community/Qwen2.5-1.5B-Instruct', sprachmodell({ '': 'ja' }));
  // Reports that it is ready and then swallows each job. The empty listener also keeps the process
  // alive, since Node holds the channel open for it.
  writeFileSync(knecht, "process.send({ t: 'bereit' }); process.on('message', () => {});");
  const szene = medien.machen('Federmappe.mp4', '-f', 'lavfi', '-i', 'color=white:s=180x320:r=25:d=5');
  // The name of the file matters: the run wants to learn the term `federmappe` from it and so
  // needs the language model.
  await seite.evaluate((pfad) => (window as unknown as Haken).__velmoRegieAblegen([pfad], 'broll'), szene);

  const weitere = seite.getByRole('button', { name: 'Weitere Varianten' });
  await weitere.click();
  await seite.getByText('Bildbegriff lernen: federmappe').waitFor();
  const sprache = () => seite.evaluate(async () => (await window.velmo!.rechnerStand()).sprache);
  // Cancelling has to wait until the job really sits in the process; earlier, the test wouldn't
  // show that a stuck one can be left.
  await expect.poll(sprache).toMatchObject({ bereit: true, offen: 1 });
  await seite.getByRole('button', { name: 'Abbrechen — Fertiges bleibt erhalten' }).click();
  await seite.getByText('Abgebrochen. Die bisherigen Anzeigen bleiben.').waitFor();

  // Source text for the script, not a value: `id` is the one from the script's own message, so
  // each answer finds its job.
  const antwort = "{ t: 'fertig', id, ok: true, wert: { roh: 'a pencil case' } }";
  // Node has read the old script already, so the new text works only in a process started after
  // this. The next run comes to its end if it gets such a process.
  writeFileSync(
    knecht,
    `process.send({ t: 'bereit' }); process.on('message', ({ id }) => process.send(${antwort}));`,
  );
  // Three ads after this run, so the cancelled one has added none.
  await weitere.click();
  await seite.getByText('3 Ads erstellt').waitFor();
});

test('a run that would measure its recording to the end can be left at once', async () => {
  await seite.evaluate(() => {
    // A promise that never settles is a measurement without end; waiting for it politely would
    // take forever.
    window.__velmoRegieMessen = () => new Promise(() => {});
  });
  const weitere = seite.getByRole('button', { name: 'Weitere Varianten' });
  await weitere.click();
  await seite.getByText('Material wird gemessen…').waitFor();
  // The first button asks the run to stop, and the second leaves it without waiting for the
  // measurement.
  await seite.getByRole('button', { name: 'Abbrechen — Fertiges bleibt erhalten' }).click();
  await seite.getByRole('button', { name: 'Sofort aufhören' }).click();
  await seite.getByText('3 Ads erstellt').waitFor();
  // The button has to work again, or the abandoned run would still block the next.
  expect(await weitere.isEnabled()).toBe(true);
});

/*
 * Checks how models come into the model folder: when one counts as there, how jobs fetch what they
 * lack, and what is said when it can't or may not be had. One program and one hub serve all tests,
 * and `hub.anders` decides by file name how a request is answered. The tests change that table and
 * fill the folder as they go, so their order matters: the first one counts on an empty folder and
 * on the broken weights.
 */
import { execFileSync } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { hoermodell, sprechen } from '../modelle/hoermodell.ts';
import { modellhub } from '../modellhub.ts';
import { velmoFuerDatei } from '../treiber/fuerdatei.ts';

const hub = await modellhub({
  'onnx/model.onnx': (antwort) => antwort.writeHead(200).write('halb', () => antwort.destroy()),
  'onnx/model_q4.onnx': (antwort) => antwort.writeHead(404).end(),
});
afterAll(hub.schliessen);
const { seite, dialog, ordner } = await velmoFuerDatei({ umgebung: { VELMO_MODELLSERVER: hub.basis } });

const holen = (modell: string) => seite.evaluate((modell) => window.velmo!.modelleHolen(modell), modell);
const zuSehen = (text: string) => seite.getByText(text).first().waitFor();

test('a model counts as there when it is whole, in whatever folder the user has chosen', async () => {
  const schiene = seite.getByRole('navigation', { name: 'Bereiche der Startseite' });
  await schiene.getByRole('button', { name: 'Einstellungen' }).click();
  await seite.getByRole('tab', { name: 'Leistung' }).click();
  await zuSehen('7 von 7 Modellen fehlen');
  expect(await holen('Xenova/modnet')).toMatchObject({ ok: false, geholt: 1 });
  await seite.getByRole('button', { name: 'Noch einmal nachsehen' }).click();
  await zuSehen('7 von 7 Modellen fehlen');
  delete hub.anders['onnx/model.onnx'];
  // With the weights mended, just the missing file is fetched: the first call brought one file and
  // failed at the other, so this one counts 1 again.
  expect(await holen('Xenova/modnet')).toEqual({ ok: true, geholt: 1 });
  await zuSehen('6 von 7 Modellen fehlen');
  await zuSehen('1 Modell vorhanden');

  const anderswo = join(ordner, 'Documents', 'Modelle');
  mkdirSync(anderswo);
  // The answer must lie ready before the click opens the dialog. The new folder is empty, so all
  // seven models are missing again.
  dialog.antworten('ordner', anderswo);
  await seite.getByRole('button', { name: 'Wählen…' }).click();
  await zuSehen('7 von 7 Modellen fehlen');
  await zuSehen(anderswo);
});

test('speech is recognised with a model that is not there yet: it comes first, unless the job is cancelled', async () => {
  const worte = ['Hallo', 'Welt.'];
  const datei = join(ordner, 'Gespräch.m4a');
  execFileSync('ffmpeg', ['-y', '-v', 'error', ...sprechen(worte, [['Hallo', 0.5, 0.9]], 4), datei]);
  const rechnen = (id: string) =>
    seite.evaluate(
      async ([args, id]) => {
        const texte = new Set<string>();
        // Collects each message once. Under the id "weg" the job cancels itself as soon as a
        // message names the quantized weights.
        const ab = window.velmo!.aufRechenfortschritt((_, { text }) => {
          texte.add(text);
          if (id === 'weg' && text.includes('model_quantized')) void window.velmo!.rechnerAbbrechen(id);
        });
        const ergebnis = await window.velmo!.rechne('wortanalyse', args, id);
        ab();
        return { ergebnis, texte: [...texte] };
      },
      [{ datei, von: 0, bis: 4 }, id] as const,
    );
  for (const [name, inhalt] of Object.entries(hoermodell(worte)))
    hub.anders[name] = (antwort) =>
      antwort.end(inhalt instanceof Uint8Array ? inhalt : JSON.stringify(inhalt));
  const gewichte = hub.anders['onnx/encoder_model_quantized.onnx']!;
  // Sends a beginning and never ends, so the cancel is sure to find the download unfinished. The
  // good answer is kept aside for the second run.
  hub.anders['onnx/encoder_model_quantized.onnx'] = (antwort) => antwort.writeHead(200).write('Anfang');
  expect((await rechnen('weg')).ergebnis).toMatchObject({ ok: false, abgebrochen: true });

  hub.anders['onnx/encoder_model_quantized.onnx'] = gewichte;
  const { ergebnis, texte } = await rechnen('da');
  expect(ergebnis).toMatchObject({ wert: { woerter: [{ text: 'Hallo' }] } });
  expect(texte).toContain('Modell wird geholt: onnx/encoder_model_quantized.onnx');
});

test('a model that forbids commercial use says so before anything of it is fetched', async () => {
  hub.gefragt.length = 0;
  // Button 1 of the message declines, which the result reports as `abgelehnt`.
  dialog.antworten('melden', 1);
  expect(await holen('briaai/RMBG-1.4')).toMatchObject({ ok: false, abgelehnt: true });
  expect(dialog.gezeigt.at(-1)?.wahl).toMatchObject({ text: expect.stringContaining('nicht gewerblich') });
  expect(hub.gefragt).toEqual([]);
});

test('a question to the judge has its model fetched, and says what went wrong with that', async () => {
  const frage = { modell: 'onnx-community/Qwen2.5-1.5B-Instruct', nachrichten: [] };
  // The failed download comes back as the job's own answer with its reason, not as a rejected
  // promise.
  expect(await seite.evaluate((frage) => window.velmo!.rechne('kontexturteil', frage), frage)).toMatchObject({
    ok: false,
    fehler: expect.stringContaining('gibt es unter diesem Namen nicht mehr'),
  });
});

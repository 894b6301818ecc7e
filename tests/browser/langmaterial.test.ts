/*
 * Builds a 66-second recording of spoken words, puts speech models where the program looks for
 * them, and walks through the steps from the long recording to a cut on the timeline. The spoken
 * times are computed from the tables below, and the chapters are checked against the same starts.
 */
import { expect, test } from 'vitest';
import { modellAblegen } from '../modelle/ablegen.ts';
import { hoermodell, sprechen } from '../modelle/hoermodell.ts';
import { testbild } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';

/** Three subjects, each told in three sentences, with a long pause between them. */
const THEMEN = [
  ['Tinte', 'Stift', 'Kappe', 'Papier.'],
  ['Garten', 'Rosen', 'Wasser', 'Sonne.'],
  ['Kuchen', 'Zucker', 'Butter', 'Ofen.'],
];
/**
 * Seconds at which the subjects begin. The first ends at 14.8, so more than eight seconds of
 * silence precede the second, against 1.2 between sentences.
 */
const ANFAENGE = [1, 23, 45];
const DAUER = 66;

const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();
const { seite, dialog } = velmo;

test('a long recording becomes a short film line by line, and its chapters are there to copy', async () => {
  const worte = THEMEN.flat();
  const gesprochen = THEMEN.flatMap((thema, i) =>
    [0, 5, 10].flatMap((satz) =>
      thema.map((wort, n) => {
        // One word a second, each 0.8 long: Wasser in the last sentence about the garden starts at
        // 23 + 10 + 2 = 35. The very last word ends at 58.8, within DAUER.
        const von = ANFAENGE[i]! + satz + n;
        return [wort, von, von + 0.8] as const;
      }),
    ),
  );
  const { ordner } = await seite.evaluate(() => window.velmo!.modelleInfo());
  // Both folders get a model made from the same word list that sprechen receives below; the two
  // lists have to agree.
  for (const name of ['whisper-base', 'whisper-base_timestamped'])
    modellAblegen(ordner, `onnx-community/${name}`, hoermodell(worte));
  const ton = sprechen(worte, gesprochen, DAUER);
  const film = medien.machen('Vortrag.mp4', ...testbild('320x180', DAUER), ...ton, '-preset', 'ultrafast');

  await seite.getByText('Video erstellen').click();
  await seite.getByRole('button', { name: 'Hook: Dateien wählen' }).waitFor();
  // Set before the shortcut, which opens the file dialog.
  dialog.antworten('oeffnen', [film]);
  await seite.keyboard.press('Control+i');
  await seite.getByRole('button', { name: 'Aus langem Material' }).click();
  await seite.getByRole('button', { name: 'Schnittplan machen' }).click();
  await seite.getByRole('button', { name: 'Kapitel der ganzen Aufnahme' }).click();
  const kapitel = await seite.getByRole('textbox', { name: 'Kapitel' }).inputValue();
  // The first chapter starts at zero although speech begins at second 1; the others start with
  // their subject.
  expect(kapitel.split('\n').map((zeile) => zeile.slice(0, 5))).toEqual(['00:00', '00:23', '00:45']);
  expect(kapitel).toMatch(/Garten|Rosen|Wasser|Sonne/);

  await seite.getByRole('button', { name: 'In Zeitachse legen' }).click();
  await seite.locator('[data-clip]').first().waitFor();
});

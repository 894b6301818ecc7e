/*
 * Sends one spoken talk, full of pauses and false starts, through the long-recording cut, the
 * auto-cut and the shorts, and listens to what is left. One vocabulary gives both the sound and
 * the model that recognises it, so what is heard can be compared with the written sentences. The
 * models and the film are laid down once, before the first test, and every test works on that
 * recording in the same program.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { modellAblegen } from '../modelle/ablegen.ts';
import { hoermodell } from '../modelle/hoermodell.ts';
import { aufgenommen, gehoert, vorgetragen, wortschatzVon } from '../rede.ts';
import { medium } from '../schnittplatz.ts';
import { testbild } from '../testmedien.ts';
import { ausgeben } from '../treiber/ausgeben.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';
import { BIS_FERTIG, GANZE_FILME } from '../treiber/velmo.ts';

/** One long talk in the real program, by somebody who looks for words, talks to himself and begins anew. */
const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();
const { seite, dialog } = velmo;
vi.setConfig(GANZE_FILME);

/**
 * The three paragraphs have a subject each: wood, garden and baking. The first test expects one
 * chapter for each of them.
 */
const VORTRAG = vorgetragen(`
Moment. … Also, ich baue Bretter für die, die täglich kochen.
Jedes Brett bekommt dreimal … Leinöl aus der Region.
Das Holz trocknet … Ach Mist. … Das Holz trocknet zwei Jahre in meiner … Scheune.

Im Garten wachsen Rosen und … Tomaten neben dem Haus.
Also, die Rosen brauchen morgens viel Wasser.
Tomaten mögen, nein, nochmal. … Tomaten mögen Sonne und einen warmen Platz.

Der Teig ruht eine Nacht im … Keller.
Danach kommt er für eine Stunde in den … Ofen.
Frischer Kuchen riecht im ganzen Treppenhaus.
Okay.
Mit etwas Butter schmeckt der Kuchen noch besser.`);
/**
 * What may be left of the talk: each sentence in its complete take, without run-ups, remarks or
 * broken starts. `Moment.` and `Okay.` are missing on purpose, so a film that keeps them fails.
 */
const GANZE = [
  'Ich baue Bretter für die, die täglich kochen.',
  'Jedes Brett bekommt dreimal Leinöl aus der Region.',
  'Das Holz trocknet zwei Jahre in meiner Scheune.',
  'Im Garten wachsen Rosen und Tomaten neben dem Haus.',
  'Die Rosen brauchen morgens viel Wasser.',
  'Tomaten mögen Sonne und einen warmen Platz.',
  'Der Teig ruht eine Nacht im Keller.',
  'Danach kommt er für eine Stunde in den Ofen.',
  'Frischer Kuchen riecht im ganzen Treppenhaus.',
  'Mit etwas Butter schmeckt der Kuchen noch besser.',
];
const WORTE = wortschatzVon([VORTRAG]);
const { ton, dauer } = aufgenommen(WORTE, VORTRAG);

/** The sentences of a text, each once; a run-up is no part of one. */
function saetzeVon(text: string): string[] {
  // The split looks back at the full stop, so each sentence keeps its own. `Also, die Rosen
  // brauchen …` becomes `Die Rosen brauchen …`, as in `GANZE`.
  const saetze = text.split(/(?<=\.) /).map((satz) => {
    const gesagt = satz.replace(/^Also, /, '');
    // A text without any words fails here for want of a first letter, so silence can't pass as a
    // result.
    return gesagt[0]!.toUpperCase() + gesagt.slice(1);
  });
  // A sentence that is heard twice makes the lists differ.
  expect(saetze).toEqual([...new Set(saetze)]);
  return saetze;
}

let path: string;
beforeAll(async () => {
  // The program itself is asked for its model folder, so the files lie where it looks. Both names
  // get the same model and so the same words.
  const { ordner } = await seite.evaluate(() => window.velmo!.modelleInfo());
  for (const name of ['whisper-base', 'whisper-base_timestamped'])
    modellAblegen(ordner, `onnx-community/${name}`, hoermodell(WORTE));
  path = medien.machen('Vortrag.mp4', ...testbild('320x180', dauer), ...ton, '-preset', 'ultrafast');
});

test('a long recording becomes a film of whole sentences, and its chapters are there to copy', async () => {
  await seite.getByText('Video erstellen').click();
  await seite.getByRole('button', { name: 'Hook: Dateien wählen' }).waitFor();
  dialog.antworten('oeffnen', [path]);
  await seite.keyboard.press('Control+i');
  await seite.getByRole('button', { name: 'Aus langem Material' }).click();
  await seite.getByRole('button', { name: 'Schnittplan machen' }).click();
  // The button is clicked with the long limit, since it has to wait until the plan is made.
  await seite.getByRole('button', { name: 'Kapitel der ganzen Aufnahme' }).click(BIS_FERTIG);
  const kapitel = await seite.getByRole('textbox', { name: 'Kapitel' }).inputValue();
  // Exactly three lines, the first at 00:00, each with a word from its own paragraph and in the
  // order of the talk.
  expect(kapitel.split('\n')).toEqual([
    expect.stringMatching(/^00:00 .*(Holz|Brett)/),
    expect.stringMatching(/ .*(Rosen|Tomaten)/),
    expect.stringMatching(/ .*(Kuchen|Butter)/),
  ]);

  await seite.getByRole('button', { name: 'In Zeitachse legen' }).click();
  await seite.locator('[data-clip]').first().waitFor();
  await seite.keyboard.press('Control+e');
  // The exported film is listened to, not the plan, so cuts that clip a word show up too.
  const gesagt = saetzeVon(await gehoert(velmo, await ausgeben(velmo)));
  expect(gesagt.length).toBeGreaterThan(2);
  // The film may leave sentences out, but each one heard must be in the list word for word. A half
  // one such as `Das Holz trocknet.` is not.
  expect(GANZE).toEqual(expect.arrayContaining(gesagt));
});

/** Opens a project with the talk on its timeline, selected. */
async function oeffnen(name: string) {
  const datei = medium('t', 'video', { path, name: 'Vortrag', duration: dauer, width: 320, height: 180 });
  // The clip is named after its project, so the click below can't hit a clip of the project opened
  // before.
  const clip = { ...medienClip({ t: datei }, datei, { trackId: 'v1', start: 0 }), id: name };
  const gespeichert = await projektOeffnen(velmo, name, { assets: { t: datei }, clips: [clip] });
  await seite.locator(`[data-clip=${name}]`).click({ force: true });
  return gespeichert;
}

test('an auto-cut finds the same pauses whether the words are known or not', async () => {
  await oeffnen('pausen');
  await seite.keyboard.press('Control+Shift+a');
  const auto = seite.getByRole('dialog', { name: 'Auto-Schnitt' });
  // Runs one analysis and returns to the settings, so that it can be called again. Only the text
  // up to the resulting length is kept, because that is what has to agree.
  const suchen = async () => {
    await auto.getByRole('button', { name: 'Analysieren' }).click();
    const befund = await auto.getByText(/Aus .* werden/).textContent(BIS_FERTIG);
    await auto.getByRole('button', { name: 'Andere Werte' }).click();
    return befund!.match(/Aus .* werden [\d,]+/)![0];
  };
  const erster = await suchen();
  // Three searches: before the switch is touched, after it is flipped, and after it is flipped
  // back. The last one shows that nothing the second left behind changes the result.
  await auto.getByRole('switch', { name: 'Füllwörter entfernen' }).click();
  expect(await suchen()).toBe(erster);
  await auto.getByRole('switch', { name: 'Füllwörter entfernen' }).click();
  expect(await suchen()).toBe(erster);
  await auto.getByRole('button', { name: 'Abbrechen' }).click();
});

test('each short begins and ends with a sentence, and nobody misspeaks in it', async () => {
  const gespeichert = await oeffnen('kurze');
  await seite.keyboard.press('Control+Shift+h');
  await seite.getByRole('radiogroup', { name: 'Höchstens' }).getByText('15 s').click();
  await seite.getByRole('radiogroup', { name: 'Anzahl' }).getByText('5').click();
  await seite.getByRole('button', { name: /Shorts erstellen/ }).click();
  await seite
    .getByText(/\d Shorts? vollständig\./)
    .first()
    .waitFor(BIS_FERTIG);
  // A project may have no sequences yet, and the shorts may be saved later than the message
  // appears, hence the poll below.
  const shorts = async () => ((await gespeichert()).sequenzen ?? []).filter(({ art }) => art === 'short');
  await expect.poll(async () => (await shorts()).length).toBeGreaterThan(2);
  for (const { clips } of await shorts()) {
    // The borders of the clip are times in the recording, so the recording itself is listened to
    // between them. That tests the cuts without exporting each short.
    const { in: von, out: bis } = clips.find(({ type }) => type === 'media')!;
    const gesagt = await gehoert(velmo, path, von, bis);
    expect(GANZE).toEqual(expect.arrayContaining(saetzeVon(gesagt)));
  }
});

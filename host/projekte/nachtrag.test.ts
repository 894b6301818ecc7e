/*
 * Checks on a real folder what becomes of an open project between its automatic saves and its next
 * opening: supplements are added, files moved, replaced or removed, and then it is opened again.
 * Most tests begin with a saved film plus marks that lie only in the supplement, and pass the
 * state name from one call to the next, since a difference is taken only against the last state. A
 * partly replaced `node:fs/promises` plays full disks, hanging drives and sudden ends, steered by
 * the flags in `platte`. The tests themselves move files with the synchronous calls of `node:fs`,
 * which these flags don't touch.
 */
import {
  copyFileSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmdirSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import type * as echte from 'node:fs/promises';
import { beforeEach, expect, test, vi } from 'vitest';
import { unterschied } from '../../src/lib/projektdatei/unterschied.ts';
import { probeordner } from '../../tests/probeordner.ts';
import { projekttext } from './medienpfade.ts';
import { nachtraegeAblegen, nachtragen } from './nachtrag.ts';
import { duplizieren, fortschreiben, oeffnen, speichern, umbenennen } from './projektdatei.ts';

const { hier, anlegen, lesen } = probeordner();
/**
 * The message has to name the code too, since `toThrow('ENOSPC')` looks at the message.
 */
const voll = Object.assign(new Error('ENOSPC'), { code: 'ENOSPC' });

/**
 * When a test says so, the disk runs full in the middle of a write, or the program is
 * killed as soon as a new project file is in its place. `wach` ends when a drive answers that hangs. One that is
 * `abgezogen` leaves its empty place on the disk behind it.
 */
const platte = vi.hoisted(() => ({
  voll: false,
  abgezogen: false,
  absturz: false,
  tot: false,
  wach: null as Promise<void> | null,
}));
// Vitest lifts this call above the imports, so `platte` has to come from `vi.hoisted`. `hier` and
// `voll` don't exist yet when the factory runs; they may be used only inside the functions that
// are called later.
vi.mock('node:fs/promises', async (original) => {
  const fs = await original<typeof echte>();
  const open = async (...wie: Parameters<typeof fs.open>) => {
    const datei = await fs.open(...wie);
    const schreiben = datei.writeFile.bind(datei);
    // A supplement is opened for appending and a new whole file with `wx`, so the flag tells which
    // of the two is being written.
    if (platte.voll && wie[1] === 'a')
      datei.writeFile = async (text) => {
        // Nine characters do reach the disk, so a torn line is left behind and not merely an
        // error.
        await schreiben(String(text).slice(0, 9));
        throw voll;
      };
    if (wie[1] === 'wx')
      datei.sync = async () => {
        // Read when the file is flushed, not when it is opened, so a test may still change the
        // flag in between.
        if (platte.voll) throw voll;
        // Only what lies under `a` hangs. The comparison is by leading letters, so
        // `Anderswo.velmoproj` with its capital goes through.
        if (String(wie[0]).startsWith(hier('a'))) await platte.wach;
      };
    return datei;
  };
  const rename: typeof fs.rename = async (von, nach) => {
    await fs.rename(von, nach);
    // The renaming itself succeeds; only from here on does `rm` do nothing. So the new file is in
    // place, while what the save would have cleared away stays.
    platte.tot = platte.absturz && String(nach).endsWith('.velmoproj');
  };
  const stat = async (pfad: string) => {
    const stand = await fs.stat(pfad);
    // Another device number under the same path is how an empty mount point differs from the drive
    // that was there.
    if (platte.abgezogen) stand.dev += 1;
    return stand;
  };
  const rm: typeof fs.rm = async (...wie) => (platte.tot ? undefined : fs.rm(...wie));
  return { ...fs, open, rename, rm, stat };
});

/**
 * Throws until the first supplement has been written, as `nachtragen` makes the folder only then.
 */
const ablage = () => readdirSync(hier('ablage'));
const film = (...marken: number[]) => ({
  name: 'Film',
  text: 'x'.repeat(200),
  markers: marken.map((time) => ({ id: `m${time}`, time })),
});

/** Saves a film as a whole and then, bit by bit, each further mark in it. */
async function geschnitten(pfad: string, ...marken: number[]): Promise<string | null> {
  let { fassung }: { fassung: string | null } = await speichern(film(), pfad);
  // For the marks 1, 2, 3 the round with `i` = 1 adds the step from `film(1)` to `film(1, 2)`.
  // Once a step gives null, `&&=` skips the rest and null is returned.
  for (const i of marken.keys())
    fassung &&= await nachtragen(
      pfad,
      fassung,
      unterschied(film(...marken.slice(0, i)), film(...marken.slice(0, i + 1)))!,
    );
  return fassung;
}

beforeEach(() => {
  // Changed in place, since the replaced functions hold on to this very object.
  Object.assign(platte, {
    voll: false,
    abgezogen: false,
    absturz: false,
    tot: false,
    wach: null,
  });
  mkdirSync(hier('a'));
  nachtraegeAblegen(hier('ablage'));
});

test('what was only added comes back with the file, until that is written as a whole', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  const fassung = await geschnitten(pfad, 1, 2, 3);
  // The marks are in the supplement alone; the file still has the text of the first save.
  expect(JSON.parse(lesen('a/Film.velmoproj'))).toEqual(film());
  // A difference to another state than the last one is refused.
  expect(await nachtragen(pfad, `${Number(fassung) - 1}`, { wert: {} })).toBeNull();

  const offen = await oeffnen(pfad);
  expect(offen).toMatchObject({ data: film(1, 2, 3), nachgetragen: true });
  // Its file may be one that can't be written, and the next crash comes.
  await nachtragen(pfad, offen.fassung, unterschied(film(1, 2, 3), film(1, 2, 3, 4))!);
  // Opening used nothing up: the fourth mark went into the same supplement, behind the three lines
  // it already had.
  const { data } = await oeffnen(pfad);
  expect(data).toEqual(film(1, 2, 3, 4));
  await speichern(data, pfad);
  expect(ablage()).toEqual([]);
  expect((await oeffnen(pfad)).nachgetragen).toBe(false);
});

test('the whole file is written from what has changed, but never over another computer’s version', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  const fassung = await geschnitten(pfad, 1);
  const weiter = await fortschreiben(pfad, fassung!, unterschied(film(1), film(1, 2))!);
  expect([lesen('a/Film.velmoproj'), ablage()]).toEqual([projekttext(film(1, 2)), []]);
  // `fassung` was used up by the save before it, so even an empty difference to it is refused.
  expect(await fortschreiben(pfad, fassung!, { felder: [] })).toBeNull();
  writeFileSync(pfad, '{"name":"Vom Laptop"}');
  // Here the state is the last one, but the text in the file is no longer the one it goes on from.
  expect(await fortschreiben(pfad, weiter!, { felder: [] })).toBeNull();
  expect(lesen('a/Film.velmoproj')).toBe('{"name":"Vom Laptop"}');
});

test('it belongs to the project wherever that was moved, with the media that came last, and to no copy of it', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  const { fassung } = await speichern({ name: 'Film', assets: {} }, pfad);
  const medium = { id: 'ton', path: anlegen('a/Ton/1.mp3', 'ID3 Ton') };
  await nachtragen(pfad, fassung, unterschied({ assets: {} }, { assets: { ton: medium } })!);

  copyFileSync(pfad, hier('Kopie.velmoproj'));
  // The copy has the same text and thus the same mark. As the first file still lies at the path
  // noted in the supplement, the copy gets nothing.
  expect((await oeffnen(hier('Kopie.velmoproj'))).data.assets).toEqual({});
  renameSync(hier('a'), hier('b'));
  const { data, neuVerknuepft } = await oeffnen(hier('b', 'Film.velmoproj'));
  // Without a `relPfad`, `umgezogen` would try only `b/Medien/1.mp3` and `b/1.mp3`. Finding the
  // file in `Ton` needs the way as seen from the old folder, though the medium was added without
  // one.
  expect(neuVerknuepft).toBe(1);
  expect(data.assets).toMatchObject({ ton: { path: hier('b', 'Ton', '1.mp3') } });
});

test('one that a crash has left without a whole line hides no other, also when the folder comes back', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  await geschnitten(pfad, 1);
  const [halb = ''] = ablage().filter((name) => name.endsWith('.nachtrag'));
  // Cuts off the last break, so only the head line with the path still counts as finished.
  writeFileSync(hier('ablage', halb), lesen(`ablage/${halb}`).slice(0, -9));
  renameSync(hier('a'), hier('b'));
  const dort = await oeffnen(hier('b', 'Film.velmoproj'));
  await nachtragen(hier('b', 'Film.velmoproj'), dort.fassung, unterschied(film(), film(2))!);
  // Now the torn supplement is the file's own and comes first. It changes nothing in the project,
  // so `ergaenzt` has to go on to the one written for `b`, where no file lies any more.
  renameSync(hier('b'), hier('a'));
  expect(await oeffnen(pfad)).toMatchObject({ data: film(2), nachgetragen: true });
});

test('it is found by every way to the file, and gone with the first whole save', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  await geschnitten(pfad, 1);
  // The first path still leads to the same text, which would mark the other one as a copy. Only
  // the equal inode and device show that both are one file.
  symlinkSync(hier('a'), hier('Abkürzung'));
  const kurz = hier('Abkürzung', 'Film.velmoproj');
  const { data } = await oeffnen(kurz);
  expect(data).toEqual(film(1));
  await speichern(film(1, 2), kurz);
  expect(ablage()).toEqual([]);

  // A drive that comes under another letter, and then under its own again.
  await geschnitten(pfad, 1);
  renameSync(hier('a'), hier('b'));
  await speichern((await oeffnen(hier('b', 'Film.velmoproj'))).data, hier('b', 'Film.velmoproj'));
  renameSync(hier('b'), hier('a'));
  // The save under `b` must also have cleared the text kept for `a`, else it would show up here as
  // displaced.
  expect(await oeffnen(pfad)).toMatchObject({ data: film(1), daneben: null });
});

test('a program that is killed right after a whole save finds nothing that was displaced', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  const fassung = await geschnitten(pfad, 1);
  platte.absturz = true;
  await fortschreiben(pfad, fassung!, unterschied(film(1), film(1, 2))!);
  Object.assign(platte, { absturz: false, tot: false });
  // The kept text had its ending changed before the file was replaced. With the old ending,
  // `verdraengt` would take the program's own save for another computer's and put `film(1)` beside
  // it.
  expect(await oeffnen(pfad)).toMatchObject({ data: film(1, 2), daneben: null });
});

test('a new name and a copy made by the program have everything', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  await geschnitten(pfad, 1, 2);
  const kopie = await duplizieren(pfad);
  const neu = await umbenennen(pfad, 'Reise');
  for (const { path } of [kopie, neu])
    expect(JSON.parse(readFileSync(path, 'utf8')).markers).toEqual(film(1, 2).markers);
  expect(ablage()).toEqual([]);
});

test('another computer’s version is opened as it is, and what it has displaced lies beside it', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  const fassung = await geschnitten(pfad, 1);
  const vomLaptop = anlegen('laptop', '{"name":"Vom Laptop"}');
  renameSync(vomLaptop, pfad);
  // Null, and yet nothing is lost: the line is written before the mark of the file is compared.
  // That is why the second mark turns up in `Film 2` below.
  expect(await nachtragen(pfad, fassung!, unterschied(film(1), film(1, 2))!)).toBeNull();

  const { data, daneben } = await oeffnen(pfad);
  expect([data, daneben?.path]).toEqual([{ name: 'Vom Laptop' }, hier('a', 'Film 2.velmoproj')]);
  expect(JSON.parse(lesen('a/Film 2.velmoproj'))).toEqual(film(1, 2));
  expect(ablage()).toEqual([]);
  expect((await oeffnen(pfad)).daneben).toBeNull();
});

test('a service that writes into the file, instead of replacing it, displaces nothing for good either', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  const fassung = await geschnitten(pfad, 1);
  // A service that syncs may put the same content there anew.
  writeFileSync(pfad, lesen('a/Film.velmoproj'));
  // The mark depends on the text alone, so a file written anew with the same content is still the
  // same one.
  expect(await nachtragen(pfad, fassung!, unterschied(film(1), film(1, 2))!)).not.toBeNull();
  writeFileSync(pfad, '{"name":"Vom Laptop"}');
  const { data, daneben } = await oeffnen(pfad);
  expect([data, JSON.parse(readFileSync(daneben!.path, 'utf8'))]).toEqual([
    { name: 'Vom Laptop' },
    film(1, 2),
  ]);
});

test('an hour’s work without the network lies beside what a colleague has saved meanwhile, however much it is', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  await speichern(film(), pfad);
  let { fassung }: { fassung: string | null } = await oeffnen(pfad);
  renameSync(hier('a'), hier('netz'));
  const viele = Array.from({ length: 3000 }, (_, i) => i);
  // 3000 marks take about 78,000 bytes, more than the 65,536 allowed beside so small a file. The
  // limit is skipped only because no file lies at the path.
  for (const marken of [viele.slice(0, 9), viele, [...viele, -1]])
    fassung = await nachtragen(pfad, fassung!, { felder: [['markers', { wert: film(...marken).markers }]] });
  expect(fassung).not.toBeNull();

  renameSync(hier('netz'), hier('a'));
  renameSync(anlegen('kollege', '{"name":"Vom Kollegen"}'), pfad);
  const { data, daneben } = await oeffnen(pfad);
  expect(data).toEqual({ name: 'Vom Kollegen' });
  expect(JSON.parse(readFileSync(daneben!.path, 'utf8'))).toEqual(film(...viele, -1));
});

test.each([
  ['renamed', 'a/Endfassung.velmoproj'],
  ['moved to another folder', 'b/Film.velmoproj'],
])('it also lies beside a project that a colleague has changed and %s', async (_was, nach) => {
  const pfad = hier('a', 'Film.velmoproj');
  // The moved project is in another folder, so this common id is all that ties it to the old one.
  // For the renamed one the same folder is enough.
  const clip = { id: 'clip_1' };
  const { fassung } = await speichern({ ...film(), clips: [clip] }, pfad);
  await nachtragen(pfad, fassung, unterschied(film(), film(1))!);
  rmSync(pfad);
  anlegen(nach, JSON.stringify({ name: 'Vom Kollegen', clips: [clip] }));
  anlegen('c/Anderer.velmoproj', '{"name":"Anderer"}');
  // Another folder and no common id: this project must not be offered the changes, nor use them up
  // for the next one.
  expect((await oeffnen(hier('c', 'Anderer.velmoproj'))).daneben).toBeNull();

  const { daneben } = await oeffnen(hier(nach));
  expect(daneben?.anstelle).toBe(pfad);
  expect(JSON.parse(readFileSync(daneben!.path, 'utf8')).markers).toEqual(film(1).markers);
  expect((await oeffnen(hier(nach))).daneben).toBeNull();
});

test('a project that a colleague has renamed opens as it was here, but never in the empty place of a drive', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  await geschnitten(pfad, 1);
  rmSync(pfad);
  await expect(oeffnen(pfad)).rejects.toThrow();
  // With no other project in the folder, this may be the empty place of a drive, so nothing is
  // restored into it.
  expect(readdirSync(hier('a'))).toEqual([]);
  anlegen('a/Endfassung.velmoproj', '{"name":"Vom Kollegen"}');
  expect(await oeffnen(pfad)).toMatchObject({ data: film(1), daneben: { path: pfad } });
  expect((await oeffnen(pfad)).daneben).toBeNull();
});

test('a disk that runs full costs only what didn’t fit, and with room again it goes on', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  const fassung = await geschnitten(pfad, 1);
  platte.voll = true;
  expect(await nachtragen(pfad, fassung!, unterschied(film(1), film(1, 2))!)).toBeNull();
  platte.voll = false;
  // The failed attempt left the state as it was, so `fassung` still holds. Writing goes on at the
  // last good size, and the nine torn characters don't get in the way.
  const weiter = await nachtragen(pfad, fassung!, unterschied(film(1), film(1, 2, 3))!);
  platte.voll = true;
  expect(await nachtragen(pfad, weiter!, unterschied(film(1, 2, 3), film())!)).toBeNull();
  expect((await oeffnen(pfad)).data).toEqual(film(1, 2, 3));
});

test('what is done while the project’s folder has another name is in the file that is found there', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  const fassung = await geschnitten(pfad, 1);
  renameSync(hier('a'), hier('b'));
  // The user hears of it by a whole save that fails, and goes on meanwhile.
  const weiter = await nachtragen(pfad, fassung!, unterschied(film(1), film(1, 2))!);
  await expect(speichern(film(1, 2), pfad)).rejects.toThrow('nicht mehr da');
  // The failed save must not have let go of the open project, or `weiter` would be refused here.
  await nachtragen(pfad, weiter!, unterschied(film(1, 2), film(1, 2, 3))!);
  expect((await oeffnen(hier('b', 'Film.velmoproj'))).data).toEqual(film(1, 2, 3));
});

test('a save that found no room costs nothing, also when another computer’s version and a crash follow', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  const fassung = await geschnitten(pfad, 1);
  platte.voll = true;
  await expect(fortschreiben(pfad, fassung!, { felder: [] })).rejects.toThrow('ENOSPC');
  platte.voll = false;
  renameSync(anlegen('laptop', '{"name":"Vom Laptop"}'), pfad);
  // `verdraengt` looks only for texts with the ending `.grundlage`, so the failed save has to
  // leave the kept text under that name.
  expect(await oeffnen(pfad)).toMatchObject({
    data: { name: 'Vom Laptop' },
    daneben: { path: hier('a', 'Film 2.velmoproj') },
  });
  expect(JSON.parse(lesen('a/Film 2.velmoproj'))).toEqual(film(1));
});

test('another computer’s version that comes while a save is being written is not replaced', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  const { herkunft } = await speichern(film(1), pfad);
  const vomLaptop = anlegen('laptop', '{"name":"Vom Laptop"}');
  // The other version arrives while the new file is being flushed, after the save has begun and
  // before its file takes its place.
  platte.wach = new Promise((fertig) => {
    setTimeout(() => {
      renameSync(vomLaptop, pfad);
      fertig();
    });
  });
  const { path } = await speichern(film(1, 2), pfad, false, herkunft);
  expect([path, lesen('a/Film.velmoproj')]).toEqual([hier('a', 'Film 2.velmoproj'), '{"name":"Vom Laptop"}']);
});

test('a file that was renamed while it is open stays as it is, and the save says that it has made a new one', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  const { herkunft, fassung } = await speichern(film(1), pfad);
  renameSync(pfad, hier('a', 'Urlaub.velmoproj'));
  expect(await fortschreiben(pfad, fassung, { felder: [] })).toBeNull();
  const weitere = [1, 2].map((zeit) => speichern(film(1, zeit + 1), pfad, false, herkunft));
  // Both saves start at once with the same origin. The first misses the file and makes a new one,
  // the second finds that and has nothing to report.
  expect((await Promise.all(weitere)).map(({ vermisst }) => vermisst)).toEqual([true, false]);
  expect(JSON.parse(lesen('a/Urlaub.velmoproj'))).toEqual(film(1));
});

test('nothing is written into the empty place of a drive that has gone, and all is there when it is back', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  await speichern(film(1), pfad);
  const { herkunft } = await oeffnen(pfad);
  renameSync(hier('a'), hier('stick'));
  mkdirSync(hier('a'));
  platte.abgezogen = true;
  await expect(speichern(film(1, 2), pfad, false, herkunft)).rejects.toThrow(
    'Das Laufwerk mit „Film.velmoproj" ist nicht mehr da.',
  );
  expect(readdirSync(hier('a'))).toEqual([]);

  platte.abgezogen = false;
  rmdirSync(hier('a'));
  renameSync(hier('stick'), hier('a'));
  // The origin from before the failure still fits, as the drive came back with its file unchanged.
  await speichern(film(1, 2), pfad, false, herkunft);
  expect(JSON.parse(lesen('a/Film.velmoproj'))).toEqual(film(1, 2));
});

test('while a drive hangs the user reads so, and goes on beside the file or elsewhere', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  const fassung = await geschnitten(pfad, 1);
  let aufwachen = () => {};
  platte.wach = new Promise((fertig) => {
    aufwachen = fertig;
  });
  const satz = /Laufwerk antwortet nicht.* an einem anderen Ort/;
  await expect(fortschreiben(pfad, fassung!, { felder: [] })).rejects.toThrow(satz);
  // Another try holds no further thread.
  await expect(speichern(film(1), pfad)).rejects.toThrow(satz);
  // Works while the drive hangs, because the supplement lies in another folder and is appended to,
  // not created as a new whole file.
  const weiter = await nachtragen(pfad, fassung!, unterschied(film(1), film(1, 2))!);
  expect(weiter).not.toBeNull();
  await speichern(film(1, 2), hier('Anderswo.velmoproj'));
  expect(JSON.parse(lesen('Anderswo.velmoproj'))).toEqual(film(1, 2));

  aufwachen();
  // The save that hung is finished late, with the state it was started with.
  await expect.poll(() => JSON.parse(lesen('a/Film.velmoproj'))).toEqual(film(1));
  // What came while it hung is not lost with a crash at this moment.
  const { daneben } = await vi.waitFor(() => oeffnen(pfad), { timeout: 120_000 });
  // The second mark went on from the text before that late save, so it now lies beside the file as
  // displaced.
  expect(JSON.parse(readFileSync(daneben!.path, 'utf8'))).toEqual(film(1, 2));
});

test('a supplement doesn’t outgrow its file', async () => {
  const pfad = hier('a', 'Film.velmoproj');
  const { fassung } = await speichern({ text: 'x'.repeat(100_000) }, pfad);
  const halb = { felder: [['text', { wert: 'y'.repeat(60_000) }]] as [string, { wert: string }][] };
  const weiter = await nachtragen(pfad, fassung, halb);
  // The file has a little over 100,000 bytes, which is the limit here. One line of some 60,000
  // fits, two make about 120,000.
  expect(await nachtragen(pfad, weiter!, halb)).toBeNull();
});

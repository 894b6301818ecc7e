/*
 * Takes projects through saving, opening, renaming, copying and packing on real files, in a
 * temporary folder that is new for each test. The functions remember by path what they last wrote
 * or opened, so the order of calls within a test decides what becomes a backup and what counts as
 * somebody else's version. Where another computer or program is to have changed something, the
 * tests go past these functions and write, move or link files directly. New folders also keep what
 * is remembered by path from reaching the next test.
 */
import {
  chmod,
  chown,
  lstat,
  mkdir,
  mkdtemp,
  readdir,
  readFile,
  rename,
  rm,
  stat,
  symlink,
  truncate,
  utimes,
  writeFile,
} from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { packen } from './packen.ts';
import { ausSicherung, autoPfad, duplizieren, oeffnen, speichern, umbenennen } from './projektdatei.ts';

let ordner: string;
beforeEach(async () => {
  ordner = await mkdtemp(join(tmpdir(), 'velmo-projekte-'));
});
afterEach(() => rm(ordner, { recursive: true, force: true }));

const hier = (...teile: string[]) => join(ordner, ...teile);
/** The least that counts as a picture, a sound or a film. */
const alsMedium = (text: string) => `ID3${text}`;
const inhalt = async (pfad: string) => JSON.parse(await readFile(pfad, 'utf8'));

test('what a project was when it was opened stays beside it, however often it is saved, and opens as one of its own', async () => {
  const pfad = hier('Film.velmoproj');
  for (const name of ['A', 'B', 'C']) await speichern({ name }, pfad);
  expect(await inhalt(pfad)).toEqual({ name: 'C' });
  // A found no file, B put A into the backup, and C replaced the program's own B, which needs no
  // backup.
  expect(await inhalt(`${pfad}.sicherung`)).toEqual({ name: 'A' });
  expect((await readdir(ordner)).sort()).toEqual(['Film.velmoproj', 'Film.velmoproj.sicherung']);

  // Opening forgets the last written text, so the next save backs up C, and the one after it
  // leaves that backup alone.
  await oeffnen(pfad);
  for (const name of ['leer', 'leer und zwei Clips']) await speichern({ name }, pfad);
  expect(await inhalt(await ausSicherung(`${pfad}.sicherung`, ordner))).toEqual({ name: 'C Sicherung' });
  // Who looks in again and again after a mishap still has the version from before it.
  const gestern = new Date(Date.now() - 20 * 3_600_000);
  // This backup is A, which moved here when C became the newer one. It is made 20 hours old before
  // the rounds below.
  await utimes(`${pfad}.vorige.sicherung`, gestern, gestern);
  for (const name of ['D', 'E', 'F']) {
    await oeffnen(pfad);
    await speichern({ name }, pfad);
  }
  // Each round backs up what the round before has saved, so F leaves E here, while the old backup
  // still holds A.
  expect(await inhalt(`${pfad}.sicherung`)).toEqual({ name: 'E' });
  expect(await inhalt(`${pfad}.vorige.sicherung`)).toEqual({ name: 'A' });
});

test('another project that the user saves over is kept as its backup', async () => {
  const [pfad, anderer] = [hier('Film.velmoproj'), hier('Anderer.velmoproj')];
  for (const name of ['A', 'B', 'C']) await speichern({ name }, anderer);
  await speichern({ name: 'Film' }, pfad);
  await oeffnen(anderer);
  // `true` means that the user has chosen this file. C is no longer known as a text from the
  // running session, so it becomes the backup in place of A; the next save finds its own text and
  // keeps C.
  await speichern({ name: 'Film' }, anderer, true);
  await speichern({ name: 'Film', stand: 2 }, anderer);
  expect(await inhalt(`${anderer}.sicherung`)).toEqual({ name: 'C' });
});

/** A group that the user may give to his files. */
const gruppe =
  process.getuid?.() === 0 ? 4242 : process.getgroups?.().find((eine) => eine !== process.getgid?.());

// Root may give a file to any group, others only to one they belong to; without a second group
// there is nothing to test.
test.runIf(gruppe)(
  'colleagues who share a project by its group still do after saves, a new name and a copy',
  async () => {
    const pfad = hier('Film.velmoproj');
    await speichern({ name: 'Film' }, pfad);
    // -1 leaves the owner as he is.
    await chown(pfad, -1, gruppe!);
    await chmod(pfad, 0o664);
    await speichern({ name: 'Film', stand: 2 }, pfad);
    // The copy has to come first, since renaming removes the file at `pfad`.
    const kopie = await duplizieren(pfad);
    const neu = await umbenennen(pfad, 'Reise');
    for (const { path } of [kopie, neu]) {
      const { gid, mode } = await stat(path);
      // The mask cuts off the bits for the file's type and leaves only the rights.
      expect([gid, mode & 0o777]).toEqual([gruppe, 0o664]);
    }
  },
);

test('a saved file stays what it was: behind its link, with its rights, and protected', async () => {
  const [pfad, verweis] = [hier('Film.velmoproj'), hier('Verweis.velmoproj')];
  await speichern({ name: 'A' }, pfad);
  await symlink('Film.velmoproj', verweis);
  await chmod(pfad, 0o600);
  // Written through the link: replacing the name itself would turn the link into a file and leave
  // the real project at A.
  await speichern({ name: 'B' }, verweis);
  expect((await lstat(verweis)).isSymbolicLink()).toBe(true);
  expect(await inhalt(pfad)).toEqual({ name: 'B' });
  expect((await stat(pfad)).mode & 0o777).toBe(0o600);

  // In a folder that can be written, a rename may replace even a read-only file, so the system
  // alone wouldn't stop this save.
  await chmod(pfad, 0o444);
  await expect(speichern({ name: 'C' }, verweis)).rejects.toThrow('„Film.velmoproj" ist schreibgeschützt');
  expect(await inhalt(pfad)).toEqual({ name: 'B' });
  // The project, its link and one backup; the refused save adds nothing.
  expect(await readdir(ordner)).toHaveLength(3);
});

test('what another computer has written into the open project’s file is never replaced', async () => {
  const ort = async (...wie: Parameters<typeof speichern>) => (await speichern(...wie)).path;
  const [pfad, daneben] = [hier('Film.velmoproj'), hier('Film 2.velmoproj')];
  await ort({ name: 'A' }, pfad);
  // A service that syncs may put the same content there anew.
  await writeFile(pfad, await readFile(pfad));
  // The content decides, not the time of writing: the same bytes don't count as another version.
  expect(await ort({ name: 'B' }, pfad)).toBe(pfad);

  const fremd = '{"name":"Vom Laptop"}';
  await writeFile(pfad, fremd);
  // The first free number is 2, so C goes to “Film 2”, and D stays there because that file holds
  // the program's own text.
  expect(await ort({ name: 'C' }, pfad)).toBe(daneben);
  expect(await ort({ name: 'D' }, daneben)).toBe(daneben);
  expect([await readFile(pfad, 'utf8'), await inhalt(daneben)]).toEqual([fremd, { name: 'D' }]);

  // Who has just chosen the file means it; who opens it goes on from there.
  expect(await ort({ name: 'E' }, pfad, true)).toBe(pfad);
  await writeFile(pfad, fremd);
  await oeffnen(pfad);
  expect(await ort({ name: 'F' }, pfad)).toBe(pfad);
});

test('a save into a folder that was renamed says how to go on, and works once it is back', async () => {
  const pfad = hier('Urlaub', 'Film.velmoproj');
  await mkdir(hier('Urlaub'));
  await speichern({ name: 'A' }, pfad);
  await rename(hier('Urlaub'), hier('Reise'));
  // The save must not create the folder anew, or the project would go on in two places. The
  // missing folder is named in the message instead.
  await expect(speichern({ name: 'B' }, pfad)).rejects.toThrow(/Ordner „Urlaub" .* an einem anderen Ort/);
  await rename(hier('Reise'), hier('Urlaub'));
  await speichern({ name: 'C' }, pfad);
  expect(await inhalt(pfad)).toEqual({ name: 'C' });
});

test('saves of one file under two spellings don’t mix', async () => {
  await mkdir(hier('a'));
  await symlink('a', hier('b'));
  // Even numbers go through the link `b`, odd ones through `a`, and both reach one file. The texts
  // have from 0 to 380,000 characters, so writes that overlap would leave a mix or broken JSON.
  const orte = Array.from({ length: 20 }, (_, i) => hier(i % 2 ? 'a' : 'b', 'Film.velmoproj'));
  await Promise.all(orte.map((ort, i) => speichern({ stand: 'x'.repeat(i * 20_000) }, ort)));
  expect((await inhalt(hier('a', 'Film.velmoproj'))).stand).toMatch(/^x*$/);
  // Catches leftovers of writing as well as a “Film 2.velmoproj”, which would mean that one save
  // took another for a foreign version.
  expect((await readdir(hier('a'))).filter((name) => !name.startsWith('Film.velmoproj'))).toEqual([]);
});

test('a name of any length makes a file', async () => {
  // 400 characters, or 500 bytes in UTF-8, where many file systems end at 255. The shortened name
  // must also leave room for the ending and for “.sicherung”.
  const pfad = await autoPfad(ordner, 'Über'.repeat(100));
  for (const name of ['A', 'B']) await speichern({ name }, pfad);
  expect(await inhalt(`${pfad}.sicherung`)).toEqual({ name: 'A' });
  // The pattern also fails if the cut goes through the middle of a character.
  expect((await umbenennen(pfad, 'Ü'.repeat(300))).name).toMatch(/^Ü+$/);
});

test('saves and a rename sent at once run in their order: the new name holds the last save', async () => {
  const pfad = hier('Alt.velmoproj');
  // All three calls join the queue of the same path in this order, so the rename reads the file
  // only after B has been written.
  const [, , neu] = await Promise.all([
    speichern({ name: 'Alt', stand: 'A' }, pfad),
    speichern({ name: 'Alt', stand: 'B' }, pfad),
    umbenennen(pfad, 'Neu: der Film?'),
  ]);
  // The colon and the question mark are dropped from the name in the file as well as from the
  // file's own name.
  expect(neu).toEqual({ path: hier('Neu der Film.velmoproj'), name: 'Neu der Film' });
  expect(await inhalt(neu.path)).toEqual({ name: 'Neu der Film', stand: 'B' });
  expect(await readdir(ordner)).not.toContain('Alt.velmoproj');
});

test('renaming and duplicating never overwrite another project', async () => {
  await speichern({ name: 'Film' }, hier('Film.velmoproj'));
  await speichern({ name: 'Anderer' }, hier('Anderer.velmoproj'));
  // “Film” is taken, so the number 2 is added to the file; the copies below count in the same way.
  expect((await umbenennen(hier('Anderer.velmoproj'), 'Film')).path).toBe(hier('Film 2.velmoproj'));
  expect((await duplizieren(hier('Film.velmoproj'))).path).toBe(hier('Film Kopie.velmoproj'));
  expect((await duplizieren(hier('Film.velmoproj'))).path).toBe(hier('Film Kopie 2.velmoproj'));
  expect(await inhalt(hier('Film.velmoproj'))).toEqual({ name: 'Film' });
  // Dots are allowed, but a name without a letter or digit falls back to “Projekt”.
  expect((await umbenennen(hier('Film.velmoproj'), '...')).name).toBe('Projekt');
});

test('an automatic path is free and has a clean name', async () => {
  await writeFile(hier('Mein Film.velmoproj'), '{}');
  // The name is cleaned before the search for a free one, so it meets the existing “Mein Film” and
  // gets the 2.
  expect(await autoPfad(ordner, 'Mein: Film?')).toBe(hier('Mein Film 2.velmoproj'));
  // The folders don't exist yet and are created on the way; an empty name becomes “Projekt”.
  expect(await autoPfad(hier('neu', 'tief'), '')).toBe(hier('neu', 'tief', 'Projekt.velmoproj'));
});

test('media are found again when their folder moved with the project', async () => {
  const alt = hier('alt');
  await mkdir(join(alt, 'Material'), { recursive: true });
  await mkdir(join(alt, 'Medien'));
  for (const name of ['Material/Clip 3.mov', 'Medien/Ton.wav', 'Bild.png'])
    await writeFile(join(alt, name), alsMedium(name));
  // Values that belong to the file at its old place, to show which of them survive a new path.
  const medium = (path: string) => ({ path, proxy: '/weg.mp4', thumb: '/weg.jpg', cacheV: 5 });
  const assets = {
    clip: medium(join(alt, 'Material/Clip 3.mov')),
    ton: medium('D:\\Aufnahmen\\Ton.wav'),
    bild: { ...medium('/anderswo/Bild.png'), thumb: 'data:image/jpeg;base64,' },
    fort: medium('/anderswo/fort.mp4'),
  };
  await speichern({ assets }, join(alt, 'Film.velmoproj'));
  await rename(alt, hier('neu'));

  const { data, neuVerknuepft } = await oeffnen(hier('neu', 'Film.velmoproj'));
  // The clip is found in its subfolder, the sound in “Medien” by the last part of a Windows path,
  // the picture beside the project. The fourth file is nowhere.
  expect(neuVerknuepft).toBe(3);
  // A new path makes the proxy and thumbnail files worthless, so they are reset. A picture held in
  // the project as a data URL stays, and a medium that isn't found keeps everything.
  expect((data as { assets: object }).assets).toMatchObject({
    clip: { path: hier('neu/Material/Clip 3.mov'), proxy: null, thumb: null, cacheV: 0 },
    ton: { path: hier('neu/Medien/Ton.wav') },
    bild: { path: hier('neu/Bild.png'), thumb: 'data:image/jpeg;base64,', cacheV: 5 },
    fort: { path: '/anderswo/fort.mp4', proxy: '/weg.mp4' },
  });
});

test('a project keeps the media that came with it when its old stick has others of the same names', async () => {
  for (const [name, text] of [
    ['stick/C0001.mp4', 'Hochzeit'],
    ['stick/C0002.mp4', 'Feier'],
  ] as const) {
    await mkdir(hier('stick'), { recursive: true });
    await writeFile(hier(name), alsMedium(text));
  }
  const assets = Object.fromEntries(
    ['C0001', 'C0002'].map((id) => [id, { path: hier('stick', `${id}.mp4`), sizeBytes: 0 }]),
  );
  // Notes 11 bytes for the first film and 8 for the second, each with the three characters from
  // `alsMedium`.
  for (const medium of Object.values(assets)) medium.sizeBytes = (await stat(medium.path)).size;
  const { projektDatei } = await packen({ name: 'Film', assets }, ordner);
  const gepackt = await inhalt(projektDatei);
  // As if it had been packed onto the stick and copied from there.
  for (const [id, medium] of Object.entries(assets)) gepackt.assets[id].path = medium.path;
  await writeFile(projektDatei, JSON.stringify(gepackt));
  // The stick's first film now has 21 bytes instead of 11, so the packed one is taken. The second
  // still fits and keeps its path on the stick, hence one new link.
  await writeFile(hier('stick/C0001.mp4'), alsMedium('Ein Fest im Garten'));

  const { data, neuVerknuepft } = await oeffnen(projektDatei);
  expect(neuVerknuepft).toBe(1);
  expect(data.assets).toMatchObject({
    C0001: { path: hier('Film/Medien/C0001.mp4') },
    C0002: { path: hier('stick/C0002.mp4') },
  });
});

test('a stranger’s project leads to nothing but media', async () => {
  await mkdir(hier('Projekt'));
  await writeFile(hier('id_rsa'), 'geheim');
  // Two ways to the same text file: a relative path that leaves the project's folder, and a link
  // beside the project under the name of a song.
  const assets = {
    schluessel: { path: '/fort/Urlaub.mp4', relPfad: '../id_rsa' },
    verweis: { path: '/fort/Lied.mp3' },
  };
  await symlink('../id_rsa', hier('Projekt', 'Lied.mp3'));
  await writeFile(hier('Projekt', 'Film.velmoproj'), JSON.stringify({ assets }));
  const { data, neuVerknuepft } = await oeffnen(hier('Projekt', 'Film.velmoproj'));
  // Both entries stay exactly as they were, as if nothing had been found.
  expect({ data, neuVerknuepft }).toEqual({ data: { assets }, neuVerknuepft: 0 });
});

test('a save while a file is missing keeps the way that led to it', async () => {
  const medium = { path: '/stick/clip.mp4', relPfad: 'Material/clip.mp4' };
  // Nothing lies at `path`, so the relative path can't be worked out anew; clearing it would lose
  // the last hint to the file.
  await speichern({ assets: { medium } }, hier('Film.velmoproj'));
  expect((await inhalt(hier('Film.velmoproj'))).assets.medium.relPfad).toBe('Material/clip.mp4');
});

test('a damaged file is named and its backup is pointed out', async () => {
  await writeFile(hier('Film.velmoproj'), '{"name": "Fi');
  await writeFile(hier('Film.velmoproj.sicherung'), '{}');
  // The text breaks off inside a string. Opening only names the backup and doesn't load it in
  // place of the project.
  await expect(oeffnen(hier('Film.velmoproj'))).rejects.toThrow(/beschädigt.*Film\.velmoproj\.sicherung/);
});

test('a packed project finds everything at another place', async () => {
  for (const [pfad, text] of [
    ['a/clip.mp4', 'eins'],
    ['b/Clip.MP4', 'zwei'],
  ] as const) {
    // Joining “..” to the file's path gives its folder: “a/clip.mp4/..” becomes “a”.
    await mkdir(hier(pfad, '..'), { recursive: true });
    await writeFile(hier(pfad), alsMedium(text));
  }
  // `eins` and `nochmal` share one source, `zwei` differs from it by letter case only, `fort`
  // doesn't exist, and `privat` has the name of a film but leads to plain text.
  const projekt = {
    name: 'Film',
    assets: {
      eins: { name: 'clip', path: hier('a/clip.mp4') },
      nochmal: { name: 'clip', path: hier('a/clip.mp4') },
      zwei: { name: 'Clip', path: hier('b/Clip.MP4') },
      fort: { name: 'fort', path: hier('fort.mp4') },
      privat: { name: 'Urlaub.mp4', path: hier('id_rsa') },
    },
  };
  await writeFile(hier('id_rsa'), 'geheim');
  const stand: number[] = [];
  const packung = await packen(projekt, ordner, { melden: ({ nr }) => stand.push(nr) });
  // Two sources of 7 bytes each make 14, as the shared one is copied and counted once. The missing
  // file and the text file make up the 2 in `fehlt`.
  expect(packung).toMatchObject({ ordner: hier('Film'), dateien: 2, fehlt: 2, bytes: 14 });
  // Progress is told before a file is looked at, so it also counts the entries that are then left
  // out.
  expect(stand).toEqual([1, 2, 3, 4, 5]);
  expect(await readdir(join(packung.ordner, 'Medien'))).toEqual(['Clip (2).MP4', 'clip.mp4']);
  expect((await packen(projekt, ordner)).ordner).toBe(hier('Film 2'));
  // Packing changes a clone; the open project must go on using its own files.
  expect(projekt.assets.eins.path).toBe(hier('a/clip.mp4'));

  // With the sources gone and the pack moved, no absolute path in the packed project leads to a
  // file any more.
  for (const alt of ['a', 'b']) await rm(hier(alt), { recursive: true });
  await rename(packung.ordner, hier('Umgezogen'));
  const { data, neuVerknuepft } = await oeffnen(hier('Umgezogen', 'Film.velmoproj'));
  // Counts entries, not files: two of the three share one file.
  expect(neuVerknuepft).toBe(3);
  const { assets } = data as { assets: Record<string, { path: string }> };
  expect(await readFile(assets.nochmal!.path, 'utf8')).toBe(alsMedium('eins'));
  expect(await readFile(assets.zwei!.path, 'utf8')).toBe(alsMedium('zwei'));
});

test('a pack that can’t be finished leaves nothing, and two spellings of one name stay two files', async () => {
  // The same word with é as one character and as e with a combining accent.
  const namen = ['Café.mp4', 'Cafe\u0301.mp4'];
  const assets: Record<string, object> = {};
  for (const [i, name] of namen.entries()) {
    // A folder for each, because some file systems would take the two names for one file.
    await mkdir(hier(`${i}`));
    await writeFile(hier(`${i}`, name), alsMedium(name));
    assets[i] = { name, path: hier(`${i}`, name) };
  }
  const projekt = { name: 'Müller & Co.', assets };
  const packung = await packen(projekt, ordner);
  // “&” becomes “_” and the dot at the end goes, while the umlaut may stay.
  expect(packung).toMatchObject({ ordner: hier('Müller _ Co'), dateien: 2 });
  const gepackte = await readdir(join(packung.ordner, 'Medien'));
  // Brought to one spelling, the names still differ, so neither file replaces the other on a
  // system that ignores the difference.
  expect(new Set(gepackte.map((name) => name.normalize('NFC'))).size).toBe(2);

  const abbruch = new AbortController();
  // In the middle of a large file; nobody waits for its end.
  await truncate(hier('0', namen[0]!), 4e9);
  // Called just before a medium is handled, so the abort comes 200 ms later, while the 4 GB file
  // is being copied.
  const melden = () => setTimeout(() => abbruch.abort(), 200);
  const beginn = performance.now();
  await expect(packen(projekt, ordner, { signal: abbruch.signal, melden })).rejects.toThrow();
  expect(performance.now() - beginn).toBeLessThan(2000);
  // The first pack holds the plain name, so this one had claimed the 2; its folder is removed when
  // the copy fails.
  expect(await readdir(ordner)).not.toContain('Müller _ Co 2');
});

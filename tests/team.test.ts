/*
 * Plays random sequences of deeds by two people on one shared project and checks that no marker
 * reported as saved is lost. Each `kollege` runs a windowless program with folders of its own and
 * a link to the shared folder. Markers wait in `offene` until `fertig` sees the project clean,
 * then move to `versprochen`, which both people share. At the end both reconnect and open every
 * project, and the files on disk must hold all promised markers.
 */
import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  symlinkSync,
  unlinkSync,
} from 'node:fs';
import { join } from 'node:path';
import fc from 'fast-check';
import { afterEach, expect, test, vi } from 'vitest';
import { ohneFenster } from './ohnefenster.ts';
import { probeordner } from './probeordner.ts';

const { hier } = probeordner();
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const PROJEKT = /\.velmoproj$/;

/** Somebody at his own computer, who reaches the shared folder by the network while that is there. */
async function kollege(name: string, ort: (...teile: string[]) => string, versprochen: Set<number>) {
  mkdirSync(ort(name));
  const netz = ort(name, 'netz');
  // The network is only a link: removing it makes the shared folder unreachable for this person,
  // while the files and the other's access stay.
  symlinkSync(ort('geteilt'), netz);
  const starten = async () => {
    const v = await ohneFenster({ nachtraege: ort(name, 'nachtraege'), projekte: ort(name, 'eigene') });
    v.fragenAbonnieren((frage) => {
      if (!frage) return;
      // Nobody is asked to give up work.
      expect(frage.text).toContain('aufgehoben');
      queueMicrotask(() => v.frageBeantworten(true));
    });
    return v;
  };
  let ticken = () => {};
  const vonSelbstSpeichern = () => {
    // Catches the callback of the next `setInterval` instead of starting a clock, so automatic
    // saving happens only when `takt` calls it. Nothing else may set an interval in between.
    vi.spyOn(globalThis, 'setInterval').mockImplementationOnce((takt) => {
      ticken = takt as () => void;
      return 0 as never;
    });
    return v.automatischSpeichern(4);
  };
  let v = await starten();
  let halten = vonSelbstSpeichern();
  /** Marks that he was not yet told to be saved. */
  let offene: number[] = [];
  let kopien = 0;

  const fertig = async () => {
    await v.nachDemSpeichern(async () => {});
    // Still dirty means that nothing was promised: the markers stay in `offene` for a later call.
    if (v.stand().dirty) return;
    for (const marke of offene) versprochen.add(marke);
    offene = [];
  };
  const projekte = () => (existsSync(netz) ? readdirSync(netz) : []).filter((datei) => PROJEKT.test(datei));

  const taten = {
    marke: (n: number) => {
      v.stand().addMarker(n);
      offene.push(n);
    },
    async takt() {
      ticken();
      await fertig();
    },
    async blick() {
      v.blickNotieren(false);
      v.blickNotieren(true);
      await fertig();
    },
    netz() {
      if (existsSync(netz)) unlinkSync(netz);
      else symlinkSync(ort('geteilt'), netz);
    },
    async oeffnen(n: number) {
      await fertig();
      const alle = projekte();
      // With three files, 7 gives index 1. Without files, or without the network, the remainder is
      // NaN and `datei` undefined, so the deed does nothing.
      const datei = alle[n % alle.length];
      if (!datei) return;
      expect(await v.oeffnen(join(netz, datei))).toBeUndefined();
      // What he had not saved yet was saved first, or is still open in the window.
      await fertig();
    },
    async umbenennen(n: number) {
      const pfad = v.stand().project.filePath;
      if (!pfad || !existsSync(pfad)) return;
      // The file is renamed first, and only then does the open project learn its new path. Just
      // three names exist, so clashes do occur.
      await v.nachDemSpeichern(async () =>
        v.stand().projektVerlegt(pfad, await v.umbenennen(pfad, `Neu ${n % 3}`)),
      );
    },
    /** Somebody moves a file in the file manager, or a service that syncs finds two versions and keeps both. */
    verschieben(n: number) {
      const alle = projekte();
      const datei = alle[n % alle.length];
      if (!datei) return;
      const neu = ort('geteilt', `${name} ${++kopien}.velmoproj`);
      if (n % 2) renameSync(join(netz, datei), neu);
      else copyFileSync(join(netz, datei), neu);
    },
    async absturz(n: number) {
      await v.nachDemSpeichern(async () => {});
      // Markers that were never reported as saved may be lost in a crash, so they are forgotten
      // here. The new program gets the same folders as the old one.
      offene = [];
      v.abschiessen();
      v = await starten();
      halten = vonSelbstSpeichern();
      await taten.oeffnen(n);
    },
  };
  return {
    taten,
    // A function, since a crash puts another program into `v`.
    v: () => v,
    async feierabend() {
      if (!existsSync(netz)) taten.netz();
      await taten.blick();
    },
    /** Opens all projects that there are, until no more come to light. */
    async alleOeffnen() {
      const alle = () =>
        [netz, ort(name, 'eigene')]
          .filter(existsSync)
          .flatMap((ordner) => readdirSync(ordner).map((datei) => join(ordner, datei)))
          .filter((pfad) => PROJEKT.test(pfad));
      // Opening can bring up further files, so a round follows until the count stays the same: 2
      // files that become 3 need another round. Starting at -1 ensures the first one.
      for (let bisher = -1; bisher !== alle().length; ) {
        bisher = alle().length;
        for (const pfad of alle()) expect(await v.oeffnen(pfad)).toBeUndefined();
        await v.allesSichern();
      }
      halten();
      await fertig();
    },
  };
}

type Tat = keyof Awaited<ReturnType<typeof kollege>>['taten'];
/**
 * Repeated names are drawn more often: `marke` has 3 chances in 13, `absturz` 1.
 */
const NAMEN: Tat[] = [
  ...(['marke', 'marke', 'marke', 'takt', 'takt', 'blick', 'netz', 'netz'] as const),
  ...(['oeffnen', 'oeffnen', 'umbenennen', 'verschieben', 'absturz'] as const),
];

test('whatever two people do with one project while the network comes and goes, all work is in some file', async () => {
  let nr = 0;
  const folge = fc.array(fc.tuple(fc.boolean(), fc.constantFrom(...NAMEN), fc.nat(99)), {
    minLength: 15,
    maxLength: 50,
    size: 'max',
  });
  await fc.assert(
    fc.asyncProperty(folge, async (schritte) => {
      const lauf = `${++nr}`;
      const ort = (...teile: string[]) => hier(lauf, ...teile);
      mkdirSync(ort('geteilt'), { recursive: true });
      const versprochen = new Set<number>();
      const anna = await kollege('anna', ort, versprochen);
      anna.v().dialog.ziel = ort('anna', 'netz', 'Film.velmoproj');
      await anna.v().projektSpeichern();
      const ben = await kollege('ben', ort, versprochen);
      await ben.taten.oeffnen(0);
      // A marker takes the number of its step as its time, so no two in a run are alike and each
      // can be found again in the files.
      for (const [i, [wer, tat, n]] of schritte.entries())
        await (wer ? anna : ben).taten[tat](tat === 'marke' ? i + 1 : n);
      for (const einer of [anna, ben]) await einer.feierabend();
      for (const einer of [anna, ben]) await einer.alleOeffnen();
      // Paths through `netz` are left out, since they lead to the same files as `geteilt`.
      const gefunden = readdirSync(ort(), { recursive: true, encoding: 'utf8' })
        .filter((datei) => PROJEKT.test(datei) && !datei.includes('netz'))
        .flatMap((datei) => JSON.parse(readFileSync(ort(datei), 'utf8')).markers as { time: number }[])
        .map(({ time }) => time);
      // Extra and doubled markers are allowed; only a missing promised one fails.
      expect(gefunden).toEqual(expect.arrayContaining([...versprochen]));
    }),
    { numRuns: 25, endOnFailure: true },
  );
}, 600_000);

/*
 * Checks that ads read from a project file come back whole, and that damage costs no more than it
 * must. The tests turn a fresh board from tafel into plain JSON, break a spot where needed, and
 * read it through gelesen, which gives the ads together with the number of reported losses. The
 * last test breaks random spots and reads the outcome a second time, so that one pass is shown to
 * be enough.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { adsErgebnis, adsPlan } from '../../../tests/adsplan.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import { projektLaden } from './laden.ts';
import { regieAds } from './regieform.ts';

/**
 * The round trip gives a deep copy without undefined fields, as a file would hold it, so a test
 * can damage it freely.
 */
const json = (wert: unknown) => JSON.parse(JSON.stringify(wert));
const tafel = () => ({
  zeit: 5,
  auftrag: 'Stifte',
  wunsch: {
    ...{ skript: 'CTA: Bestell ihn', zielDauer: 12, toleranz: 3, anzahl: 6 },
    ...{ variantenArt: 'hook-test', hauptteilArt: 'festes-skript' },
  },
  plaene: [{ ...adsPlan('ad-1'), seqId: 'seq_1' }, adsPlan('ad-2')],
  ergebnis: adsErgebnis(adsPlan('ad-1'), adsPlan('ad-2')),
});

/** Reads what a file brings, and counts what had to go. */
function gelesen(wert: unknown) {
  let verloren = 0;
  const ads = regieAds(wert, () => {
    verloren++;
  });
  return { ads, verloren };
}

test('ads come back from a project file as they were saved', () => {
  const ergebnis = projektLaden(json({ ...neuesProjekt(), regieAds: tafel() }), null);
  expect(ergebnis).toMatchObject({ ok: true, schaden: null, projekt: { regieAds: tafel() } });
  expect(gelesen(json(tafel()))).toEqual({ ads: tafel(), verloren: 0 });
});

test('an ad that can’t be cut goes, the others stay', () => {
  const datei = json(tafel());
  // The sections have no fallback in the reader, so this text makes the cut plan unreadable and
  // costs the whole ad.
  datei.plaene[0].schnittplan.abschnitte = 'keine';
  const { ads, verloren } = gelesen(datei);
  expect([ads?.plaene.map(({ plan }) => plan.id), verloren]).toEqual([['ad-2'], 1]);
});

test('scenes of older files find the line over which they lie', () => {
  const datei = json(tafel());
  for (const { schnittplan } of datei.plaene)
    for (const gruppe of schnittplan.szenen) delete gruppe.eintragId;
  // Without scenes in the sample the loop above would delete nothing, and the test would prove
  // nothing.
  expect(tafel().plaene[0]!.schnittplan.szenen).not.toEqual([]);
  expect(gelesen(datei)).toEqual({ ads: tafel(), verloren: 0 });
});

test('of two ads with one id the first stays', () => {
  const datei = json(tafel());
  datei.plaene[1].plan.id = 'ad-1';
  const { ads, verloren } = gelesen(datei);
  expect([ads?.plaene.map(({ plan }) => plan.id), verloren]).toEqual([['ad-1'], 1]);
});

test('a damaged score leaves the others with their terms', () => {
  const datei = json(tafel());
  datei.plaene[0].eingabe.brolls[0].punkte = ['x', 0.6];
  // The null pushes the real score to the second place. It has to be filled and not dropped, or
  // that score would slide back to the first.
  datei.plaene[0].eingabe.satzBilder.punkte.a_stift.unshift(null);
  const { eingabe } = gelesen(datei).ads!.plaene[0]!;
  expect(eingabe.brolls[0]!.punkte).toEqual([0, 0.6]);
  expect(eingabe.satzBilder!.punkte.a_stift).toEqual([
    { tor: 0, rang: 0 },
    { tor: 0.8, rang: 0.6 },
  ]);
});

test('whatever a stranger wrote, what was read holds nothing more to mend', () => {
  const muell = fc.constantFrom(null, 'x', -5, 1e300, true, [], {}, [null], { von: 'x' });
  fc.assert(
    fc.property(fc.infiniteStream(fc.nat()), muell, (weg, schaden) => {
      // The wrapper lets the walk replace the whole board too, not only something inside it.
      const datei = { regieAds: json(tafel()) };
      let stelle: { in: Record<string, unknown>; feld: string } = { in: datei, feld: 'regieAds' };
      // Each number picks a field by its remainder: of three fields, 7 takes the one at index 1. A
      // multiple of 9, a plain value or an empty container ends the walk.
      for (const n of weg) {
        const ziel = stelle.in[stelle.feld] as Record<string, unknown>;
        const felder = Object.keys(ziel ?? {});
        if (typeof ziel !== 'object' || !felder.length || n % 9 === 0) break;
        stelle = { in: ziel, feld: felder[n % felder.length]! };
      }
      stelle.in[stelle.feld] = schaden;
      const { ads } = gelesen(datei.regieAds);
      if (ads) expect(gelesen(json(ads))).toEqual({ ads, verloren: 0 });
    }),
    { numRuns: 300 },
  );
});

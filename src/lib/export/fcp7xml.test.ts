/*
 * Checks the XML written for small timelines made of a video with sound, a still and a song. Each
 * case builds clips, has them written through `projektAlsXml` and picks the text of single
 * elements out with a regular expression. The expectations rest on the order in the document:
 * picture tracks first, then the sound of videos, then the sound tracks.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuerClip } from '../clip/bauen.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip } from '../projekt/typen.ts';
import { pfadUrl, projektAlsXml } from './fcp7xml.ts';

const assets = {
  film: medium('film', 'video', { name: 'A & B <1>', path: 'C:\\Users\\x y\\a.mp4' }),
  foto: medium('foto', 'image'),
  lied: medium('lied', 'audio'),
};
/**
 * Four seconds of source from 0, unless `mehr` says otherwise: it is spread last and wins.
 */
const clip = (assetId: string, trackId: string, start: number, mehr: Partial<Clip> = {}): Clip =>
  neuerClip({
    ...{ type: 'media', assetId, trackId, label: '', color: '', start, in: 0, out: 4 },
    ...mehr,
  });
const schreiben = (...clips: Clip[]) => projektAlsXml({ ...neuesProjekt('Film'), assets, clips });

/** What stands in all elements of a name, in their order. */
const alle = (xml: string, name: string) =>
  Array.from(xml.matchAll(new RegExp(`<${name}(?: [^>]*)?>(.*?)</${name}>`, 'g')), ([, text]) => text);

test('a video with sound is two linked items; muted, or as a still, only one', () => {
  const { xml } = schreiben(
    clip('film', 'v1', 0, { speed: 2, opacity: 0.5, volume: 0.5 }),
    clip('foto', 'v1', 5),
  );
  const items = alle(xml, 'clipitem');
  expect(items).toHaveLength(3);
  expect(alle(items[0]!, 'linkclipref')).toEqual(['clipitem-1', 'clipitem-2']);
  expect(alle(items[0]!, 'value')).toEqual(['200.0000', 'FALSE', 'FALSE', '50']);
  // The still lasts 4 s at 30 frames a second, so it runs from 0 to 120.
  expect(alle(items[1]!, 'in').concat(alle(items[1]!, 'out'))).toEqual(['0', '120']);
  // The third item is the sound of the video: it stands behind both pictures, although its id is
  // clipitem-2.
  expect(alle(items[2]!, 'value').at(-1)).toBe('0.5000');
  expect(xml).toContain('A &amp; B &lt;1&gt;');
  expect(alle(schreiben(clip('film', 'v1', 0, { muted: true })).xml, 'clipitem')).toHaveLength(1);
});

test('a file is described once; what other programs lack is counted', () => {
  const titel = { type: 'text', assetId: null } as const;
  const ergebnis = schreiben(
    ...[0, 4, 8].map((start) => clip('lied', 'a1', start)),
    clip('', 'v1', 0, titel),
    clip('weg', 'v1', 4),
    clip('lied', 'v1', 8),
  );
  // The title and the clip whose asset is unknown make two.
  expect(ergebnis.ausgelassen).toBe(2);
  expect(alle(ergebnis.xml, 'pathurl')).toEqual(['file://localhost/medien/lied']);
  // Three clips use the song: the first carries the full description, the others only refer to it.
  expect(ergebnis.xml.match(/<file id="file-lied"\/>/g)).toHaveLength(2);
  expect(pfadUrl(assets.film.path)).toBe('file://localhost/C%3a/Users/x%20y/a.mp4');
});

test('a muted track is off there, and so is the sound of its videos', () => {
  const projekt = { ...neuesProjekt('Film'), assets, clips: [clip('film', 'v1', 0), clip('lied', 'a1', 0)] };
  /** Of the pictures, of their sound and of the song. */
  const spurenAn = (stumm: string) => {
    const tracks = projekt.tracks.map((spur) => ({ ...spur, muted: spur.id === stumm }));
    const { xml } = projektAlsXml({ ...projekt, tracks });
    // Only the switch of a track directly follows a closing clipitem, so those of items and of
    // empty tracks don't match.
    return Array.from(xml.matchAll(/<\/clipitem><enabled>(\w+)/g), ([, an]) => an);
  };
  expect(spurenAn('v1')).toEqual(['TRUE', 'FALSE', 'TRUE']);
  expect(spurenAn('a1')).toEqual(['TRUE', 'TRUE', 'FALSE']);
});

test('a name may hold what XML may not', () => {
  const name = 'Zeile 1\u000bZeile 2 \ud83d';
  const { xml } = projektAlsXml({ ...neuesProjekt(name), assets, clips: [] });
  // The vertical tab and the lone surrogate each become one space, hence two at the end.
  expect(alle(xml, 'name')).toEqual(['Zeile 1 Zeile 2  ']);
});

test('clips that are off, and muted ones of a sound track, are off there too', () => {
  const an = (...clips: Clip[]) =>
    alle(schreiben(...clips).xml, 'clipitem').map((item) => alle(item!, 'enabled')[0]);
  expect(an(clip('film', 'v1', 0, { disabled: true }), clip('lied', 'a1', 0))).toEqual([
    'FALSE',
    'FALSE',
    'TRUE',
  ]);
  // The muted video has no sound item, so two remain: its picture, on, and the song, off.
  expect(an(clip('film', 'v1', 0, { muted: true }), clip('lied', 'a1', 0, { muted: true }))).toEqual([
    'TRUE',
    'FALSE',
  ]);
});

import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuerClip } from '../clip/bauen.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import { aeBegleit, aeName, ersetztLabel } from './begleit.ts';
import { mitAeErgebnis } from './ergebnis.ts';
import { aePruefung } from './pruefung.ts';

const projekt = { ...neuesProjekt(), assets: { m: medium('m', 'video', { name: 'Küste #1.MOV' }) } };
Object.assign(projekt.settings, { width: 1920, height: 1080, fps: 30 });
const clip = (label: string, id = 'clip_k3x9qz') => ({
  ...neuerClip({ type: 'media', assetId: 'm', trackId: 'v1', color: '', label, start: 1.5, out: 2 }),
  id,
});

test.each([
  ['Intro.mp4', 'Intro_k3x9qz'],
  ['', 'Küste 1_k3x9qz'],
  ['../..', 'Clip_k3x9qz'],
  [ersetztLabel(ersetztLabel('Intro.mp4')), 'Intro_k3x9qz'],
])('a clip “%s” always has the same folder', (label, name) => {
  expect(aeName(projekt, clip(label))).toBe(name);
});

test('an id from a stranger’s file leads nowhere', () => {
  expect(aeName(projekt, clip('a', 'x/../../b'))).toBe('a_xb');
});

test('the user hears what about a result differs', () => {
  const begleit = aeBegleit(projekt, clip('a'), true);
  expect(begleit).toMatchObject({ start: 1.5, startFrame: 45, dauer: 2 });
  const gut = { width: 1920, height: 1080, fps: 30, duration: 2 + 1 / 30, hasAlpha: true };
  const anfaenge = (mehr: object, wie = begleit) =>
    aePruefung(wie, { ...gut, ...mehr }).hinweise.map((satz) => satz.split(/[ :]/)[0]);
  expect(anfaenge({})).toEqual([]);
  expect(aePruefung(begleit, {})).toEqual({ gut: true, hinweise: [] });
  expect(anfaenge({ width: 1280, fps: 29.97, duration: 2 + 2 / 30, hasAlpha: false })).toEqual([
    'Größe',
    'Bildrate',
    'Länge',
    'Die',
  ]);
  expect(anfaenge({ hasAlpha: false }, { ...begleit, mitAlpha: false })).toEqual([]);
});

test('a result fits the sound of a clip that was trimmed meanwhile, and takes the place of an earlier one', () => {
  const see = { ...clip('See'), start: 1, in: 1, out: 4 };
  const ergebnis = (id: string) => medium(id, 'video', { path: `/ae/See/${id}.mov`, duration: 4 });
  const assets = { ...projekt.assets, eins: ergebnis('eins'), zwei: ergebnis('zwei') };
  const ersetzt = { clipId: see.id, spurId: 'v1', start: 1, dauer: 4, anfang: 0 };
  const erstes = mitAeErgebnis({ ...projekt, assets, clips: [see] }, ersetzt, 'eins');
  const zweites = mitAeErgebnis(erstes.projekt, ersetzt, 'zwei');
  const gezeigte = zweites.projekt.clips.filter(({ disabled, muted }) => !disabled && muted);
  expect(gezeigte).toMatchObject([{ assetId: 'zwei', start: 1, in: 1, out: 4 }]);
});

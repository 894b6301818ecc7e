import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { zipSchreiben } from '../../tests/zip.ts';
import { entpacke } from './entpacken.ts';

let ordner: string;
const hier = (...teile: string[]) => join(ordner, ...teile);
beforeEach(() => {
  ordner = mkdtempSync(join(tmpdir(), 'velmo-entpacken-'));
  onTestFinished(() => rmSync(ordner, { recursive: true }));
  mkdirSync(hier('privat'));
  writeFileSync(hier('privat', 'Brief.txt'), 'meiner');
});

const unberuehrt = () => {
  expect(readdirSync(ordner).sort()).toEqual(['a.zip', 'neu', 'privat']);
  expect(readdirSync(hier('privat'))).toEqual(['Brief.txt']);
  expect(readFileSync(hier('privat', 'Brief.txt'), 'utf8')).toBe('meiner');
};

test('a zip comes out with its umlauts, in a folder that holds nothing else', async () => {
  mkdirSync(hier('neu'));
  writeFileSync(hier('neu', 'Rest'), '');
  zipSchreiben(hier('a.zip'), { 'Größe/Maß.txt': 'ä', 'Größe/auch': { link: 'Maß.txt' } });
  await entpacke(hier('a.zip'), hier('neu'));
  expect(readdirSync(hier('neu'))).toEqual(['Größe']);
  expect(readFileSync(hier('neu', 'Größe', 'auch'), 'utf8')).toBe('ä');
});

test.each<[string, Parameters<typeof zipSchreiben>[1]]>([
  ['a path upwards', { '../privat/Brief.txt': 'fremd' }],
  ['a link outwards', { hin: { link: '../privat' } }],
  ['a file behind such a link', { hin: { link: '../privat' }, 'hin/Brief.txt': 'fremd' }],
])('nothing outside changes through %s', async (_was, inhalt) => {
  zipSchreiben(hier('a.zip'), { 'gut.txt': 'gut', ...inhalt });
  const ende = await entpacke(hier('a.zip'), hier('neu')).catch((fehler: Error) => fehler.message);
  unberuehrt();
  if ('hin' in inhalt) expect(ende).toMatch(/an einen anderen Ort|Entpacken fehlgeschlagen/);
});

/*
 * Unpacks small archives with the tools of the machine and checks that only the target folder
 * changes. `privat` lies beside it as the user's own, and `unberuehrt` compares names and content
 * there after each hostile archive.
 */
import { readdirSync } from 'node:fs';
import { beforeEach, expect, test } from 'vitest';
import { probeordner } from '../../tests/probeordner.ts';
import { zipSchreiben } from '../../tests/zip.ts';
import { entpacke } from './entpacken.ts';

const { hier, anlegen, lesen } = probeordner();
beforeEach(() => void anlegen('privat/Brief.txt', 'meiner'));

const unberuehrt = () => {
  // The exact list also shows a stray file that landed beside the target.
  expect(readdirSync(hier()).sort()).toEqual(['a.zip', 'neu', 'privat']);
  expect(readdirSync(hier('privat'))).toEqual(['Brief.txt']);
  expect(lesen('privat/Brief.txt')).toBe('meiner');
};

test('a zip comes out with its umlauts, in a folder that holds nothing else', async () => {
  // A leftover that has to vanish, as the target is emptied before unpacking.
  anlegen('neu/Rest');
  zipSchreiben(hier('a.zip'), { 'Größe/Maß.txt': 'ä', 'Größe/auch': { link: 'Maß.txt' } });
  await entpacke(hier('a.zip'), hier('neu'));
  expect(readdirSync(hier('neu'))).toEqual(['Größe']);
  expect(lesen('neu/Größe/auch')).toBe('ä');
});

test.each<[string, Parameters<typeof zipSchreiben>[1]]>([
  ['a path upwards', { '../privat/Brief.txt': 'fremd' }],
  ['a link outwards', { hin: { link: '../privat' } }],
  ['a file behind such a link', { hin: { link: '../privat' }, 'hin/Brief.txt': 'fremd' }],
])('nothing outside changes through %s', async (_was, inhalt) => {
  zipSchreiben(hier('a.zip'), { 'gut.txt': 'gut', ...inhalt });
  const ende = await entpacke(hier('a.zip'), hier('neu')).catch((fehler: Error) => fehler.message);
  unberuehrt();
  // With a path upwards a tool may skip the entry or fail, so only the links need an error.
  if ('hin' in inhalt) expect(ende).toMatch(/an einen anderen Ort|Entpacken fehlgeschlagen/);
});

/*
 * Feeds `lesbareDatei` a broken phone photo, joined recordings and ordinary files, and checks when
 * it fails, when it writes a new file and when it hands back the very path it was given.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { afterAll, expect, it } from 'vitest';
import { medienordner, testbild, testton } from '../../tests/testmedien.ts';
import { lesbareDatei } from './lesbar.ts';
import { probe } from './probe.ts';

const { machen, pfad, aufraeumen } = medienordner();
afterAll(aufraeumen);

it('a phone’s photo that FFmpeg can’t read says what to do, whatever its name ends in, and leaves nothing behind', async () => {
  writeFileSync(pfad('IMG_1.jpg'), '\0\0\0\x18ftypheic\0\0\0\0mif1heic\0\0\0\x08mdat');
  await expect(lesbareDatei(pfad('IMG_1.jpg'), pfad('Fotos'))).rejects.toThrow(/als JPEG sichern$/);
  // The folder is made before the writing starts, so it exists here and must be empty.
  expect(readdirSync(pfad('Fotos'))).toEqual([]);
});

it('all songs of a recording of web radio come in', async () => {
  const teile = [1, 2].map((dauer) => readFileSync(machen(`${dauer}.ogg`, ...testton(dauer))));
  writeFileSync(pfad('radio.ogg'), Buffer.concat(teile));
  const ganz = await lesbareDatei(pfad('radio.ogg'), pfad('Neu'));
  // One second and two seconds joined give 3; reading only the first song would give 1.
  expect((await probe(ganz)).duration).toBeCloseTo(3, 1);
});

it.each(['film.mov', 'lied.ogg', 'film.ogv'])('%s stays where it is', async (name) => {
  const datei = machen(name, ...(name === 'lied.ogg' ? [] : testbild()), ...testton(1));
  expect(await lesbareDatei(datei, pfad('nirgends'))).toBe(datei);
});

/*
 * Checks that `lesbaresFoto` judges a file by its first bytes: an unreadable phone photo is
 * refused with advice, while a film keeps its own path.
 */
import { readdirSync, writeFileSync } from 'node:fs';
import { afterAll, expect, it } from 'vitest';
import { medienordner, testbild } from '../../tests/testmedien.ts';
import { lesbaresFoto } from './handyfoto.ts';

const { machen, pfad, aufraeumen } = medienordner();
afterAll(aufraeumen);

it('a phone’s photo that FFmpeg can’t read says what to do, whatever its name ends in, and leaves nothing behind', async () => {
  // A 24-byte `ftyp` box and an empty `mdat`: recognisable, but without a picture.
  writeFileSync(pfad('IMG_1.jpg'), '\0\0\0\x18ftypheic\0\0\0\0mif1heic\0\0\0\x08mdat');
  await expect(lesbaresFoto(pfad('IMG_1.jpg'), pfad('Fotos'))).rejects.toThrow(/als JPEG sichern$/);
  expect(readdirSync(pfad('Fotos'))).toEqual([]);
});

it('all other files stay where they are', async () => {
  const film = machen('film.mov', ...testbild());
  expect(await lesbaresFoto(film, pfad('nirgends'))).toBe(film);
});

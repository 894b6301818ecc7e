import { afterAll } from 'vitest';
import { medienordner } from '../testmedien.ts';
import { type Velmo, velmoStarten } from './velmo.ts';

/** The running program for all tests of a file. It ends after them. */
export async function velmoFuerDatei(...wunsch: Parameters<typeof velmoStarten>): Promise<Velmo> {
  const velmo = await velmoStarten(...wunsch);
  afterAll(() => velmo.beenden());
  return velmo;
}

/** A folder for the media of a test file. It goes after the tests. */
export function medienFuerDatei(): ReturnType<typeof medienordner> {
  const medien = medienordner();
  afterAll(medien.aufraeumen);
  return medien;
}

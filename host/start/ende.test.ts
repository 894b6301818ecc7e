import { readdirSync } from 'node:fs';
import { afterAll, expect, it, vi } from 'vitest';
import { medienordner, testbild } from '../../tests/testmedien.ts';
import { proxy } from '../medien/arbeitskopie.ts';
import { stabilisieren } from '../medien/stabilisieren.ts';
import { speichern } from '../projekte/projektdatei.ts';
import type { Schale } from '../schale/schale.ts';
import { beenden } from './ende.ts';

const { machen, pfad, aufraeumen } = medienordner();
afterAll(aufraeumen);

it('ends after the last save, and leaves nothing of the work that it stops', async () => {
  const film = machen('film.mkv', ...testbild('1280x720', 10), '-c:v', 'mpeg2video');
  const arbeit = [proxy(film, 'video', async () => 2 ** 33)];
  await new Promise<void>((laeuft) => {
    arbeit.push(stabilisieren(film, 1, pfad('Stabilisiert'), () => laeuft(), 10));
  });
  const gespeichert = speichern({ name: 'Film' }, pfad('Film.velmoproj'));
  const ende = vi.fn(async () => {});
  const abgebrochen = Promise.allSettled(arbeit);
  await beenden({ beenden: ende as Schale['beenden'] } as Schale);

  expect(ende).toHaveBeenCalledOnce();
  expect(readdirSync(pfad(''), { recursive: true }).sort()).toEqual([
    'Film.velmoproj',
    'Stabilisiert',
    'film.mkv',
    'velmo-cache',
  ]);
  expect((await abgebrochen).map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  await gespeichert;
});

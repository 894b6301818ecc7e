import { symlinkSync, writeFileSync } from 'node:fs';
import { afterAll, expect, it } from 'vitest';
import { medienordner, testbild, testton } from '../../tests/testmedien.ts';
import { istMedium } from './istmedium.ts';
import { AUDIO_EXT, IMAGE_EXT, VIDEO_EXT } from './medienendungen.ts';

const { machen, pfad, aufraeumen } = medienordner();
afterAll(aufraeumen);

const bild = (name: string) => [
  ...testbild('352x288', 0.2),
  ...(name.endsWith('flv') ? ['-c:v', 'flv'] : []),
];

it('every kind of file that the import offers is a medium', async () => {
  const namen = [...VIDEO_EXT, ...AUDIO_EXT, ...IMAGE_EXT, 'mxf', 'm2ts', 'caf', 'dv'].map(
    (art) => `a.${art}`,
  );
  const keine: string[] = [];
  for (const name of namen) {
    const ton = AUDIO_EXT.includes(name.slice(2)) || name === 'a.caf';
    const dv = name === 'a.dv' ? ['-target', 'pal-dv'] : [];
    machen(name, ...(ton ? testton(0.2) : bild(name)), ...dv);
    if (!(await istMedium(pfad(name)))) keine.push(name);
  }
  expect(keine).toEqual([]);
});

it('nothing else of the user is one, whatever it is called and wherever a link leads', async () => {
  writeFileSync(pfad('id_rsa'), '-----BEGIN OPENSSH PRIVATE KEY-----\\nb3BlbnNzaC1rZXk\\n');
  symlinkSync('id_rsa', pfad('Urlaub.mp4'));
  symlinkSync('id_rsa', pfad('Lied.mp3'));
  machen('echt.mp4', ...bild(''));
  symlinkSync('echt.mp4', pfad('passwörter.kdbx'));
  for (const name of ['id_rsa', 'Urlaub.mp4', 'Lied.mp3', 'passwörter.kdbx', 'fehlt.mp4'])
    expect(await istMedium(pfad(name)), name).toBe(false);
});

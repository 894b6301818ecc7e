import { existsSync } from 'node:fs';
import { speichern } from '../host/projekte/projektdatei.ts';

/** Saves a project of 50 MB again and again until it is killed; tells when it begins. */
const [, , pfad = '', anfang] = process.argv;
const clips = Array.from({ length: 50 }, () => 'x'.repeat(1024 * 1024));
if (!existsSync(pfad)) await speichern({ stand: 0, clips }, pfad);
process.stdout.write('los');
for (let stand = Number(anfang); ; stand++) await speichern({ stand, clips }, pfad);

import { speichern } from '../host/projekte/projektdatei.ts';

/** Saves a large project again and again until it is killed. */
const [, , pfad = '', anfang, megabytes] = process.argv;
const clips = new Array(Number(megabytes)).fill('x'.repeat(1024 * 1024));
// A test that was itself broken off kills nothing.
setTimeout(() => process.exit(), 60_000);
for (let stand = Number(anfang); ; stand++) await speichern({ stand, clips }, pfad, true);

import { beilagenAnlegen } from '../host/export/beilagen.ts';
import { exportiert, filmclip, medienAus } from './exportprobe.ts';

/** Exports a film that takes long, until it is killed. */
const [, , quelle = '', path = ''] = process.argv;
// A test that was itself broken off kills nothing.
setTimeout(() => process.exit(), 60_000);
await exportiert({
  ordner: await beilagenAnlegen(),
  assets: await medienAus({ m: quelle }),
  clips: [filmclip('m', { out: 60 })],
  output: { path, preset: 'slow', width: 1920, height: 1080 },
});

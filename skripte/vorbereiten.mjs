// Installs and builds this version without starting it. An update calls this in the new version's folder, and only
// what has got through it takes the place of the old one.
import { einrichten } from './einrichten.mjs';

try {
  await einrichten();
  const { bauen } = await import('./bauen.mjs');
  await bauen();
} catch (fehler) {
  // The update shows these words.
  console.error(fehler.message);
  process.exitCode = 1;
}

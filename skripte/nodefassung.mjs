// Ends a command at once that this Node.js can't run. Whoever needs a newer one imports this first.
import { aufgeben } from './aufgeben.mjs';

const [haupt, neben] = process.versions.node.split('.').map(Number);
const reicht = haupt === 20 ? neben >= 19 : haupt === 22 ? neben >= 12 : haupt > 22;
if (!reicht)
  aufgeben(
    `Velmo braucht Node.js ab 20.19 oder ab 22.12, und hier läuft ${process.versions.node}. Installiere die neueste Fassung von https://nodejs.org und starte noch einmal.`,
  );

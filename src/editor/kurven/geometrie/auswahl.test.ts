import { expect, test } from 'vitest';
import type { KfKarte } from '../../../lib/projekt/typen.ts';
import { geltendeAuswahl, type Kurvenpunkt } from './auswahl.ts';
import { sichtbareKurven } from './kurve.ts';

const KF: KfKarte = {
  scale: [
    { t: 1, v: 1 },
    { t: 2, v: 2 },
    { t: 3, v: 1 },
  ],
  posX: [{ t: 2, v: 0 }],
};
const scale = (i: number): Kurvenpunkt => ({ feld: 'scale', i, t: i + 1 });
const posX: Kurvenpunkt = { feld: 'posX', i: 0, t: 2 };

test('what was chosen is forgotten when another keyframe has come to stand there, or its curve is hidden', () => {
  const auswahl = { punkte: [scale(0), scale(1), posX], abschnitt: scale(1) };
  const kf = { ...KF, scale: [KF.scale![0]!, { t: 1.5, v: 1 }, ...KF.scale!.slice(1)] };
  expect(geltendeAuswahl(sichtbareKurven(KF, ['scale', 'posX']), auswahl)).toEqual(auswahl);
  expect(geltendeAuswahl(sichtbareKurven(kf, ['scale']), auswahl)).toEqual({
    punkte: [scale(0)],
    abschnitt: null,
  });
});

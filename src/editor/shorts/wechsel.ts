import { velmo } from '../../bruecke/zugang.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { abschnitteAusBewegung } from '../../lib/shorts/abschnitte.ts';
import type { Umschaltabschnitt } from '../../lib/shorts/typen.ts';
import type { Zone } from '../../lib/shorts/zone.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { gemessen } from './auswertung.ts';
import { shortsStore } from './entwurf.ts';

/** Who is active when in a piece of a recording; none where it is the same one all along. */
export async function wechselMessen(
  pfad: string,
  stueck: Clip,
  zonen: readonly Zone[],
): Promise<Umschaltabschnitt[]> {
  const { minDauer, empfindlich } = shortsStore.getState();
  const { in: von, out: bis } = stueck;
  const felder = zonen.map(({ x, y, b, h }) => ({ x, y, b, h }));
  const { werte, schritt } = gemessen(await velmo?.bewegung(pfad, von, bis, felder), 'allgemein');
  const dauer = clipDauer(stueck);
  const tempo = (bis - von) / Math.max(0.01, dauer);
  const wahl = { minDauer, schwelle: empfindlich };
  const abschnitte = abschnitteAusBewegung(werte, (schritt || 0.2) / tempo, wahl);
  // The last measurement lies a little before the end.
  return abschnitte.map((abschnitt, i) =>
    i < abschnitte.length - 1 ? abschnitt : { ...abschnitt, bis: dauer },
  );
}

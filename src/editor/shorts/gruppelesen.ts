import { useEffect } from 'react';
import type { Kachel, Rechteck } from '../../lib/projekt/typen.ts';
import { layoutkacheln } from '../../lib/shorts/einpassen.ts';
import { layoutVonGruppe, rahmenArtVonGruppe, zonenVonGruppe } from '../../lib/shorts/gruppe.ts';
import { kachelnOderRahmen } from '../../lib/shorts/kacheln.ts';
import type { Layoutkennung, Rahmenart } from '../../lib/shorts/typen.ts';
import { type ShortsEntwurf, setShortsEntwurf, shortsStore } from './entwurf.ts';
import { type Studioquelle, studiozonen } from './quelle.ts';

/** What is built tells how the studio is set, not the other way round. */

const GENAU = 0.001;
/** The gaps between tiles that can be set. */
const ABSTAENDE = Array.from({ length: 13 }, (_, i) => i * 0.005);

const gleicherOrt = (a: Rechteck, b: Rechteck | undefined) =>
  b !== undefined && (['x', 'y', 'b', 'h'] as const).every((feld) => Math.abs(a[feld] - b[feld]) < GENAU);

/** The gap or the own tiles with which a group was built; nothing when the studio is set like that. */
function raster(
  { gruppe, groesse, rahmen: ziel }: Studioquelle,
  form: { layout: Layoutkennung; rahmenArt: Rahmenart },
  entwurf: ShortsEntwurf,
): Partial<ShortsEntwurf> {
  const rahmen = (abstand: number) => layoutkacheln({ ...form, abstand, rahmen: ziel }, groesse);
  const gebaute = rahmen(0).flatMap(
    (_, i) => gruppe.find(({ shortsZone = 0 }) => shortsZone === i)?.platz ?? [],
  );
  const passt = (kacheln: readonly Kachel[]) => kacheln.every((kachel, i) => gleicherOrt(kachel, gebaute[i]));
  if (gebaute.length < rahmen(0).length || passt(kachelnOderRahmen(entwurf.kacheln, rahmen(entwurf.abstand))))
    return {};
  const abstand = ABSTAENDE.find((einer) => passt(rahmen(einer)));
  return abstand === undefined ? { kacheln: gebaute } : { abstand, kacheln: null };
}

export function gruppeLesen(quelle: Studioquelle): void {
  const { gruppe } = quelle;
  const zonen = zonenVonGruppe(gruppe);
  if (!zonen.length) return;
  const entwurf = shortsStore.getState();
  const layout = layoutVonGruppe(gruppe);
  const form = { layout, rahmenArt: rahmenArtVonGruppe(gruppe) };
  const gelesen = {
    ...form,
    ...raster(quelle, form, entwurf),
    // The layout that shows the whole picture doesn't say how others would lie in their tiles.
    fuellen: layout === 'einpassen' ? entwurf.fuellen : (gruppe[0]?.platz?.fuellen ?? false),
  };
  const gesetzte = studiozonen({ ...entwurf, ...gelesen }, quelle);
  // What was built from these windows says nothing new about them.
  const neue = zonen.some((zone, i) => !gleicherOrt(zone, gesetzte[i]));
  setShortsEntwurf({ ...gelesen, ...(neue && { zonen }) });
}

/** Sets the studio like the short that is open, whenever that is another one or shows something else. */
export function useGruppeLesen(quelle: Studioquelle | null): void {
  const stand = quelle?.gruppe.map(({ id, zuschnitt }) => `${id}:${JSON.stringify(zuschnitt)}`).join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: other changes of the clips don't matter
  useEffect(() => {
    if (quelle) gruppeLesen(quelle);
  }, [stand]);
}

import { velmo } from '../../bruecke/zugang.ts';
import type { Clip, ZuschnittPunkt } from '../../lib/projekt/typen.ts';
import { spurZuZone, suchfeld } from '../../lib/shorts/rahmung.ts';
import type { Zone } from '../../lib/shorts/zone.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { quelleZuClipZeit } from '../../lib/tempo/zeiten.ts';
import { shortsStore } from './entwurf.ts';

/** The paths along which the zones of a piece follow what moves in them; none where they stand still. */
export async function fensterBahnenRechnen(
  pfad: string,
  stueck: Clip,
  zonen: readonly Zone[],
  signal: AbortSignal,
): Promise<(ZuschnittPunkt[] | null)[]> {
  const dauer = clipDauer(stueck);
  if (!shortsStore.getState().folgen || !velmo || !pfad || dauer <= 0) return [];
  const { in: von, out: bis } = stueck;
  const antwort = await velmo.folgenSpur(pfad, von, bis, zonen.map(suchfeld)).catch(() => null);
  signal.throwIfAborted();
  if (!antwort?.ok) return [];
  const tempo = (bis - von) / dauer;
  return zonen.map((zone, i) => {
    const spur = antwort.spuren[i];
    const bahn = spur ? spurZuZone(spur, (antwort.schritt || 0.25) / tempo, zone, dauer) : null;
    // With a changing speed the same moment of the recording comes earlier or later.
    return bahn && stueck.tempoKurve
      ? bahn.map((punkt) => ({ ...punkt, t: quelleZuClipZeit(stueck, von + punkt.t * tempo) }))
      : bahn;
  });
}

import { clipStueck } from '../clip/stuecke.ts';
import { fensterBleiben } from '../farbe/fensterbezug.ts';
import { neueId } from '../projekt/id.ts';
import type { Clip, Kachel, KfKarte, ZuschnittPunkt } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { abschnitteInQuelle, aufDauerKuerzen } from './abschnitte.ts';
import { kachelnOderRahmen } from './kacheln.ts';
import { kachelGefuellt, layoutVon } from './layouts.ts';
import type { Layoutkennung, Rahmenart, Umschaltabschnitt } from './typen.ts';
import { type Zone, zoneZuschnitt } from './zone.ts';

/** Keyframes of a clip's place: in a short its tile tells that. */
export const TRANSFORM_KF = ['scale', 'posX', 'posY', 'rotation', 'ankerX', 'ankerY'] as const;

export interface Zonenwunsch {
  layout: Layoutkennung;
  zonen: readonly Zone[];
  abstand: number;
  fuellen: boolean;
  rahmenArt: Rahmenart;
  /** Longest short in seconds; 0 for no limit. */
  maxDauer?: number;
  gruppe?: string;
  /** The user's own tiles. */
  kacheln?: readonly Kachel[] | null;
  abschnitte?: readonly Umschaltabschnitt[] | null;
  /** For each zone the path of its crop, or null. */
  bahnen?: readonly (ZuschnittPunkt[] | null)[];
}

function ohneTransform(kf: KfKarte | undefined): KfKarte | undefined {
  const rest = Object.entries(kf ?? {}).filter(
    ([feld]) => !(TRANSFORM_KF as readonly string[]).includes(feld),
  );
  return rest.length ? Object.fromEntries(rest) : undefined;
}

/** The clip as one zone shows it, before it is cut into pieces. */
export function zonenclip(
  clip: Clip,
  wunsch: Zonenwunsch,
  nr: number,
  bahn: readonly ZuschnittPunkt[] | null | undefined = wunsch.bahnen?.[nr],
): Clip {
  const { zuschnittKf, zuschnittFest, teiltMit, ...frei } = clip;
  const { layout, zonen, fuellen, abstand, rahmenArt } = wunsch;
  const zuschnitt = zoneZuschnitt(zonen[Math.min(nr, zonen.length - 1)]!);
  const kacheln = kachelnOderRahmen(wunsch.kacheln, layoutVon(layout).rahmen(abstand, rahmenArt));
  const kachel = kacheln[Math.min(nr, kacheln.length - 1)]!;
  const { x, y, b, h } = kachel;
  const gruppenfelder = { shortsZone: nr, shortsLayout: layout };
  if (layout === 'wechsel')
    return fensterBleiben(clip, {
      ...frei,
      ...gruppenfelder,
      zuschnitt,
      platz: { x, y, b, h, fuellen: true },
    });
  const { ankerX, ankerY, kf, ...rest } = frei;
  const ohneOrt = ohneTransform(kf);
  return fensterBleiben(clip, {
    ...rest,
    ...gruppenfelder,
    scale: 1,
    posX: 0,
    posY: 0,
    rotation: 0,
    ...(ohneOrt && { kf: ohneOrt }),
    ...(bahn && bahn.length > 1 && { zuschnittKf: [...bahn] }),
    // One of them gives the sound.
    ...(nr > 0 && { muted: true, volume: 0 }),
    zuschnitt,
    platz: { x, y, b, h, fuellen: kachelGefuellt(layout, nr, kachel, fuellen) },
  });
}

/**
 * Lays a clip out in the zones of an upright frame: one clip for each zone and each piece, piece by piece. Every piece
 * is what it was at that moment of the recording. Empty when none of the sections lies in the clip.
 */
export function shortsClips(
  clip: Clip,
  wunsch: Zonenwunsch,
  idMacher: () => string = () => neueId('clip'),
  spuren: readonly string[] = [clip.trackId],
): Clip[] {
  const { zonen, maxDauer, gruppe = neueId('sg') } = wunsch;
  const layout = layoutVon(wunsch.layout);
  const gesucht = wunsch.abschnitte ?? [];
  const abschnitte = abschnitteInQuelle(gesucht, clip);
  if (gesucht.length && !abschnitte.length) return [];
  const stuecke = aufDauerKuerzen(
    abschnitte.length ? abschnitte : [{ von: 0, bis: clipDauer(clip), zone: 0 }],
    maxDauer,
  );
  const wechsel = layout.id === 'wechsel';
  const ganze = (wechsel ? zonen : zonen.slice(0, layout.zonen)).map((_, nr) => zonenclip(clip, wunsch, nr));

  let erster = true;
  const naechsteId = () => {
    const id = erster ? clip.id : idMacher();
    erster = false;
    return id;
  };
  return stuecke.flatMap(({ von, bis, zone }, nr) => {
    const nummern = wechsel ? [Math.min(zone, zonen.length - 1)] : [...ganze.keys()];
    let ton: string | null = null;
    return nummern.map((zonennummer): Clip => {
      const stueck = clipStueck(ganze[zonennummer]!, von, bis);
      const id = naechsteId();
      const teiltMit = ton;
      ton ??= id;
      return {
        ...stueck,
        id,
        trackId: wechsel ? spuren[0]! : spuren[Math.min(zonennummer, spuren.length - 1)]!,
        shortsGruppe: gruppe,
        shortsStueck: nr,
        ...(teiltMit && { teiltMit }),
      };
    });
  });
}

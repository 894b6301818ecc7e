import { bildlage } from '../bild/lage.ts';
import { maskenAktiv } from '../bild/masken.ts';
import { feldnamen } from '../datensatz.ts';
import { vfxLoecher } from '../effekte/vfxkette.ts';
import type { Exportausgabe } from '../export/nutzlast.ts';
import { kfBereinigen } from '../keyframes/karte.ts';
import type { Clip, Medium, Projekt, Projekteinstellungen, Rechteck, Spur } from '../projekt/typen.ts';

const SPUR: Omit<Spur, 'id' | 'kind'> = {
  name: '',
  index: 0,
  height: 64,
  muted: false,
  hidden: false,
  locked: false,
};

/** Where a clip lies in the frame and how it comes and goes there, while it does nothing of that. */
const RUHELAGE = {
  fadeIn: 0,
  fadeOut: 0,
  bildEin: 0,
  bildAus: 0,
  scale: 1,
  posX: 0,
  posY: 0,
  rotation: 0,
  opacity: 1,
};

/** How a clip moves and blends in its timeline, and whether an earlier result has replaced it there. */
const SACHE_DER_ZEITACHSE = ['kf', 'animation', 'platz', 'disabled', 'mischen', 'spurmatte'] as const;

/** The clip as it is by itself. */
function fuerSich(clip: Clip): Clip {
  const neu = { ...clip, trackId: 'ae_t', start: 0, ...RUHELAGE };
  for (const feld of SACHE_DER_ZEITACHSE) delete neu[feld];
  return neu;
}

/**
 * What a result has to get so that it lies, moves and blends like the clip that was handed over. A track matte stays
 * behind: over the result lies another track than over the clip.
 */
export function aeLage({ assets, settings }: Projekt, clip: Clip): Partial<Clip> {
  const { kf, animation, platz, mischen, ankerX, ankerY } = clip;
  const lage = Object.fromEntries(feldnamen(RUHELAGE).map((feld) => [feld, clip[feld]]));
  const medium = assets[clip.assetId ?? ''];
  return {
    ...lage,
    animation,
    platz,
    mischen,
    ankerX,
    ankerY,
    kf: kfBereinigen({ ...kf, volume: undefined }),
    // The composition is a whole frame; into a cell goes only the part of it where the picture was.
    ...(platz && medium && { zuschnitt: bildImRahmen(fuerSich(clip), medium, settings) }),
  };
}

/** Where a clip's picture lies in the film that is handed over, in shares of it. */
function bildImRahmen(clip: Clip, medium: Medium, { width: b, height: h }: Projekteinstellungen): Rechteck {
  const { kasten } = bildlage(clip, 0, { b, h }, { b: medium.width, h: medium.height });
  return { x: kasten.x / b, y: kasten.y / h, b: kasten.b / b, h: kasten.h / h };
}

/** Shares of the frame up to which a picture may leave it uncovered and still fills it. */
const RANDLOS = 0.003;

/** Whether what lies below a clip shows beside or through it: without transparency its film would cover that in black. */
export function laesstDurch({ assets, settings }: Projekt, clip: Clip): boolean {
  const medium = assets[clip.assetId ?? ''];
  if (!medium) return false;
  const { x, y, b, h } = bildImRahmen(fuerSich(clip), medium, settings);
  const daneben = Math.max(x, y, 1 - x - b, 1 - y - h) > RANDLOS;
  const { masken, chroma, kiMaske } = clip;
  const ausgeschnitten = maskenAktiv(masken) || chroma?.an || kiMaske?.an;
  return daneben || medium.hasAlpha || Boolean(ausgeschnitten) || vfxLoecher(clip);
}

/** The export of one clip alone, as the film that After Effects gets. */
export function aeNutzlast<P extends Projekt>(
  projekt: P,
  clip: Clip,
  path: string,
  mitAlpha: boolean,
  mitTon: boolean,
): { projekt: P; output: Exportausgabe } {
  const { width, height, fps } = projekt.settings;
  const tracks: Spur[] = [{ ...SPUR, id: 'ae_t', kind: 'video' }];
  if (mitTon) tracks.push({ ...SPUR, id: 'ae_a', kind: 'audio' });
  const clips = [{ ...fuerSich(clip), muted: !mitTon }];
  return {
    projekt: { ...projekt, settings: { ...projekt.settings }, tracks, clips, transitions: [] },
    output: {
      path,
      width,
      height,
      fps,
      codec: 'aeUebergabe',
      alpha: mitAlpha,
      preset: 'medium',
      mode: 'crf',
      crf: 10,
      bitrate: 60_000,
      audioBitrate: 256,
    },
  };
}

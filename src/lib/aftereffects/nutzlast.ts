import type { Exportausgabe } from '../export/nutzlast.ts';
import type { Clip, Projekt, Spur } from '../projekt/typen.ts';

const SPUR: Omit<Spur, 'id' | 'kind'> = {
  name: '',
  index: 0,
  height: 64,
  muted: false,
  hidden: false,
  locked: false,
};

/** How a clip moves and blends in its timeline, and whether an earlier result has replaced it there. */
const SACHE_DER_ZEITACHSE = ['kf', 'animation', 'platz', 'disabled', 'mischen', 'spurmatte'] as const;

/** The clip as it is by itself. */
function fuerSich(clip: Clip): Clip {
  const neu = {
    ...clip,
    trackId: 'ae_t',
    start: 0,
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
  for (const feld of SACHE_DER_ZEITACHSE) delete neu[feld];
  return neu;
}

/** The export of one clip alone, as the film that After Effects gets. */
export function aeNutzlast(
  projekt: Projekt,
  clip: Clip,
  path: string,
  mitAlpha: boolean,
  mitTon: boolean,
): { projekt: Projekt; output: Exportausgabe } {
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

import { medienClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Clip, Medium, Projekt } from '../../src/lib/projekt/typen.ts';
import { clipEnde } from '../../src/lib/tempo/dauer.ts';
import { quellZeitBei } from '../../src/lib/tempo/zeiten.ts';
import { medium } from '../schnittplatz.ts';

/** Seconds of the talk. */
const DAUER = 120;
/** Peaks a second of all waveforms here. */
const JE_SEKUNDE = 30;
/** Seconds by which a recording may be out of step before a mouth looks wrong. */
const GLEICHLAUF = 0.06;

/** Which file lies on which track, how loud it has the talk, and how many seconds before that it began. */
const AUFNAHMEN = {
  kamera1: { art: 'video', spur: 'v1', laut: 1, vorlauf: 0 },
  kamera2: { art: 'video', spur: 'v2', laut: 0.4, vorlauf: 2 },
  rekorder: { art: 'audio', spur: 'a1', laut: 0.9, vorlauf: 7 },
} as const;

type Aufnahme = keyof typeof AUFNAHMEN;

/** How loud a moment of the talk is: words and pauses of many lengths. */
function rede(zeit: number): number {
  if (zeit < 0 || zeit > DAUER) return 0.01;
  const i = zeit * JE_SEKUNDE;
  return Math.sin(i / 5) + Math.sin(i / 10 + 1) + 0.7 * Math.sin(i / 37) > -0.3 ? 0.8 : 0.01;
}

const peaks = (dauer: number, pegel: (zeit: number) => number) =>
  Array.from({ length: Math.round(dauer * JE_SEKUNDE) }, (_, i) => pegel(i / JE_SEKUNDE));

function aufnahme(id: Aufnahme): Medium {
  const { art, laut, vorlauf } = AUFNAHMEN[id];
  const duration = vorlauf + DAUER + 3;
  return medium(id, art, { duration, peaks: peaks(duration, (zeit) => laut * rede(zeit - vorlauf) + 0.01) });
}

const MEDIEN: Projekt['assets'] = {
  kamera1: aufnahme('kamera1'),
  kamera2: aufnahme('kamera2'),
  rekorder: aufnahme('rekorder'),
  schnittbild: medium('schnittbild', 'video', { duration: 6, hasAudio: false }),
  foto: medium('foto', 'image', { duration: 5 }),
  lied: medium('lied', 'audio', {
    duration: 200,
    peaks: peaks(200, (zeit) => 0.4 + ((zeit * JE_SEKUNDE) % 15) / 40),
  }),
};

/** A talk that two cameras and a recorder have heard, laid in step; a short picture, a photo and a song wait beside it. */
export function drehtag(): Projekt {
  const clips = (Object.keys(AUFNAHMEN) as Aufnahme[]).map((id) => {
    const { spur, vorlauf } = AUFNAHMEN[id];
    const clip = medienClip(MEDIEN, MEDIEN[id]!, { trackId: spur, start: 0 });
    return { ...clip, id, in: vorlauf, out: vorlauf + DAUER };
  });
  return { ...neuesProjekt(), assets: MEDIEN, clips };
}

export const istAufnahme = ({ assetId }: Clip): boolean => assetId !== null && assetId in AUFNAHMEN;

/** The second of the talk that a recording plays at a time of the film. */
const redezeit = (clip: Clip, zeit: number): number =>
  quellZeitBei(clip, zeit - clip.start) - AUFNAHMEN[clip.assetId as Aufnahme].vorlauf;

/** Where recordings play different moments of the talk at once; null when they are in step. */
export function ausDemTakt({ clips }: Pick<Projekt, 'clips'>): string | null {
  const aufnahmen = clips.filter(istAufnahme);
  const kanten = new Set(aufnahmen.flatMap((clip) => [clip.start, clipEnde(clip)]));
  const folge = [...kanten].sort((a, b) => a - b);
  for (const [i, bis] of folge.entries()) {
    const von = folge[i - 1];
    if (von === undefined || bis - von < 0.03) continue;
    for (const anteil of [0.1, 0.5, 0.9]) {
      const zeit = von + (bis - von) * anteil;
      const da = aufnahmen.filter((clip) => clip.start <= zeit && clipEnde(clip) > zeit);
      const stellen = da.map((clip) => redezeit(clip, zeit));
      if (Math.max(...stellen) - Math.min(...stellen) <= GLEICHLAUF) continue;
      const liste = da.map((clip, k) => `${clip.assetId} auf ${clip.trackId}: ${stellen[k]!.toFixed(2)}`);
      return `bei ${zeit.toFixed(2)} s spielen ${liste.join(', ')}`;
    }
  }
  return null;
}

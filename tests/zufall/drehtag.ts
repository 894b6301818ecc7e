import { medienClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Clip, Medium, Projekt } from '../../src/lib/projekt/typen.ts';
import { clipEnde } from '../../src/lib/tempo/dauer.ts';
import { quellZeitBei, tempoBeiZeit } from '../../src/lib/tempo/zeiten.ts';
import { spurNeu } from '../../src/lib/zeitachse/platzierung.ts';
import { medium } from '../schnittplatz.ts';

/** Seconds of the talk. */
const DAUER = 120;
/** Peaks a second of all waveforms here. */
const JE_SEKUNDE = 30;
/** Seconds by which a recording may be out of step before a mouth looks wrong. */
export const GLEICHLAUF = 0.06;
/** Seconds of a frame and what was rounded: nobody sees or hears what is over by then. */
const EIN_BILD = 0.045;

/** How loud a recording has each of four people, and how many seconds before their talk it began. */
interface Aufnahme {
  art: 'video' | 'audio';
  hoert: readonly number[];
  vorlauf: number;
}
const ALLE = (laut: number) => [laut, laut, laut, laut];
const AUFNAHMEN: Readonly<Record<string, Aufnahme>> = {
  kamera1: { art: 'video', hoert: ALLE(1), vorlauf: 0 },
  kamera2: { art: 'video', hoert: ALLE(0.4), vorlauf: 2 },
  rekorder: { art: 'audio', hoert: ALLE(0.9), vorlauf: 7 },
  ansteck1: { art: 'audio', hoert: [0.8, 0.05, 0.8, 0.05], vorlauf: 1 },
  ansteck2: { art: 'audio', hoert: [0.05, 0.8, 0.05, 0.8], vorlauf: 4 },
  gastgeberin: { art: 'video', hoert: [1, 0, 0, 0], vorlauf: 1 },
  gast1: { art: 'audio', hoert: [0, 0.9, 0, 0], vorlauf: 0 },
  gast2: { art: 'audio', hoert: [0, 0, 0.7, 0], vorlauf: 3 },
  gast3: { art: 'audio', hoert: [0, 0, 0, 1], vorlauf: 5 },
};

/** Who speaks at a second of the talk, each for some seconds. */
const werRedet = (zeit: number): number => {
  const n = Math.floor(zeit / 4);
  return (n * n + (n >> 2)) % 4;
};

/** How loud a moment of the talk is: words and pauses of many lengths. */
function rede(zeit: number): number {
  const i = zeit * JE_SEKUNDE;
  return Math.sin(i / 5) + Math.sin(i / 10 + 1) + 0.7 * Math.sin(i / 37) > -0.3 ? 0.8 : 0.01;
}

const peaks = (dauer: number, pegel: (zeit: number) => number) =>
  Array.from({ length: Math.round(dauer * JE_SEKUNDE) }, (_, i) => pegel(i / JE_SEKUNDE));

function aufnahme(id: string): Medium {
  const { art, hoert, vorlauf } = AUFNAHMEN[id]!;
  const duration = vorlauf + DAUER + 3;
  const pegel = (zeit: number) => (zeit < 0 || zeit > DAUER ? 0 : hoert[werRedet(zeit)]! * rede(zeit));
  return medium(id, art, {
    duration,
    redet: true,
    peaks: peaks(duration, (zeit) => pegel(zeit - vorlauf) + 0.003),
  });
}

const MEDIEN: Projekt['assets'] = {
  ...Object.fromEntries(Object.keys(AUFNAHMEN).map((id) => [id, aufnahme(id)])),
  schnittbild: medium('schnittbild', 'video', { duration: 6, hasAudio: false }),
  foto: medium('foto', 'image', { duration: 5 }),
  lied: medium('lied', 'audio', {
    duration: 200,
    redet: false,
    peaks: peaks(200, (zeit) => 0.4 + ((zeit * JE_SEKUNDE) % 15) / 40),
  }),
};

/** What lies in step on the timeline when somebody begins to cut, from the middle outwards. */
const DREHTAGE = {
  'zwei Kameras und ein Rekorder': ['kamera1', 'kamera2', 'rekorder'],
  'ein Interview mit zwei Ansteckmikrofonen': ['kamera1', 'kamera2', 'rekorder', 'ansteck1', 'ansteck2'],
  'ein Anruf zu viert': ['gastgeberin', 'gast1', 'gast2', 'gast3'],
} as const satisfies Record<string, readonly string[]>;

export type Drehtag = keyof typeof DREHTAGE;
export const ALLE_DREHTAGE = Object.keys(DREHTAGE) as Drehtag[];

/** The project of such a day. A short picture, a photo and a song wait beside what was recorded. */
export function drehtag(tag: Drehtag = 'zwei Kameras und ein Rekorder'): Projekt {
  const projekt = neuesProjekt();
  const tracks = [...projekt.tracks];
  // The second track for sound is called "Musik". Who needs one for a microphone takes it all the same.
  const frei = { video: ['v1', 'v2'], audio: ['a1', 'a2'] };
  const clips = DREHTAGE[tag].map((id) => {
    const { art, vorlauf } = AUFNAHMEN[id]!;
    const neue = frei[art].length ? null : { ...spurNeu(tracks, art), id: `spur_${id}` };
    if (neue) tracks.push(neue);
    const clip = medienClip(MEDIEN, MEDIEN[id]!, { trackId: neue?.id ?? frei[art].shift()!, start: 0 });
    return { ...clip, id, in: vorlauf, out: vorlauf + DAUER };
  });
  return { ...projekt, tracks, assets: MEDIEN, clips };
}

export const istAufnahme = ({ assetId }: Clip): boolean => assetId !== null && assetId in AUFNAHMEN;

/** The second of the talk that a recording plays at a time of the film. */
const redezeit = (clip: Clip, zeit: number): number =>
  quellZeitBei(clip, zeit - clip.start) - AUFNAHMEN[clip.assetId!]!.vorlauf;

/**
 * Where recordings play moments of the talk at once, for longer than `laenger`, that lie farther apart than `spiel`; null when
 * they are in step.
 */
export function ausDemTakt(
  { clips }: Pick<Projekt, 'clips'>,
  spiel = GLEICHLAUF,
  laenger = EIN_BILD,
): string | null {
  const aufnahmen = clips.filter(istAufnahme);
  const kanten = new Set(aufnahmen.flatMap((clip) => [clip.start, clipEnde(clip)]));
  const folge = [...kanten].sort((a, b) => a - b);
  for (const [i, bis] of folge.entries()) {
    const von = folge[i - 1];
    if (von === undefined || bis - von < laenger) continue;
    for (const anteil of [0.1, 0.5, 0.9]) {
      const zeit = von + (bis - von) * anteil;
      const da = aufnahmen.filter((clip) => clip.start <= zeit && clipEnde(clip) > zeit);
      const stellen = da.map((clip) => redezeit(clip, zeit));
      // What plays fast is further on by more seconds, but not heard earlier.
      const tempo = Math.max(1, ...da.map((clip) => tempoBeiZeit(clip, zeit - clip.start)));
      if (Math.max(...stellen) - Math.min(...stellen) <= spiel * tempo) continue;
      const liste = da.map((clip, k) => `${clip.assetId} auf ${clip.trackId}: ${stellen[k]!.toFixed(2)}`);
      return `bei ${zeit.toFixed(2)} s spielen ${liste.join(', ')}`;
    }
  }
  return null;
}

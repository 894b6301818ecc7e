import { kfListe } from '../../lib/keyframes/liste.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import {
  BAENDER,
  browserVerstaerkung,
  KOMPRESSOR,
  kompressorWerte,
  MITTENGUETE,
} from '../../lib/ton/klang.ts';

/** Equaliser, compressor and volume of one sound, one after another. */
export interface Klangkette {
  eingang: AudioNode;
  ausgang: AudioNode;
  /** Sets the chain to a clip's values; `lautstaerke` is a factor. */
  stellen(clip: Pick<Clip, 'eq' | 'kompressor'>, lautstaerke: number): void;
}

const ARTEN = { tief: 'lowshelf', mitte: 'peaking', hoch: 'highshelf' } as const;

/** Builds a chain that sounds as the export's filters do. */
export function klangketteBauen(kontext: BaseAudioContext): Klangkette {
  const baender = (['tief', 'mitte', 'hoch'] as const).map((name) => {
    const filter = new BiquadFilterNode(kontext, {
      type: ARTEN[name],
      frequency: BAENDER[name],
      Q: MITTENGUETE,
    });
    return { name, filter };
  });
  const { greifen, loslassen, knieDb } = KOMPRESSOR;
  const kompressor = new DynamicsCompressorNode(kontext, {
    attack: greifen,
    release: loslassen,
    knee: knieDb,
  });
  const verstaerker = new GainNode(kontext);
  const alle = [...baender.map(({ filter }) => filter), kompressor, verstaerker];
  alle.reduce((davor, danach) => davor.connect(danach) as typeof danach);

  return {
    eingang: alle[0]!,
    ausgang: verstaerker,
    stellen({ eq, kompressor: menge = 0 }, lautstaerke) {
      for (const { name, filter } of baender) filter.gain.value = eq?.[name] ?? 0;
      const an = menge > KOMPRESSOR.ab;
      const { schwelleDb, ratio, aufholen } = an
        ? kompressorWerte(menge)
        : { schwelleDb: 0, ratio: 1, aufholen: 1 };
      kompressor.threshold.value = schwelleDb;
      kompressor.ratio.value = ratio;
      verstaerker.gain.value = (lautstaerke * aufholen) / browserVerstaerkung(schwelleDb, ratio, knieDb);
    },
  };
}

/** Whether a clip's sound needs more than the volume of its element, which ends at that of the file. */
const tonKetteNoetig = (clip: Clip): boolean =>
  Object.values(clip.eq ?? {}).some((gain) => gain !== 0) ||
  (clip.kompressor ?? 0) > KOMPRESSOR.ab ||
  // Also if it gets that loud only later: a chain that comes while the sound plays is heard as a gap.
  Math.max(clip.volume, ...kfListe(clip, 'volume').map(({ v }) => v)) > 1;

let kontext: AudioContext | null = null;
/** The chain of each element that has ever needed one, until the element is released. */
const ketten = new Map<HTMLMediaElement, Klangkette | null>();

/** Lets a playing element sound as its clip wants it: through a chain if it needs one, else just as loud. */
export function klangSetzen(element: HTMLMediaElement, clip: Clip, lautstaerke: number): void {
  let kette = ketten.get(element);
  if (kette === undefined && tonKetteNoetig(clip)) {
    try {
      kontext ??= new AudioContext();
      kette = klangketteBauen(kontext);
      kontext.createMediaElementSource(element).connect(kette.eingang);
      kette.ausgang.connect(kontext.destination);
    } catch {
      kette = null;
    }
    ketten.set(element, kette);
  }
  element.volume = kette ? 1 : Math.min(1, lautstaerke);
  if (!kette) return;
  if (kontext?.state === 'suspended') kontext.resume().catch(() => {});
  kette.stellen(clip, lautstaerke);
}

/**
 * Forgets the chain of an element that is released. As long as its context runs, the browser keeps every element that
 * ever sounded through it, with all that listens to it; so the context goes with the last one.
 */
export function klangLoesen(element: HTMLMediaElement): void {
  const kette = ketten.get(element);
  if (!ketten.delete(element)) return;
  kette?.ausgang.disconnect();
  if (ketten.size > 0) return;
  kontext?.close().catch(() => {});
  kontext = null;
}

import { kfListe } from '../../lib/keyframes/liste.ts';
import { fileUrl, pfadAusUrl } from '../../lib/medien/adresse.ts';
import type { Clip, Medium } from '../../lib/projekt/typen.ts';
import {
  BAENDER,
  browserVerstaerkung,
  KOMPRESSOR,
  kompressorWerte,
  MITTENGUETE,
} from '../../lib/ton/klang.ts';
import { JE_SEITE, type Seitenmischung, seitenmischung } from '../../lib/ton/seiten.ts';

/** What one hears on each side, equaliser, compressor and volume of one sound, one after another. */
export interface Klangkette {
  eingang: AudioNode;
  ausgang: AudioNode;
  /** Sets the chain to a clip's values; `lautstaerke` is a factor. */
  stellen(clip: Pick<Clip, 'eq' | 'kompressor'>, lautstaerke: number, seiten?: Seitenmischung): void;
}

const ARTEN = { tief: 'lowshelf', mitte: 'peaking', hoch: 'highshelf' } as const;

/** Puts two channels onto two sides. */
function mischerBauen(kontext: BaseAudioContext) {
  // Also a sound with one channel comes in with two.
  const eingang = new GainNode(kontext, { channelCount: 2, channelCountMode: 'explicit' });
  const kanaele = new ChannelSplitterNode(kontext, { numberOfOutputs: 2 });
  const ausgang = new ChannelMergerNode(kontext, { numberOfInputs: 2 });
  eingang.connect(kanaele);
  const anteile = [0, 1].flatMap((seite) =>
    [0, 1].map((kanal) => {
      const anteil = new GainNode(kontext);
      kanaele.connect(anteil, kanal).connect(ausgang, 0, seite);
      return { anteil, seite, kanal };
    }),
  );
  const stellen = (mischung: Seitenmischung) => {
    for (const { anteil, seite, kanal } of anteile) anteil.gain.value = mischung[seite]![kanal]!;
  };
  return { eingang, ausgang, stellen };
}

/** Builds a chain that sounds as the export's filters do. */
export function klangketteBauen(kontext: BaseAudioContext): Klangkette {
  const mischer = mischerBauen(kontext);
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
  const alle = [mischer.ausgang, ...baender.map(({ filter }) => filter), kompressor, verstaerker];
  alle.reduce((davor, danach) => davor.connect(danach));

  return {
    eingang: mischer.eingang,
    ausgang: verstaerker,
    stellen({ eq, kompressor: menge = 0 }, lautstaerke, seiten = JE_SEITE) {
      mischer.stellen(seiten);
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

/** What is heard on each side, where the browser would do otherwise. A working copy has it already. */
function seitenVon({ src }: HTMLMediaElement, { path, seiten }: Medium): Seitenmischung | undefined {
  const wieImFilm = seitenmischung({ seiten });
  return wieImFilm && pfadAusUrl(src) === pfadAusUrl(fileUrl(path)) ? wieImFilm : undefined;
}

let kontext: AudioContext | null = null;
/** The chain of each element that has ever needed one, until the element is released. */
const ketten = new Map<HTMLMediaElement, Klangkette | null>();

/**
 * Lets a playing element sound as its file and its clip, if it has one, want it: through a chain if they need one, else
 * just as loud.
 */
export function klangSetzen(
  element: HTMLMediaElement,
  { medium, clip }: { medium: Medium; clip?: Clip },
  lautstaerke: number,
): void {
  const seiten = seitenVon(element, medium);
  let kette = ketten.get(element);
  if (kette === undefined && (seiten || (clip && tonKetteNoetig(clip)))) {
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
  kette.stellen(clip ?? {}, lautstaerke, seiten);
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

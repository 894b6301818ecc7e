import type { Tonprofilwerte } from '../medien/typen.ts';

/** A spoken word, in seconds of whatever time its caller counts in. */
export interface Satzwort {
  wort: string;
  von: number;
  bis: number;
}

/** Why a sentence ended. */
export type Satzgrund = 'satzzeichen' | 'pause' | 'tonhoehe' | 'ende';

/** A spoken sentence. */
export interface Satz {
  text: string;
  von: number;
  bis: number;
  worte: Satzwort[];
  /** Silence until the next word; 0 for the last sentence. */
  pauseDanach: number;
  grund: Satzgrund[];
}

/** A silence of this length always ends a sentence, and only after one may a passage end. */
export const SATZ_PAUSE = 0.7;
/** A shorter one ends it if the voice falls, too. */
const TONFALL_PAUSE = 0.35;
const TONFALL_HZ = 12;

type Tonhoehen = Pick<Tonprofilwerte, 'von' | 'schritt' | 'f0'>;

/** Mean pitch of the voiced windows in a span; 0 where nobody speaks. */
function tonhoehe({ von, schritt, f0 }: Tonhoehen, ab: number, bis: number): number {
  const stimmhaft = f0
    .slice(Math.max(0, Math.floor((ab - von) / schritt)), Math.max(0, Math.ceil((bis - von) / schritt)))
    .filter((hertz) => hertz > 0);
  return stimmhaft.reduce((summe, hertz) => summe + hertz, 0) / (stimmhaft.length || 1);
}

/** Whether the voice falls before a time, as it does at the end of a statement. */
export function tonhoeheFaellt(tonprofil: Tonhoehen | null | undefined, zeit: number): boolean {
  if (!tonprofil) return false;
  const zuletzt = tonhoehe(tonprofil, zeit - 0.5, zeit);
  const davor = tonhoehe(tonprofil, zeit - 1.5, zeit - 0.5);
  return zuletzt > 0 && davor > 0 && davor - zuletzt >= TONFALL_HZ;
}

/** Texts joined to one, without a blank before a mark. */
const verbunden = (worte: readonly Satzwort[]) =>
  worte
    .map(({ wort }) => wort)
    .join(' ')
    .replace(/\s+(?=[.,!?;:])/g, '')
    .trim();

/** Parts spoken words into sentences: by their marks, by silences, and by how the voice falls. */
export function saetzeBilden(worte: readonly Satzwort[], tonprofil?: Tonhoehen | null): Satz[] {
  const saetze: Satz[] = [];
  let anfang = 0;
  worte.forEach(({ wort, bis }, i) => {
    const danach = worte[i + 1];
    const pause = danach ? Math.max(0, danach.von - bis) : 0;
    const grund: Satzgrund[] = [];
    if (!danach) grund.push('ende');
    else {
      if (/[.!?]$/.test(wort.trim())) grund.push('satzzeichen');
      if (pause >= SATZ_PAUSE) grund.push('pause');
      else if (pause >= TONFALL_PAUSE && tonhoeheFaellt(tonprofil, bis)) grund.push('pause', 'tonhoehe');
    }
    if (!grund.length) return;
    const eigene = worte.slice(anfang, i + 1);
    saetze.push({
      text: verbunden(eigene),
      von: eigene[0]!.von,
      bis,
      worte: eigene,
      pauseDanach: pause,
      grund,
    });
    anfang = i + 1;
  });
  return saetze;
}

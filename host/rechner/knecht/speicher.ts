import { readFileSync } from 'node:fs';
import { freemem, platform } from 'node:os';

/** Memory that the model of 1.5 billion parameters needs: its measured peak and room for the editor beside it. */
const NOETIG = 4.0e9;
/** The part that doesn't grow with the model. */
const SOCKEL = 1.6e9;
const ANKER_B = 1.5;
const JE_MILLIARDE = (NOETIG - SOCKEL) / ANKER_B;
/** Smaller models than this are no help to anybody. */
const KLEINSTES_B = 0.4;

/** From here on, an old control group means that it has no limit. */
const OHNE_GRENZE = 1e15;

/** Reads a file of the system; null where there is none. */
type Lesen = (pfad: string) => string | null;

const lesen: Lesen = (pfad) => {
  try {
    return readFileSync(pfad, 'utf8').trim();
  } catch {
    return null;
  }
};

/** Memory that a model needs, by the size in its name. */
export function noetigFuer(name: string): number {
  const milliarden = Number(/(\d+(?:[.,]\d+)?)\s*b\b/i.exec(name)?.[1]?.replace(',', '.'));
  return milliarden > 0 ? SOCKEL + JE_MILLIARDE * milliarden : NOETIG;
}

/** What a container still allows us; null without a limit. What the kernel gives back at once counts as free. */
export function cgruppenRest(datei: Lesen = lesen): number | null {
  const rest = (grenze: number, belegt: string, statistik: string) => {
    const zwischen = /^(?:total_)?inactive_file (\d+)/m.exec(datei(statistik) ?? '')?.[1];
    const benutzt = Math.max(0, Number(datei(belegt) ?? 0) - Number(zwischen ?? 0));
    return Math.max(0, grenze - benutzt);
  };
  const wurzel = '/sys/fs/cgroup';
  const neu = datei(`${wurzel}/memory.max`);
  if (neu !== null && neu !== 'max')
    return rest(Number(neu), `${wurzel}/memory.current`, `${wurzel}/memory.stat`);

  const gruppe = /^\d+:memory:(.+)$/m.exec(datei('/proc/self/cgroup') ?? '')?.[1];
  if (!gruppe || gruppe === '/') return null;
  const ordner = `${wurzel}/memory${gruppe}`;
  const grenze = Number(datei(`${ordner}/memory.limit_in_bytes`) ?? 0);
  if (!(grenze > 0 && grenze < OHNE_GRENZE)) return null;
  return rest(grenze, `${ordner}/memory.usage_in_bytes`, `${ordner}/memory.stat`);
}

/** Memory that a model could take; null where the system doesn't tell. */
export function freierSpeicher(datei: Lesen = lesen): number | null {
  const verfuegbar = /^MemAvailable:\s*(\d+) kB/m.exec(datei('/proc/meminfo') ?? '')?.[1];
  const werte = [verfuegbar ? Number(verfuegbar) * 1024 : null, cgruppenRest(datei)].filter(
    (wert) => wert !== null,
  );
  if (werte.length > 0) return Math.min(...werte);
  return platform() === 'linux' ? null : freemem();
}

/** Bytes or billions as a number of billions. */
export const inMilliarden = (zahl: number): string => (zahl / 1e9).toFixed(1);

/** Why a model can't be loaded with so much memory free; null when it can. */
export function speichersatz(modell: string, frei: number | null): string | null {
  const braucht = noetigFuer(modell);
  if (frei === null || frei >= braucht) return null;
  const passt = Math.max(0, (frei - SOCKEL) / JE_MILLIARDE);
  const rat =
    passt >= KLEINSTES_B
      ? `Ein Modell bis etwa ${passt.toFixed(1)} Milliarden Parameter würde hier laufen. `
      : '';
  return (
    `Für das Sprachmodell ist zu wenig Arbeitsspeicher frei: ${inMilliarden(frei)} GB verfügbar, ` +
    `gebraucht werden rund ${inMilliarden(braucht)} GB. ${rat}Die Analyse läuft ohne seine Stimme weiter.`
  );
}

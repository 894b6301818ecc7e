import { execFileSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { freemem, platform } from 'node:os';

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

/** What macOS has free or gives back at once; its own word for free leaves out nearly all of that. */
export function freiAufMac(vmStat: string): number | null {
  const seite = Number(/page size of (\d+) bytes/.exec(vmStat)?.[1]);
  const seiten = [...vmStat.matchAll(/^Pages (?:free|inactive|speculative): +(\d+)/gm)];
  return seite && seiten.length ? seite * seiten.reduce((summe, [, zahl]) => summe + Number(zahl), 0) : null;
}

function vmStat(): string {
  try {
    return execFileSync('vm_stat', { encoding: 'utf8', timeout: 2000 });
  } catch {
    return '';
  }
}

/** Memory that a model or an export could take; null where the system doesn't tell. */
export function freierSpeicher(datei: Lesen = lesen): number | null {
  if (platform() === 'darwin') return freiAufMac(vmStat()) ?? freemem();
  const verfuegbar = /^MemAvailable:\s*(\d+) kB/m.exec(datei('/proc/meminfo') ?? '')?.[1];
  const werte = [verfuegbar ? Number(verfuegbar) * 1024 : null, cgruppenRest(datei)].filter(
    (wert) => wert !== null,
  );
  if (werte.length > 0) return Math.min(...werte);
  return platform() === 'linux' ? null : freemem();
}

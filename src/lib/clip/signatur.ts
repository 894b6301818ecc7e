import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Tempokurve } from '../tempo/kurve.ts';
import { jetzigeZeitachsen, zeitachseMit } from '../zeitachse/sequenzen.ts';
import { clipverzeichnis } from './finden.ts';

const gerundet = (zahl: number) => String(Math.round(zahl * 1000) / 1000);

/** A speed ramp as text: equal ramps have the same. */
export function kurvenSignatur(kurve: Tempokurve | undefined): string {
  if (!kurve?.length) return '-';
  return `tk${kurve.length}:${kurve.map((punkt) => punkt.map(gerundet).join(',')).join(';')}`;
}

/** The file behind an asset as text, which changes when other content takes its place. */
export function assetAbdruck(projekt: Pick<Projekt, 'assets'>, assetId: string | null): string {
  if (!assetId) return 'ohne';
  const medium = projekt.assets[assetId];
  if (!medium) return 'weg';
  const { path, inhaltAbdruck, sizeBytes } = medium;
  return [path, inhaltAbdruck && `i${inhaltAbdruck}`, sizeBytes > 0 && `b${sizeBytes}`]
    .filter(Boolean)
    .join('~');
}

/**
 * What a clip plays, as text: its file, the range and the tempo. Where it lies and how it looks doesn't count. Null
 * for a clip that the timeline `seqId` doesn't have, the first one if that is empty; null looks through all.
 */
export function clipSignatur(projekt: Projekt, clipId: string, seqId: string | null = null): string | null {
  const zeitachsen =
    seqId === null ? jetzigeZeitachsen(projekt) : [zeitachseMit(projekt, seqId || undefined)];
  const clip = zeitachsen.flatMap((eine) => (eine && clipverzeichnis(eine.clips).get(clipId)) ?? [])[0];
  if (!clip) return null;
  const { assetId, in: von, out, speed, type, tempoKurve } = clip;
  const teile = [assetId ?? '', von, out, speed || 1, type, kurvenSignatur(tempoKurve)];
  return [...teile, assetAbdruck(projekt, assetId)].join('|');
}

/** What is found out about a file only after it came, at the end of such a text. */
const BEFUNDE = /(~i[^~|]+)?(~b\d+)?$/;

/** Whether two such texts mean the same. What has only become known about a file in between is no change. */
export function spieltDasselbe(vorher: string, jetzt: string): boolean {
  const [ende, inhalt, groesse] = BEFUNDE.exec(vorher)!;
  const [neuesEnde, neuerInhalt, neueGroesse] = BEFUNDE.exec(jetzt)!;
  return (
    vorher.slice(0, vorher.length - ende.length) === jetzt.slice(0, jetzt.length - neuesEnde.length) &&
    (!inhalt || inhalt === neuerInhalt) &&
    (!groesse || groesse === neueGroesse)
  );
}

/** What a clip plays of its file, as text; measurements of its picture hold as long as it stays the same. */
export function quellSignatur({ assetId, in: von, out, speed, tempoKurve }: Clip): string {
  return [assetId || 'ohne', ...[von, out, speed || 1].map(gerundet), kurvenSignatur(tempoKurve)].join('|');
}

import { filmclips, sichtbareClips } from '../bild/filmclips.ts';
import { groesseText } from '../medien/text.ts';
import type { Clip, Projekt, Projekteinstellungen } from '../projekt/typen.ts';
import { letztesEnde } from '../tempo/dauer.ts';
import { dauerSek } from '../zeitachse/zeittext.ts';
import { filmgroesse } from './filmgroesse.ts';
import type { ExportFortschritt, Phasenzeiten } from './nutzlast.ts';
import { type Ausgabeformat, type Exportwahl, endung, exportausgabe } from './wahl.ts';

/** What the export does in each of its phases. */
export const exportPhasenWorte: Record<ExportFortschritt['phase'], string> = {
  vorbereiten: 'Medien nachsehen',
  aufbauen: 'Schnittplan aufbauen',
  rechnen: 'FFmpeg rechnet',
  fertig: 'Fertig',
};

const FORMEN = { '16:9': 16 / 9, '9:16': 9 / 16, '1:1': 1, '4:5': 4 / 5 };

/** What people call the shape of a frame. */
export function seitenverhaeltnisName(w: number, h: number): string {
  const form = Object.entries(FORMEN).find(([, verhaeltnis]) => Math.abs(w / h - verhaeltnis) <= 0.04);
  return form?.[0] ?? `${w}:${h}`;
}

/** Minutes and seconds: 3:07. */
export const minutenText = (sekunden: number): string =>
  `${Math.floor(sekunden / 60)}:${String(Math.floor(sekunden % 60)).padStart(2, '0')}`;

/** What a choice makes of a film of that length, in one line; also how large it gets, where that is known. */
export function zusammenfassung(wahl: Exportwahl, projekt: Projekteinstellungen, dauer: number): string {
  const ausgabe = exportausgabe(wahl, projekt, endung(wahl));
  const groesse = dauer > 0 && filmgroesse(ausgabe, dauer);
  return kurzfassung(wahl, ausgabe, dauer) + (groesse ? ` · etwa ${groesseText(groesse)}` : '');
}

function kurzfassung(
  { codec, ton, mode, crf, mbit }: Exportwahl,
  { width, height, fps }: Ausgabeformat,
  dauer: number,
): string {
  const laenge = `${minutenText(dauer)} min`;
  if (codec === 'audio') return `Nur Ton · ${ton.toUpperCase()} · ${laenge} · ganzes Projekt`;
  const format = codec === 'prores' ? 'ProRes 422 HQ' : codec.toUpperCase();
  const guete = mode === 'crf' ? `Qualität ${crf}` : `${mbit} Mbit/s`;
  return `${format} · ${width}×${height} · ${fps} fps · ${laenge} · ${guete} · ganzes Projekt`;
}

/** Below this share nobody can tell how long an export still takes. */
const ABSEHBAR = 3;

/** How long an export still takes that has come to `prozent` in so many seconds; empty while nobody can tell. */
export function restText(prozent: number, seit: number): string {
  if (prozent < ABSEHBAR) return '';
  const rest = (seit / prozent) * (100 - prozent);
  return rest < 60 ? `noch ${Math.round(rest)} s` : `noch ${Math.round(rest / 60)} min`;
}

/** Where the time of a finished export went. */
export function zeitenText({ vorbereiten, aufbauen, rechnen }: Phasenzeiten): string {
  const s = (ms: number) => dauerSek(ms / 1000);
  return `Medien nachsehen ${s(vorbereiten)} · Aufbau ${s(aufbauen)} · FFmpeg ${s(rechnen)}`;
}

/** How well a picture of that quality looks. */
export function guetewort(crf: number): string {
  if (crf <= 16) return 'sehr hoch';
  if (crf <= 20) return 'hoch';
  return crf <= 24 ? 'mittel' : 'klein';
}

/** Pixels of the short side by which a film may be smaller than its largest source without a word about it. */
const KAUM_KLEINER = 8;

/**
 * Short side of the largest film on the timeline that an output makes smaller; null when it makes none. Photos don't
 * count: nearly all are larger than any film.
 */
export function verschenkt(
  projekt: Pick<Projekt, 'clips' | 'tracks' | 'assets'>,
  { width, height }: { width: number; height: number },
): number | null {
  const kurz = ({ type, assetId }: Clip) => {
    const medium = type === 'media' ? projekt.assets[assetId ?? ''] : undefined;
    return medium?.kind === 'video' ? Math.min(medium.width, medium.height) : 0;
  };
  const groesste = sichtbareClips(projekt).reduce((bisher, clip) => Math.max(bisher, kurz(clip)), 0);
  return groesste > Math.min(width, height) + KAUM_KLEINER ? groesste : null;
}

/** Seconds of sound alone at the end that nobody takes for a mistake. */
const AUSKLANG = 2;

/** Seconds by which times differ that were meant to be the same. */
const EIN_BILD = 0.05;

/** Second from which a film stays black, since only sound or subtitles go on; null where that is no surprise. */
export function schwarzAb(projekt: Pick<Projekt, 'clips' | 'tracks' | 'assets'>): number | null {
  const gezeigte = sichtbareClips(projekt);
  const ende = letztesEnde(gezeigte.filter(({ istUntertitel }) => !istUntertitel));
  const nochText = letztesEnde(gezeigte) > ende + EIN_BILD;
  const nochTon = letztesEnde(filmclips(projekt)) > ende + AUSKLANG;
  return ende > 0 && (nochText || nochTon) ? ende : null;
}

const BESSER = [
  { ab: 2100, wert: 2160, text: 'Auf 4K stellen' },
  { ab: 1400, wert: 1440, text: 'Auf 1440p stellen' },
  { ab: 0, wert: 1080, text: 'Auf 1080p stellen' },
] as const;

/** The resolution that a source of that size deserves; null when the output already has as much. */
export function bessereAufloesung(quelle: number, { width, height }: { width: number; height: number }) {
  const besser = BESSER.find(({ ab }) => quelle >= ab);
  return besser && besser.wert > Math.min(width, height) ? besser : null;
}

import { alsDateiname } from '../medien/dateiname.ts';
import { ohneEndung } from '../medien/pfad.ts';
import { UNBENANNT } from '../projekt/neu.ts';
import type { Projekt, Projekteinstellungen } from '../projekt/typen.ts';
import { untertitelSrt, untertitelspuren } from '../untertitel/srt.ts';
import { spurKuerzel } from '../zeitachse/masse.ts';
import { HAUPT_NAME, offenerEintrag } from '../zeitachse/sequenzen.ts';
import { EXPORT_ENDUNGEN } from './endung.ts';
import type { Exportausgabe } from './nutzlast.ts';
import { type Exportvorlage, passendeVorlage, type Vorlagenname, vorlageMit } from './tabelle.ts';

/** Short sides that an output can be told to have. */
export const AUFLOESUNGEN = [2160, 1440, 1080, 720] as const;
const BILDRATEN = [24, 25, 30, 50, 60];
/** Frame rates that an output can be told to have: the usual ones and the project's. */
export const bildratenFuer = ({ fps }: Projekteinstellungen): number[] =>
  [...new Set([...BILDRATEN, fps])].sort((a, b) => a - b);

/** Everything that can be chosen for an export but its place. */
export interface Exportwahl {
  vorlage: Vorlagenname;
  codec: Exportvorlage['codec'];
  preset: NonNullable<Exportausgabe['preset']>;
  mode: NonNullable<Exportausgabe['mode']>;
  crf: number;
  /** Mbit/s of the picture, unless it goes by quality. */
  mbit: number;
  /** `auto` is the size of the preset, else of the project. */
  aufloesung: 'auto' | (typeof AUFLOESUNGEN)[number];
  /** 0 is the rate of the preset, else of the project. */
  fps: number;
  ton: 'm4a' | 'wav';
  /** Subtitles as a file of their own beside the film. */
  srt: boolean;
  /** Name of the hardware encoder; empty for the processor. */
  beschleunigung: string;
}

const UEBLICHE_GUETE = 18;

/** What stands in the export dialog when it opens. */
export const ersteWahl = (projekt: Projekteinstellungen): Exportwahl => ({
  vorlage: passendeVorlage(projekt),
  codec: 'h264',
  preset: 'medium',
  mode: 'crf',
  crf: UEBLICHE_GUETE,
  mbit: 16,
  aufloesung: 'auto',
  fps: 0,
  ton: 'm4a',
  srt: false,
  beschleunigung: '',
});

/** The choice after a click on a preset; speed, bit rate, encoder and kind of sound stay. */
export function mitVorlage(wahl: Exportwahl, vorlage: Vorlagenname): Exportwahl {
  const { codec, crf } = vorlageMit(vorlage);
  return { ...wahl, vorlage, codec, crf, aufloesung: 'auto', fps: 0, mode: 'crf' };
}

/** The choice with another format. A preset for sound alone leaves no quality, and 0 would mean a lossless film. */
export const mitFormat = (wahl: Exportwahl, codec: Exportwahl['codec']): Exportwahl => ({
  ...wahl,
  codec,
  crf: codec === 'audio' ? wahl.crf : wahl.crf || UEBLICHE_GUETE,
});

/** Size and rate of a film. */
export type Ausgabeformat = Pick<Projekteinstellungen, 'width' | 'height' | 'fps'>;

/** Encoders take only even sizes. */
const gerade = (wert: number) => Math.max(2, 2 * Math.round(wert / 2));

/** The size with a given short side and the shape of another one. */
export function aufKurzeSeite(breite: number, hoehe: number, kurzeSeite: number): { w: number; h: number } {
  const faktor = kurzeSeite / Math.min(breite, hoehe);
  return { w: gerade(breite * faktor), h: gerade(hoehe * faktor) };
}

/** Size and rate of the film. */
export function ausgabeformat(wahl: Exportwahl, projekt: Projekteinstellungen): Ausgabeformat {
  const vorlage = vorlageMit(wahl.vorlage);
  const [w, h] = [vorlage.w || projekt.width, vorlage.h || projekt.height];
  const kurz = wahl.aufloesung === 'auto' ? (wahl.vorlage === '4k' ? 2160 : Math.min(w, h)) : wahl.aufloesung;
  const mass = aufKurzeSeite(w, h, kurz);
  return { width: mass.w, height: mass.h, fps: wahl.fps || vorlage.fps || projekt.fps };
}

/** What the host is told to make. */
export function exportausgabe(wahl: Exportwahl, projekt: Projekteinstellungen, path: string): Exportausgabe {
  const { codec, preset, mode, crf, mbit, beschleunigung } = wahl;
  return {
    ...ausgabeformat(wahl, projekt),
    path,
    codec,
    preset,
    mode,
    crf,
    beschleunigung,
    bitrate: Math.round(mbit * 1000),
    audioBitrate: vorlageMit(wahl.vorlage).ab,
  };
}

/** The ending of the file that a choice makes. */
export const endung = ({ codec, ton }: Pick<Exportwahl, 'codec' | 'ton'>): string =>
  codec === 'audio' ? `.${ton}` : EXPORT_ENDUNGEN[codec][0]!;

/** A subtitle file beside a film. */
export interface Untertitelbeilage {
  pfad: string;
  text: string;
}

/** The subtitles of a film as files of their own, if the choice wants any. Several tracks give a file each. */
export function untertitelNeben(
  film: string,
  { srt, codec }: Pick<Exportwahl, 'srt' | 'codec'>,
  projekt: Pick<Projekt, 'clips' | 'tracks'>,
): Untertitelbeilage[] {
  if (!srt || codec === 'audio') return [];
  const name = ohneEndung(film);
  const spuren = untertitelspuren(projekt);
  return spuren.map(({ spur, clips }) => ({
    pfad: `${name}${spuren.length > 1 ? `.${spurKuerzel(spur)}` : ''}.srt`,
    text: untertitelSrt(clips),
  }));
}

/** A name that also other editing programs take: each run of other characters becomes one underscore. */
export const einfacherName = (name: string): string =>
  alsDateiname(name, { ohne: /[^\w\-. ]+/g, ersatz: '_' });

/** The file name that an export has until the user gives it another, without its ending. */
export function vorgabename(projekt: Projekt): string {
  const offene = offenerEintrag(projekt)?.name;
  // One in another format is called after its project.
  const nenntProjekt = offene !== HAUPT_NAME && `${offene} `.startsWith(`${projekt.name} `);
  // Timelines are called the same in many projects, whose films would replace each other.
  const namen = [
    nenntProjekt || (projekt.name === UNBENANNT && offene) ? '' : projekt.name,
    offene === HAUPT_NAME ? '' : offene,
  ];
  return alsDateiname(namen.filter(Boolean).join(' '), { ersatz: '_' }) || 'Export';
}

/** The typed file name without its ending, and without what no file name can have. */
export function exportname(getippt: string, projekt: Projekt): string {
  const ohneEndung = getippt.replace(/\.(mp4|mov|m4a|wav)$/i, '');
  return alsDateiname(ohneEndung, { ersatz: '_' }) || vorgabename(projekt);
}

/** A place in a folder, written as the folder is. */
export const imOrdner = (ordner: string, datei: string): string =>
  `${ordner.replace(/[\\/]$/, '')}${ordner.includes('\\') ? '\\' : '/'}${datei}`;

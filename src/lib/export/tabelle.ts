import type { Projekteinstellungen } from '../projekt/typen.ts';
import type { Exportausgabe } from './nutzlast.ts';

export type Vorlagenname =
  'projekt' | 'h264' | 'h265' | 'prores' | 'tiktok' | 'youtube' | 'instagram' | '4k' | 'audio';

/** What a click on a tile of the export dialog sets; a size or rate of 0 is the project's. */
export interface Exportvorlage {
  key: Vorlagenname;
  name: string;
  info: string;
  /** Whom the tile's name could lead astray. */
  rat?: string;
  /** Stands on the tile in place of a picture. */
  gross?: string;
  w: number;
  h: number;
  fps: number;
  codec: Exclude<Exportausgabe['codec'], 'aeUebergabe'>;
  crf: number;
  /** Of the sound, in kbit/s. */
  ab: number;
}

const PROJEKT = { w: 0, h: 0, fps: 0 };

/** The presets of the export dialog in the order of their tiles. */
export const exportVorlagen: readonly Exportvorlage[] = [
  {
    key: 'projekt',
    name: 'Eigener Export',
    info: 'wie das Projekt',
    ...PROJEKT,
    codec: 'h264',
    crf: 18,
    ab: 256,
  },
  {
    key: 'h264',
    name: 'H.264 Master',
    info: 'mp4',
    gross: 'H.264',
    ...PROJEKT,
    codec: 'h264',
    crf: 16,
    ab: 320,
  },
  {
    key: 'h265',
    name: 'H.265 Master',
    info: 'mp4, kleiner',
    gross: 'H.265',
    ...PROJEKT,
    codec: 'h265',
    crf: 18,
    ab: 320,
  },
  {
    key: 'prores',
    name: 'ProRes 422 HQ',
    info: 'mov, Schnitt',
    gross: 'ProRes',
    ...PROJEKT,
    codec: 'prores',
    crf: 16,
    ab: 320,
  },
  {
    key: 'tiktok',
    name: 'TikTok 1080p',
    info: '9:16',
    w: 1080,
    h: 1920,
    fps: 30,
    codec: 'h264',
    crf: 18,
    ab: 256,
  },
  {
    key: 'youtube',
    name: 'YouTube 1080p',
    info: '16:9',
    w: 1920,
    h: 1080,
    fps: 30,
    codec: 'h264',
    crf: 17,
    ab: 256,
  },
  {
    key: 'instagram',
    name: 'Instagram Reels',
    info: '4:5',
    rat: 'Für einen Film in 9:16 nimm „TikTok 1080p".',
    w: 1080,
    h: 1350,
    fps: 30,
    codec: 'h264',
    crf: 18,
    ab: 256,
  },
  { key: '4k', name: '4K Master', info: 'H.265', ...PROJEKT, codec: 'h265', crf: 16, ab: 320 },
  { key: 'audio', name: 'Nur Audio', info: 'AAC / WAV', ...PROJEKT, codec: 'audio', crf: 0, ab: 256 },
];

export const vorlageMit = (key: Vorlagenname): Exportvorlage =>
  exportVorlagen.find((vorlage) => vorlage.key === key)!;

/** Shapes of two frames that differ by less than this look the same. */
const GLEICHE_FORM = 0.02;

type Mass = Pick<Projekteinstellungen, 'width' | 'height'>;

/** Whether a film of this size shows the whole project without bars. */
export const gleicheForm = (a: Mass, b: Mass): boolean =>
  Math.abs(a.width / a.height - b.width / b.height) <= GLEICHE_FORM;

/** The preset that suits a project: that of a place with its shape, else its own format. */
export const passendeVorlage = (projekt: Mass): Vorlagenname =>
  exportVorlagen.find(({ w, h }) => w > 0 && gleicheForm({ width: w, height: h }, projekt))?.key ?? 'projekt';

import { begrenzt } from '../begrenzt.ts';
import { linienAusdruck } from '../linienzug.ts';
import type { Quellfarbe } from '../projekt/farbtypen.ts';
import { jeKanal } from './farbe.ts';
import { gamutMatrix, gamutWirkt } from './gamuts.ts';
import type { Farbfunktion } from './knotenfunktion.ts';
import { LOG_PROFILE, logFunktion, logPunkte } from './logkurven.ts';
import { type Farbwuerfel, WUERFEL_N, wuerfelAus } from './wuerfel.ts';

/** Everything is graded, drawn and exported in Rec. 709; here each file's colours get there. */

/** Whether a transfer curve is one of high dynamic range. */
export const istHdr = (transfer: string): boolean => transfer === 'smpte2084' || transfer === 'arib-std-b67';

/** Whether a transfer curve is the log curve of a camera. */
export const istLog = (transfer: string): boolean => LOG_PROFILE.some(({ id }) => id === transfer);

/** Brightness in nits that HDR material gives to ordinary white. */
const WEISS_NITS = 203;

/** Names of the recorded values as FFmpeg's scaler and its colour converter have them. */
const MATRIX: Record<string, string> = { bt601: 'smpte170m', bt2020nc: 'bt2020' };
/** Primaries that anybody could tell from those of Rec. 709. Browsers convert these too. */
const PRIMAER_Z: Record<string, string> = { bt2020: '2020', smpte432: 'smpte432' };

/** Whether ordinary video has more colours than Rec. 709. */
export const istWeit = ({ primaer }: Pick<Quellfarbe, 'primaer'>): boolean => primaer in PRIMAER_Z;

/** The matrix of a file that has none, since it holds red, green and blue themselves. */
export const RGB_MATRIX = 'gbr';

/**
 * How FFmpeg's scaler has to read the numbers of a file: some decoders tell something else than the file. Told a matrix for
 * RGB, version 7 changes its colours.
 */
export const gelesenAls = ({ matrix, bereich }: Pick<Quellfarbe, 'matrix' | 'bereich'>): string =>
  `${matrix === RGB_MATRIX ? '' : `in_color_matrix=${MATRIX[matrix] ?? 'bt709'}:`}in_range=${bereich}`;

/**
 * Lets the scaler change the size alone. From version 7 on FFmpeg would otherwise bring the colours to those of the film
 * there already, and once more afterwards.
 */
export function farbtreu(farbe: Pick<Quellfarbe, 'matrix' | 'bereich'>): string {
  const gelesen = gelesenAls(farbe);
  return `${gelesen}:${gelesen.replaceAll('in_', 'out_')}`;
}

/** The colours of the project. */
const VIDEO = { matrix: 'bt709', bereich: 'tv' } as const;

/** Formats without a range of their own: those of a JPEG would stay full. */
const VIDEOFORMATE = `format=${['420', '422', '444'].map((art) => `yuv${art}p|yuv${art}p10`).join('|')}`;

/**
 * Threads of FFmpeg's scaler. Before version 7 each does most of the work again: eight take three times the processor
 * time of two, and longer.
 */
export const ZU_ZWEIT = 'threads=2';

/** By default the scaler is off by up to 5 of 255 when it changes colours. */
export const GENAU = `flags=bicubic+accurate_rnd+full_chroma_int:${ZU_ZWEIT}`;

/** HDR to ordinary video: highlights are drawn in softly, everything else stays as bright as it is. */
export function hdrFilter({ transfer, bereich }: Pick<Quellfarbe, 'transfer' | 'bereich'>): string[] {
  return [
    // Many cameras tag the transfer alone, and without the other tags zscale finds no way to convert.
    `setparams=color_primaries=bt2020:color_trc=${transfer}:colorspace=bt2020nc`,
    `zscale=tin=${transfer}:min=bt2020nc:pin=bt2020:rin=${bereich === 'pc' ? 'full' : 'tv'}:t=linear:npl=${WEISS_NITS}`,
    'format=gbrpf32le',
    'zscale=p=bt709',
    'tonemap=tonemap=mobius:desat=0',
    'zscale=t=bt709:m=bt709:r=tv',
  ];
}

/** Steps in which FFmpeg follows a log curve. */
const LOGSTUFEN = 96;

/** The colours of a file without what only its camera knows: the log curve and the gamut. */
export const ohneKamera = (farbe: Quellfarbe): Quellfarbe =>
  istHdr(farbe.transfer) ? farbe : { ...farbe, transfer: 'bt709', gamut: undefined };

/** Filters that bring the colours of a camera to those of the project; none for a file without such. */
export function kameraFilter({ transfer, gamut }: Quellfarbe): string[] {
  if (istHdr(transfer) || (!istLog(transfer) && !gamutWirkt(gamut))) return [];
  const kurve = istLog(transfer)
    ? `'maxval*(${linienAusdruck(logPunkte(transfer, LOGSTUFEN), '(val/maxval)')})'`
    : null;
  const namen = ['rr', 'rg', 'rb', 'gr', 'gg', 'gb', 'br', 'bg', 'bb'];
  const mischer = gamutWirkt(gamut)
    ? [
        `colorchannelmixer=${gamutMatrix(gamut)
          .map((wert, i) => `${namen[i]}=${wert.toFixed(5)}`)
          .join(':')}`,
      ]
    : [];
  // A log curve spreads few levels over much light: eight bits would show as bands.
  return ['format=gbrap16le', ...(kurve ? [`lutrgb=r=${kurve}:g=${kurve}:b=${kurve}`] : []), ...mischer];
}

/**
 * FFmpeg filters that bring a file's pictures to a size and to the colours of the project: ordinary video of Rec. 709,
 * or with `rgb` plain RGB. `groesse` is written as the scaler takes it, as in "-2:320".
 */
export function eingangsKette(farbe: Quellfarbe, groesse: string, rgb: boolean): string[] {
  const { transfer, primaer, matrix, bereich } = farbe;
  const gelesen = `scale=${groesse}:${gelesenAls(farbe)}:${GENAU}`;
  const fertig = rgb ? [`scale=${gelesenAls(VIDEO)}:${GENAU}`, 'format=gbrap'] : [VIDEOFORMATE];
  // Small pictures are converted faster, and nobody sees which came first.
  if (istHdr(transfer)) {
    // Asked for RGB, the converter would cut off bright colours in another way than for video.
    const video = rgb ? ['format=yuv444p10'] : [];
    return [`scale=${groesse}:${farbtreu(farbe)}:${GENAU}`, ...hdrFilter(farbe), ...video, ...fertig];
  }
  const kamera = kameraFilter(farbe);
  if (kamera.length > 0) return [gelesen, ...kamera];
  const weit = PRIMAER_Z[primaer];
  if (weit) {
    return [
      `${gelesen}:out_color_matrix=bt709:out_range=tv`,
      rgb ? 'format=yuva444p' : VIDEOFORMATE,
      `zscale=min=709:pin=${weit}:tin=709:rin=limited:m=709:p=709:t=709:r=limited`,
      ...fertig,
    ];
  }
  if (rgb) return [gelesen, 'format=gbrap'];
  // The scaler leaves a picture alone only if nobody mentions colours.
  const schonSo = matrix === VIDEO.matrix && bereich === VIDEO.bereich;
  return [
    schonSo ? `scale=${groesse}:${GENAU}` : `${gelesen}:out_color_matrix=bt709:out_range=tv`,
    VIDEOFORMATE,
  ];
}

/** Light up to this stays apart where a grade can bring it back: the brightest that a camera records. */
const HELLSTES_LICHT = 64;

/** The colours of a camera in those of the project. Without `reserve` whatever is brighter than white is white. */
export function eingangsFunktion({ transfer, gamut }: Quellfarbe, reserve = false): Farbfunktion {
  const hoechstens = reserve ? HELLSTES_LICHT : 1;
  const kurve = logFunktion(transfer, hoechstens) ?? ((wert: number) => wert);
  const m = gamutMatrix(gamut ?? '');
  return (...farbe) => {
    const [r, g, b] = jeKanal(farbe, kurve);
    return jeKanal([0, 3, 6], (k) => begrenzt(m[k]! * r + m[k + 1]! * g + m[k + 2]! * b, 0, hoechstens));
  };
}

/** The colours of a camera as they are, with all of their levels: for a grade that reads them itself. */
export const rohKette = (farbe: Quellfarbe, groesse: string): string[] => [
  `scale=${groesse}:${gelesenAls(farbe)}:${GENAU}`,
  'format=gbrap16le',
];

const wuerfel = new Map<string, Farbwuerfel>();

/**
 * The same for the monitor, as a colour cube with `n` points an axis; null when the browser shows the colours right by
 * itself. It shows HDR in its own way.
 */
export function eingangsWuerfel(farbe: Quellfarbe, n = WUERFEL_N): Farbwuerfel | null {
  const { transfer, gamut } = farbe;
  if (!istLog(transfer) && !gamutWirkt(gamut)) return null;
  const name = `${transfer}|${gamut}|${n}`;
  const neuer = wuerfel.get(name) ?? wuerfelAus(eingangsFunktion(farbe), n);
  wuerfel.set(name, neuer);
  return neuer;
}

const filter = new Map<string, string>();

/** The same as a CSS filter, for plain pictures and players of a file; undefined where none is needed. */
export function eingangsFilter(farbe: Quellfarbe | undefined): string | undefined {
  const { transfer = '', gamut } = farbe ?? {};
  if (!istLog(transfer) && !gamutWirkt(gamut)) return undefined;
  const name = `${transfer}|${gamut}`;
  let fertiger = filter.get(name);
  if (!fertiger) {
    const werte = logPunkte(transfer, LOGSTUFEN).map(([, y]) => y);
    const kurven = ['R', 'G', 'B'].map((k) => `<feFunc${k} type="table" tableValues="${werte.join(' ')}"/>`);
    const zeilen = gamutMatrix(gamut ?? '').map((wert, i) => wert.toFixed(5) + (i % 3 === 2 ? ' 0 0' : ''));
    const stufen = [
      werte.length > 0 && `<feComponentTransfer>${kurven.join('')}</feComponentTransfer>`,
      gamutWirkt(gamut) && `<feColorMatrix values="${zeilen.join(' ')} 0 0 0 1 0"/>`,
    ];
    const svg = `<svg xmlns="http://www.w3.org/2000/svg"><filter id="f" color-interpolation-filters="sRGB" x="0" y="0" width="1" height="1">${stufen.filter(Boolean).join('')}</filter></svg>`;
    fertiger = `url("data:image/svg+xml,${encodeURIComponent(svg)}#f")`;
    filter.set(name, fertiger);
  }
  return fertiger;
}

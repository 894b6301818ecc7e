import { prozentText } from '../anzeige/werte.ts';
import { ergaenzt } from './gradewerte.ts';

/** Noise reduction of a clip's picture. The sound has one of its own. */
export type Bildrauschen = typeof RAUSCHEN_STANDARD;

export const RAUSCHEN_STANDARD = { raum: 0, zeit: 0, farbe: 0.5, nachschaerfen: 0 };

export const RAUSCH_FELDER = [
  {
    id: 'raum',
    name: 'Räumlich',
    hilfe: 'Glättet körniges Rauschen innerhalb eines Bildes. Zu viel davon macht Haut wächsern.',
  },
  {
    id: 'zeit',
    name: 'Zeitlich',
    hilfe:
      'Mittelt über benachbarte Bilder. Sehr wirksam bei ruhigen Einstellungen, zieht bei schnellen Bewegungen Schlieren.',
  },
  {
    id: 'farbe',
    name: 'Farbanteil',
    hilfe:
      'Wie viel stärker Farbrauschen gemindert wird als Helligkeitsrauschen. Farbrauschen fällt mehr auf und lässt sich stärker mindern.',
  },
  {
    id: 'nachschaerfen',
    name: 'Nachschärfen',
    hilfe: 'Holt nach dem Entrauschen etwas Zeichnung zurück.',
  },
] as const satisfies readonly { id: keyof Bildrauschen; name: string; hilfe: string }[];

/** Below this nothing can be seen. */
const WIRKT_AB = 0.001;

/** Completes stored settings. */
export const entrauschenWerte = (stand?: Partial<Bildrauschen> | null): Bildrauschen =>
  ergaenzt(RAUSCHEN_STANDARD, stand);

/** Whether settings change the picture. */
export const entrauschenAktiv = ({ raum, zeit, nachschaerfen }: Bildrauschen): boolean =>
  Math.max(raum, zeit, nachschaerfen) > WIRKT_AB;

/** A number as filters take it. */
const zahl = (wert: number) => String(Math.round(wert * 1000) / 1000);
/** The denoiser reads 0 as "as usual". */
const staerke = (wert: number) => zahl(Math.max(0.001, wert));

/** The FFmpeg filters that do what the settings say. */
export function entrauschenFilter({ raum, zeit, farbe, nachschaerfen }: Bildrauschen): string[] {
  const farbig = 0.6 + 1.4 * farbe;
  const [a, c] = [10 * raum, 12 * zeit];
  return [
    ...(Math.max(raum, zeit) > WIRKT_AB
      ? [`hqdn3d=${[a, a * farbig, c, c * farbig].map(staerke).join(':')}`]
      : []),
    ...(nachschaerfen > WIRKT_AB ? [`unsharp=5:5:${zahl(1.2 * nachschaerfen)}:5:5:0`] : []),
  ];
}

/** Says what the settings do. */
export function entrauschenText(werte: Bildrauschen): string {
  if (!entrauschenAktiv(werte)) return 'Aus — das Bild wird nicht angefasst.';
  const teile = Object.entries({
    räumlich: werte.raum,
    zeitlich: werte.zeit,
    nachgeschärft: werte.nachschaerfen,
  })
    .filter(([, wert]) => wert > WIRKT_AB)
    .map(([wort, wert]) => `${wort} ${prozentText(wert)}`);
  const warnung =
    werte.zeit > WIRKT_AB
      ? ' Die zeitliche Minderung mittelt über benachbarte Bilder — bei schnellen Bewegungen kann sie Schlieren ziehen.'
      : '';
  return `${teile.join(', ')}.${warnung}`;
}

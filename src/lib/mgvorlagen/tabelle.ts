/*
 * Holds the ready-made animated compositions as data, together with the lookups for a template and
 * its default texts. mgClips calls a template's `teile` with the texts and the colour, and makes
 * one clip of each part that comes back, scaled about `anker`. Keyframe times count from the
 * part's own start: 4.35 in a part with `ab` 0.22 is 4.57 in the template. Keyframes past the
 * middle of a part are tied to the clip's end, so an entry has to be over before the middle and an
 * exit has to begin after it.
 */
import { AUSLAUFEND, bahn, federnd, HEREIN, SCHRUMPFEN, WACHSEN, WEICH } from './bahn.ts';
import type { MgVorlagenEintrag } from './typen.ts';

/** Colour of bars, lines and arrows until the user chooses one. */
export const AKZENTFARBE = '#e0913a';

/**
 * Shared by both lower thirds. The keys must be the names that their `teile` take apart; the types
 * don't tie the two together, and a renamed key would leave the text at its fallback ''.
 */
const WER: MgVorlagenEintrag['felder'] = [
  { key: 'name', name: 'Name', standard: 'Vorname Nachname' },
  { key: 'rolle', name: 'Funktion', standard: 'Was die Person macht' },
];

/** The motion graphics templates in display order. Everything in them is meant for a frame of 1920 × 1080. */
export const MG_VORLAGEN: readonly MgVorlagenEintrag[] = [
  {
    id: 'bb-klassisch',
    name: 'Bauchbinde klassisch',
    gruppe: 'Bauchbinde',
    dauer: 5,
    anker: [0.09, 0.8],
    hinweis:
      'Balken fährt von links ein, Name und Funktion steigen nacheinander auf. Fährt am Ende wieder hinaus.',
    felder: WER,
    // The bar starts and ends 0.52 to the left of its resting place 0.28, with its centre at
    // -0.24. Half its length is 432 of 1920 pixels, or 0.225, so its right edge lies at -0.015,
    // just outside the frame; a longer bar would need a longer way. Both texts have faded at 4.57
    // (0.22 + 4.35 and 0.34 + 4.23), before the bar is out at 4.8.
    teile: ({ name = '', rolle = '' }, farbe) => [
      {
        ab: 0,
        ebene: 0,
        label: 'Bauchbinde Balken',
        sticker: {
          zeichen: 'strecke',
          farbe,
          groesse: 0.5,
          laenge: 0.8,
          strichstaerke: 0.16,
          deckkraft: 0.92,
          x: 0.28,
          y: 0.78,
        },
        kf: {
          posX: bahn([0, -0.52], HEREIN, [0.5, 0], [4.2, 0], WEICH, [4.8, -0.52]),
          opacity: bahn([0, 0], WEICH, [0.22, 1], [5, 1]),
        },
        vfx: [{ art: 'schatten', werte: { abstand: 0.012, winkel: 70, weich: 0.016, deckkraft: 0.45 } }],
      },
      {
        ab: 0.22,
        ebene: 1,
        label: 'Bauchbinde Name',
        text: { content: name, size: 54, align: 'left', x: 0.09, y: 0.755, weight: 800, shadow: true },
        kf: {
          posX: bahn([0, -0.05], WEICH, [0.42, 0], [4.78, 0]),
          opacity: bahn([0, 0], WEICH, [0.3, 1], [3.9, 1], AUSLAUFEND, [4.35, 0]),
        },
      },
      {
        ab: 0.34,
        ebene: 2,
        label: 'Bauchbinde Funktion',
        text: { content: rolle, size: 32, align: 'left', x: 0.09, y: 0.825, weight: 500, shadow: true },
        kf: {
          posX: bahn([0, -0.05], WEICH, [0.42, 0], [4.66, 0]),
          opacity: bahn([0, 0], WEICH, [0.3, 0.88], [3.8, 0.88], AUSLAUFEND, [4.23, 0]),
        },
      },
    ],
  },
  {
    id: 'bb-modern',
    name: 'Bauchbinde modern',
    gruppe: 'Bauchbinde',
    dauer: 5,
    anker: [0.09, 0.8],
    hinweis:
      'Akzentstrich wächst auf, der Text kommt Wort für Wort. Ruhiger und schlanker als die klassische.',
    felder: WER,
    // The name has full opacity from its first moment because its animator brings in the words; a
    // fade on top would hide the first ones. The exits are matched across the different starts:
    // name and function both fade from 4.28 to 4.78 (0.18 + 4.1 and 0.38 + 3.9), while the line
    // shrinks from 4.3 to 4.8. Whoever changes an `ab` has to shift that part's exit keyframes the
    // other way.
    teile: ({ name = '', rolle = '' }, farbe) => [
      {
        ab: 0,
        ebene: 0,
        label: 'Akzentstrich',
        sticker: { zeichen: 'linie', farbe, groesse: 0.13, drehung: 90, deckkraft: 1, x: 0.085, y: 0.8 },
        kf: { scale: bahn([0, 0.02], WACHSEN, [0.42, 1], [4.3, 1], SCHRUMPFEN, [4.8, 0.02]) },
      },
      {
        ab: 0.18,
        ebene: 1,
        label: 'Name',
        text: {
          content: name,
          size: 52,
          align: 'left',
          x: 0.105,
          y: 0.762,
          weight: 700,
          shadow: true,
          animator: 'wortAuf',
        },
        kf: { opacity: bahn([0, 1], [4.1, 1], WEICH, [4.6, 0]) },
      },
      {
        ab: 0.38,
        ebene: 2,
        label: 'Funktion',
        text: {
          content: rolle,
          size: 29,
          align: 'left',
          x: 0.105,
          y: 0.828,
          weight: 400,
          shadow: true,
        },
        kf: {
          posY: bahn([0, 0.018], WEICH, [0.4, 0], [4.4, 0]),
          opacity: bahn([0, 0], WEICH, [0.35, 0.85], [3.9, 0.85], AUSLAUFEND, [4.4, 0]),
        },
      },
    ],
  },
  {
    id: 'titel-gross',
    name: 'Titelkarte groß',
    gruppe: 'Titel',
    dauer: 4,
    anker: [0.5, 0.5],
    hinweis: 'Großer Titel, der mit Überschwingen hereinkommt, darunter eine Zeile, die aufsteigt.',
    felder: [
      { key: 'titel', name: 'Titel', standard: 'DEIN TITEL' },
      { key: 'unter', name: 'Unterzeile', standard: 'Die Zeile darunter' },
    ],
    // The title grows from 0.72 beyond its full size and settles at 0.52 seconds; on the way out
    // it swells to 1.06 while it fades. Line and subtitle follow at 0.35 and 0.55, yet everything
    // leaves together: the title from 3.4 to 3.9, the line from 3.4 to 3.85, the subtitle from
    // 3.35 to 3.85. The chosen colour goes to the line alone.
    teile: ({ titel = '', unter = '' }, farbe) => [
      {
        ab: 0,
        ebene: 0,
        label: 'Titel',
        text: {
          content: titel,
          size: 104,
          align: 'center',
          x: 0.5,
          y: 0.44,
          weight: 900,
          uppercase: true,
          outlineWidth: 0,
          shadow: true,
        },
        kf: {
          scale: bahn([0, 0.72], federnd(0.3, -0.5), [0.52, 1], [3.4, 1], WEICH, [3.9, 1.06]),
          opacity: bahn([0, 0], WEICH, [0.3, 1], [3.4, 1], AUSLAUFEND, [3.9, 0]),
        },
        vfx: [{ art: 'schatten', werte: { abstand: 0.014, winkel: 70, weich: 0.022, deckkraft: 0.5 } }],
      },
      {
        ab: 0.35,
        ebene: 1,
        label: 'Trennstrich',
        sticker: { zeichen: 'linie', farbe, groesse: 0.3, deckkraft: 1, x: 0.5, y: 0.56 },
        kf: { scale: bahn([0, 0.02], WACHSEN, [0.45, 1], [3.05, 1], SCHRUMPFEN, [3.5, 0.02]) },
      },
      {
        ab: 0.55,
        ebene: 2,
        label: 'Unterzeile',
        text: {
          content: unter,
          size: 38,
          align: 'center',
          x: 0.5,
          y: 0.635,
          weight: 400,
          shadow: true,
        },
        kf: {
          posY: bahn([0, 0.025], WEICH, [0.45, 0], [3, 0]),
          opacity: bahn([0, 0], WEICH, [0.35, 0.9], [2.8, 0.9], AUSLAUFEND, [3.3, 0]),
        },
      },
    ],
  },
  {
    id: 'titel-hook',
    name: 'Hook – Wort für Wort',
    gruppe: 'Titel',
    dauer: 3,
    anker: [0.5, 0.5],
    hinweis: 'Der Satz poppt Wort für Wort auf. Der Griff für die ersten drei Sekunden eines Shorts.',
    felder: [{ key: 'titel', name: 'Hook', standard: 'DAS HAT NIEMAND ERWARTET' }],
    // Takes no colour, since there is no shape to paint. The animator makes the entry, so the
    // keyframes hold only the fade from 2.5 to 2.95. The text sits 0.08 above the anchor, which is
    // 86.4 pixels at 1920 × 1080; in a 1080 × 1920 frame that becomes 0.045 of the height, again
    // 86.4 pixels.
    teile: ({ titel = '' }) => [
      {
        ab: 0,
        ebene: 0,
        label: 'Hook',
        text: {
          content: titel,
          size: 82,
          align: 'center',
          x: 0.5,
          y: 0.42,
          weight: 900,
          uppercase: true,
          outlineWidth: 10,
          outlineColor: '#000000',
          shadow: true,
          animator: 'wortPopp',
        },
        kf: { opacity: bahn([0, 1], [2.5, 1], WEICH, [2.95, 0]) },
      },
    ],
  },
  {
    id: 'callout',
    name: 'Hinweis mit Pfeil',
    gruppe: 'Hinweis',
    dauer: 3,
    anker: [0.5, 0.5],
    hinweis: 'Ein Pfeil springt herein und zeigt auf eine Stelle, daneben steht der Hinweis.',
    felder: [{ key: 'text', name: 'Hinweis', standard: 'Hier schauen' }],
    // The arrow springs to full size by 0.38, and only then does its posX begin, at 0.4, so that
    // growing and nudging don't mix. It moves aside by 0.014 of the width twice, one second for
    // each nudge, and rests from 2.4 until it shrinks at 2.5. The text starts 0.16 later and fades
    // from 2.56 to 2.9, in step with the arrow's 2.55 to 2.9.
    teile: ({ text = '' }, farbe) => [
      {
        ab: 0,
        ebene: 0,
        label: 'Pfeil',
        sticker: { zeichen: 'pfeil', farbe, groesse: 0.16, drehung: 180, deckkraft: 1, x: 0.38, y: 0.5 },
        kf: {
          scale: bahn([0, 0.2], federnd(0.25, -0.6), [0.38, 1], [2.5, 1], WEICH, [2.9, 0.2]),
          opacity: bahn([0, 0], WEICH, [0.2, 1], [2.55, 1], AUSLAUFEND, [2.9, 0]),
          posX: bahn([0.4, 0], WEICH, [0.9, -0.014], WEICH, [1.4, 0], WEICH, [1.9, -0.014], WEICH, [2.4, 0]),
        },
      },
      {
        ab: 0.16,
        ebene: 1,
        label: 'Hinweistext',
        text: {
          content: text,
          size: 44,
          align: 'left',
          x: 0.45,
          y: 0.5,
          weight: 700,
          box: true,
          boxColor: '#101520',
          boxOpacity: 0.72,
          boxRadius: 10,
          boxPadX: 0.3,
          boxPadY: 0.2,
        },
        kf: {
          posX: bahn([0, -0.03], WEICH, [0.36, 0], [2.4, 0]),
          opacity: bahn([0, 0], WEICH, [0.26, 1], [2.4, 1], AUSLAUFEND, [2.74, 0]),
        },
      },
    ],
  },
  {
    id: 'kapitel',
    name: 'Kapitelmarke',
    gruppe: 'Hinweis',
    dauer: 3.5,
    anker: [0.08, 0.5],
    hinweis: 'Nummer und Kapitelname, von links eingeschoben. Gut zum Gliedern längerer Videos.',
    felder: [
      { key: 'nr', name: 'Nummer', standard: '01' },
      { key: 'titel', name: 'Kapitel', standard: 'Worum es jetzt geht' },
    ],
    // Both texts are left-aligned at x 0.08, the anchor's own x, so their left edge keeps that
    // share of the width in a frame of another shape. The number slides in from 0.08 further left,
    // overshoots and settles at 0.5; the title needs no entry keyframes because its animator
    // writes it in.
    teile: ({ nr = '', titel = '' }, farbe) => [
      {
        ab: 0,
        ebene: 0,
        label: 'Nummer',
        text: { content: nr, size: 128, color: farbe, align: 'left', x: 0.08, y: 0.45, weight: 900 },
        kf: {
          posX: bahn([0, -0.08], federnd(0.34, -0.56), [0.5, 0], [3, 0]),
          opacity: bahn([0, 0], WEICH, [0.3, 1], [2.8, 1], AUSLAUFEND, [3.3, 0]),
        },
      },
      {
        ab: 0.2,
        ebene: 1,
        label: 'Kapitelname',
        text: {
          content: titel,
          size: 46,
          align: 'left',
          x: 0.08,
          y: 0.58,
          weight: 600,
          shadow: true,
          animator: 'zeichenAuf',
        },
        kf: { opacity: bahn([0, 1], [2.5, 1], WEICH, [3, 0]) },
      },
    ],
  },
  {
    id: 'abschluss',
    name: 'Abschluss mit Aufruf',
    gruppe: 'Abschluss',
    dauer: 4,
    anker: [0.5, 0.5],
    hinweis: 'Zwei Zeilen und ein Pfeil nach unten – für „Folgen", „Link in Bio" und Ähnliches.',
    felder: [
      { key: 'zeile1', name: 'Erste Zeile', standard: 'Mehr davon?' },
      { key: 'zeile2', name: 'Zweite Zeile', standard: 'Folgen nicht vergessen' },
    ],
    // The three parts start at 0, 0.45 and 0.8 but have all faded at 3.9 (0.45 + 3.45 and 0.8 +
    // 3.1), a tenth before the template ends. The arrow bobs between -0.02 and 0.012 of the
    // height, once a second and twice in all, and then stays at -0.02 until its fade.
    teile: ({ zeile1 = '', zeile2 = '' }, farbe) => [
      {
        ab: 0,
        ebene: 0,
        label: 'Zeile 1',
        text: {
          content: zeile1,
          size: 72,
          align: 'center',
          x: 0.5,
          y: 0.4,
          weight: 900,
          uppercase: true,
          shadow: true,
          animator: 'wortPopp',
        },
        kf: { opacity: bahn([0, 1], [3.4, 1], WEICH, [3.9, 0]) },
      },
      {
        ab: 0.45,
        ebene: 1,
        label: 'Zeile 2',
        text: {
          content: zeile2,
          size: 40,
          align: 'center',
          x: 0.5,
          y: 0.52,
          weight: 500,
          shadow: true,
        },
        kf: {
          posY: bahn([0, 0.03], WEICH, [0.45, 0], [2.9, 0]),
          opacity: bahn([0, 0], WEICH, [0.35, 0.92], [2.9, 0.92], AUSLAUFEND, [3.45, 0]),
        },
      },
      {
        ab: 0.8,
        ebene: 2,
        label: 'Pfeil',
        sticker: { zeichen: 'dreieck', farbe, groesse: 0.08, drehung: 180, deckkraft: 1, x: 0.5, y: 0.66 },
        kf: {
          posY: bahn(
            [0, -0.02],
            WEICH,
            [0.5, 0.012],
            WEICH,
            [1, -0.02],
            WEICH,
            [1.5, 0.012],
            WEICH,
            [2, -0.02],
          ),
          opacity: bahn([0, 0], WEICH, [0.3, 1], [2.6, 1], AUSLAUFEND, [3.1, 0]),
        },
      },
    ],
  },
];

/** The template with an id. */
export function mgVorlage(id: string): MgVorlagenEintrag | null {
  // Compares the id exactly and gives null for an unknown one. Ids must stay unique, as the first
  // match wins and a second entry with the same id could never be reached.
  return MG_VORLAGEN.find((vorlage) => vorlage.id === id) ?? null;
}

/** The texts that a template shows while the user has given none. */
export function mgStandardTexte({ felder }: MgVorlagenEintrag): Record<string, string> {
  // mgClips lays the user's texts over these and drops blank ones beforehand, so a name of only
  // spaces still shows 'Vorname Nachname'. Every field gets an entry here.
  return Object.fromEntries(felder.map(({ key, standard }) => [key, standard]));
}

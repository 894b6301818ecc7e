/*
 * Builds sample data for tests of ads: a complete plan and the result of a run. A plan joins a
 * variant, the cut made from it and the input it was computed from, all about the same spoken
 * sentence in `a_sprecher` and the scene `a_stift`, so ids, texts and times have to agree across
 * the parts. A result takes its chosen variants, its number of valid ones and its heading from the
 * plans passed in; its other fields are fixed.
 */
import type { AdsErgebnis, AdsPlan, Anzeigevariante } from '../src/lib/projekt/anzeigentypen.ts';

/**
 * A function, so that each use gets an object of its own and a test that changes one place leaves
 * the others alone.
 */
const stelle = () => ({ assetId: 'a_sprecher', quellStand: 'b100~m1', von: 2, bis: 6 });
/**
 * Times count from the start of the take, not of the file: "Der" at 0.1 is second 2.1 of the file,
 * as the take begins at 2.
 */
const woerter = () => [
  { text: 'Der', von: 0.1, bis: 0.3 },
  { text: 'Stift', von: 0.3, bis: 0.8 },
];

/**
 * Only the id differs between variants. The length of 4 is that of the place, 6 - 2, and stands
 * again in the piece and in `abdruck`, so these change together.
 */
const variante = (id: string): Anzeigevariante => ({
  id,
  abdruck: 's=a_sprecher:2.0-6.0',
  ansatz: 'Der Stift',
  erklaerung: 'Freie Folge',
  muster: 'Freie Folge',
  stuecke: [
    { segmentId: 'a_sprecher#0', stelle: stelle(), rolle: 'main', start: 0, dauer: 4, text: 'Der Stift' },
  ],
  dauer: 4,
  warnungen: [],
  gueltig: true,
  verwandt: 'eigenstaendig',
  verwandtText: 'Eine eigenständige Variante.',
  punkte: 71,
});

/** An ad of one spoken sentence with a scene over it, and everything that a plan can hold. */
export const adsPlan = (id = 'ad-1'): AdsPlan => ({
  plan: variante(id),
  schnittplan: {
    vorgabe: 'produkt',
    format: '4:5',
    abschnitte: [
      {
        rolle: 'kern',
        eintraege: [
          {
            id: 'ein-a_sprecher#0',
            assetId: 'a_sprecher',
            name: 'sprecher.mp4',
            rolle: 'kern',
            stuecke: [{ von: 2, bis: 5 }],
            dauer: 3,
            an: true,
            volume: 1,
            zooms: [{ von: 0, bis: 2, ziel: 1.07, pauseDavor: 0.4, warum: 'Nach einer Pause.' }],
          },
        ],
      },
    ],
    szenen: [
      {
        eintragId: 'ein-a_sprecher#0',
        assetId: 'a_sprecher',
        plan: [{ von: 0, bis: 2, assetId: 'a_stift', name: 'stift.mp4', quellVon: 1 }],
      },
    ],
    untertitel: [{ start: 0.1, ende: 0.8, text: 'Der Stift', worte: woerter() }],
    dauer: 3,
  },
  eingabe: {
    vorgabe: 'produkt',
    wunsch: { laenge: null, format: '4:5' },
    wortschatz: [{ wort: 'Murovin', auch: ['Muro Win'], zusammen: true }],
    takes: [
      {
        assetId: 'a_sprecher',
        takeId: 'a_sprecher#0',
        name: 'sprecher.mp4',
        von: 2,
        dauer: 4,
        rolle: 'kern',
        woerter: woerter(),
        pausen: [{ von: 0.9, bis: 1.4 }],
        lufs: null,
        volume: 1,
      },
    ],
    brolls: [
      {
        assetId: 'a_stift',
        name: 'stift.mp4',
        dauer: 8,
        punkte: [0.1, 0.6],
        stellen: [{ zeit: 1, punkte: [0.1, 0.6] }],
      },
    ],
    musik: null,
    begriffe: [{ id: 'stift', woerter: ['stift'], prompt: 'a pen' }],
    bildGuete: { a_stift: 0.5 },
    satzBilder: {
      fragen: [
        { satz: 'Der Stift', frage: 'a pen', weg: 'uebersetzt', ids: ['a_sprecher#0'], stellen: [stelle()] },
      ],
      punkte: { a_stift: [{ tor: 0.8, rang: 0.6 }] },
      schwelle: 0.75,
    },
  },
});

/** What a run that found some ads says about them. */
export const adsErgebnis = (...plaene: AdsPlan[]): AdsErgebnis => ({
  gewaehlt: plaene.map(({ plan }) => plan),
  geprueft: 4,
  gueltig: plaene.length,
  alsWiederholungRaus: 0,
  weitereHookTests: 0,
  verworfen: [{ ansatz: 'Kurz', grund: 'Zu kurz.' }],
  grenzen: [],
  kopf: `${plaene.length} Anzeigen`,
  hinweise: [],
  verdacht: [
    { assetId: 'a_stumm', name: 'stumm.mp4', rolle: 'hook', vorschlag: 'broll', grund: 'Kein Ton.' },
  ],
});

import type { Keyframe, Keyframegriff } from '../projekt/typen.ts';
import { DRITTEL } from './abschnitt.ts';

/** A ready-made easing for the segment between two keyframes. */
export interface Kurvenvorlage {
  id: string;
  name: string;
  hinweis: string;
  /** Handles that the segment takes at its first and at its second point. */
  raus?: Keyframegriff;
  rein?: Keyframegriff;
  /** The easing inserts points of its own in place of setting handles. */
  erzeugt?: true;
}

export const VORLAGEN: readonly Kurvenvorlage[] = [
  {
    id: 'linear',
    name: 'Gerade',
    hinweis: 'Gleichmäßig von A nach B – ohne Anlauf.',
    raus: [DRITTEL, DRITTEL],
    rein: [DRITTEL, DRITTEL],
  },
  {
    id: 'weichRaus',
    name: 'Weich raus',
    hinweis: 'Startet sanft, läuft dann durch.',
    raus: [0.42, 0],
    rein: [DRITTEL, DRITTEL],
  },
  {
    id: 'weichRein',
    name: 'Weich rein',
    hinweis: 'Läuft durch und bremst am Ende ab.',
    raus: [DRITTEL, DRITTEL],
    rein: [0.42, 0],
  },
  {
    id: 'weich',
    name: 'Weich rein und raus',
    hinweis: 'Sanft los, sanft an – der Allzweckgriff.',
    raus: [0.42, 0],
    rein: [0.42, 0],
  },
  {
    id: 'sanft',
    name: 'Sehr weich',
    hinweis: 'Wie „weich", nur deutlicher.',
    raus: [0.65, 0],
    rein: [0.65, 0],
  },
  {
    id: 'ueberschwingen',
    name: 'Überschwingen',
    hinweis: 'Schießt am Ende einmal über das Ziel hinaus.',
    raus: [0.34, 0],
    rein: [0.36, -0.56],
  },
  {
    id: 'anlauf',
    name: 'Anlauf nehmen',
    hinweis: 'Zieht erst ein Stück zurück und schnellt dann los.',
    raus: [0.36, -0.56],
    rein: [0.34, 0],
  },
  {
    id: 'nachfedern',
    name: 'Nachfedern',
    hinweis: 'Schwingt mehrfach aus – erzeugt zusätzliche Punkte.',
    erzeugt: true,
  },
];

/** Where the spring's extra points lie: share of the duration and of the change in value. */
const FEDER = [
  { zeit: 0.55, weg: 1, rein: [0.1, 0] },
  { zeit: 0.7, weg: 1.28, rein: [0.4, 0] },
  { zeit: 0.82, weg: 0.88, rein: [0.4, 0] },
  { zeit: 0.92, weg: 1.05, rein: [0.4, 0] },
] as const;

export function vorlageNach(id: string): Kurvenvorlage | null {
  return VORLAGEN.find((vorlage) => vorlage.id === id) ?? null;
}

/**
 * Gives the segment that starts at point `i` a ready-made easing. One of them inserts points,
 * so whoever eases all segments of a list starts with the last.
 */
export function vorlageAufAbschnitt(liste: Keyframe[], i: number, id: string): Keyframe[] {
  const vorlage = vorlageNach(id);
  const a = liste[i];
  const b = liste[i + 1];
  if (!vorlage || !a || !b) return liste;
  if (vorlage.erzeugt) return nachfedern(liste, i);

  const { halt: _, ...ohneHalt } = a;
  const neu = [...liste];
  neu[i] = vorlage.raus ? { ...ohneHalt, raus: [...vorlage.raus] } : ohneHalt;
  neu[i + 1] = vorlage.rein ? { ...b, rein: [...vorlage.rein] } : b;
  return neu;
}

/** Lets the segment that starts at point `i` swing out around its target. Very short and flat ones stay as they are. */
export function nachfedern(liste: Keyframe[], i: number): Keyframe[] {
  const a = liste[i];
  const b = liste[i + 1];
  if (!a || !b || b.t - a.t <= 0.08 || Math.abs(b.v - a.v) < 1e-9) return liste;

  const schwung = FEDER.map(
    ({ zeit, weg, rein }): Keyframe => ({
      t: a.t + (b.t - a.t) * zeit,
      v: a.v + (b.v - a.v) * weg,
      raus: [0.4, 0],
      rein: [...rein],
    }),
  );
  return [
    ...liste.slice(0, i),
    { ...a, raus: [0.25, 0] },
    ...schwung,
    { ...b, rein: [0.4, 0] },
    ...liste.slice(i + 2),
  ];
}

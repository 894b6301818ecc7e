/*
 * Suggests film looks for a mood, leaving out those too strong or too pale for the measured
 * picture. The ids of a mood are looked up in `LOOKS`, filtered by contrast and saturation and
 * returned with a German reason. Their order is kept, so the first result is the preferred one
 * among those that suit.
 */
import { type Filmlook, LOOKS } from '../filmlooks.ts';
import type { Bildmessung } from './bildmessung.ts';

/** Moods that a film can have, with the looks that give it one, the best first. */
export const ABSICHTEN = [
  {
    id: 'kino',
    name: 'Kinoähnlich',
    hilfe: 'Kräftiger Kontrast, kühle Schatten, warme Haut.',
    looks: ['teal_orange', 'kino2383', 'kodachrome'],
  },
  {
    id: 'natuerlich',
    name: 'Natürlich',
    hilfe: 'So, wie es war — nur sauber.',
    looks: ['portra', 'eterna', 'matt'],
  },
  { id: 'warm', name: 'Warm', hilfe: 'Abendlicht, Haut, Holz.', looks: ['golden', 'portra', 'siebziger'] },
  {
    id: 'kuehl',
    name: 'Kühl',
    hilfe: 'Blaue Schatten, klare Lichter.',
    looks: ['nordisch', 'nachtblau', 'moody'],
  },
  {
    id: 'kraeftig',
    name: 'Kräftig',
    hilfe: 'Satte Farben, deutlicher Kontrast.',
    looks: ['ektar', 'kodachrome', 'cyberpunk'],
  },
  {
    id: 'zurueckhaltend',
    name: 'Zurückhaltend',
    hilfe: 'Matt, entsättigt, ruhig.',
    looks: ['matt', 'eterna', 'pastell'],
  },
] as const;

/**
 * Derived from the table, so a mood added there is accepted here too.
 */
export type Absichtsname = (typeof ABSICHTEN)[number]['id'];

/** A film look that suits a picture. */
export interface Lookvorschlag {
  id: string;
  name: string;
  grund: string;
}

/** The looks of a mood that a picture can bear. There is always one. */
export function looksVorschlagen(
  { zuDunkel, zuHell, farbigkeit }: Bildmessung,
  absicht: Absichtsname,
): Lookvorschlag[] {
  const { name, looks } = ABSICHTEN.find(({ id }) => id === absicht)!;
  const hart = Math.max(zuDunkel, zuHell) > 0.01;
  const blass = farbigkeit < 0.12;
  // An id that `LOOKS` doesn't know drops out without an error.
  const alle = looks.flatMap((id) => LOOKS.find((look) => look.id === id) ?? []);
  // A look without these values counts as neutral. If 3 % of the pixels are all white, a contrast
  // of 0.4 is refused and 0.3 still passes; at a colourfulness of 0.1, a saturation of 0.8 is
  // refused and 0.85 passes.
  const passt = ({ kontrast = 0, sat = 1 }: Filmlook) => !(hart && kontrast > 0.3) && !(blass && sat < 0.85);
  const passende = alle.filter(passt);
  // When all are refused, the mood's first look is offered nevertheless, with a reason that leaves
  // the judgement to the user.
  if (!passende.length)
    return alle.slice(0, 1).map((look) => ({
      id: look.id,
      name: look.name,
      grund: 'einziger Treffer — das Bild liegt an der Grenze, bitte selbst beurteilen',
    }));
  // Restraint is mentioned only where the picture called for it; the `false` entries are filtered
  // out before joining.
  const grund = [
    `passt zu „${name}"`,
    hart && 'hält sich beim Kontrast zurück',
    blass && 'nimmt die Farben nicht weiter zurück',
  ];
  return passende.map((look) => ({
    id: look.id,
    name: look.name,
    grund: grund.filter(Boolean).join(' und '),
  }));
}

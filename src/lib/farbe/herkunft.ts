import type { Farbknoten } from '../projekt/farbtypen.ts';
import { gleich } from '../projekt/gleich.ts';
import type { Clip } from '../projekt/typen.ts';

const ohneSchalter = (werte: Farbknoten['werte']) => ({ ...werte, aus: undefined });

/** Whether a hand has changed the values of a model's step: a step computed anew brings a new provenance. */
function vonHand(knoten: Farbknoten, bisher: readonly Farbknoten[]): boolean {
  const { herkunft, id, werte } = knoten;
  if (herkunft?.art !== 'ki' || herkunft.vonHandGeaendert) return false;
  const alter = bisher.find((einer) => einer.id === id);
  return (
    alter !== undefined &&
    alter.herkunft?.zeit === herkunft.zeit &&
    !gleich(ohneSchalter(alter.werte), ohneSchalter(werte))
  );
}

/**
 * The fields of a clip as they are to be stored. A model's step whose values a hand has changed is marked, so that the
 * model never overwrites it; its switches and its strength are no part of its values.
 */
export function handarbeitMerken<T extends Partial<Clip>>(felder: T, bisher: readonly Farbknoten[]): T {
  const { gradeKnoten, farbKf } = felder;
  const geaendert = new Set(gradeKnoten?.filter((knoten) => vonHand(knoten, bisher)).map(({ id }) => id));
  if (!geaendert.size) return felder;
  const merken = (liste: readonly Farbknoten[]) =>
    liste.map((knoten) =>
      geaendert.has(knoten.id)
        ? { ...knoten, herkunft: { ...knoten.herkunft, vonHandGeaendert: true } }
        : knoten,
    );
  return {
    ...felder,
    gradeKnoten: merken(gradeKnoten!),
    ...(farbKf && { farbKf: farbKf.map((kf) => ({ ...kf, gradeKnoten: merken(kf.gradeKnoten ?? []) })) }),
  };
}

import type { Farbknoten } from '../projekt/farbtypen.ts';
import { gleich } from '../projekt/gleich.ts';

/**
 * The steps as they are to be stored. A model's step whose values a hand has changed is marked, so that the
 * model never overwrites it. A step that the model computed anew brings a new provenance and stays the
 * model's own; its switch and its strength are no part of its values.
 */
export function handarbeitMerken(neue: Farbknoten[], bisher: readonly Farbknoten[]): Farbknoten[] {
  return neue.map((knoten) => {
    const { herkunft } = knoten;
    if (herkunft?.art !== 'ki' || herkunft.vonHandGeaendert) return knoten;
    const alter = bisher.find((einer) => einer.id === knoten.id);
    if (!alter || alter.herkunft?.zeit !== herkunft.zeit || gleich(alter.werte, knoten.werte)) return knoten;
    return { ...knoten, herkunft: { ...herkunft, vonHandGeaendert: true } };
  });
}

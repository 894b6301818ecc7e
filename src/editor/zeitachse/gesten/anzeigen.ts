import type { Achse, Gestenanzeige } from '../achse.ts';

/** Shows what a gesture has done so far beside the pointer, and what it adds over the lanes. */
export function gesteAnzeigen(
  { anzeige }: Achse,
  { clientX: x, clientY: y }: { clientX: number; clientY: number },
  text: string,
  mehr: Partial<Pick<Gestenanzeige, 'rastlinie' | 'ablageZiele'>>,
): void {
  // The box of a new place says it all by itself.
  const zugmass = mehr.ablageZiele?.length ? null : { x, y, text };
  anzeige.setState({ rastlinie: null, ablageZiele: [], ...mehr, zugmass });
}

/** Takes away all that a gesture showed. */
export function gesteVerbergen({ anzeige }: Achse): void {
  anzeige.setState({ zugmass: null, rastlinie: null, ablageZiele: [] });
}

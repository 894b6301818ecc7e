/** A way in which the layer above cuts out a clip. */
export interface Spurmatte {
  id: string;
  name: string;
  hinweis: string;
  /** Its brightness counts, not its opacity. */
  luma: boolean;
  /** The clip shows where the layer is not. */
  um: boolean;
}

/** The kinds of track matte in display order. */
export const SPURMATTEN = [
  {
    id: 'alpha',
    name: 'Alpha der Ebene darüber',
    hinweis: 'Sichtbar, wo die Ebene darüber deckend ist. Der Griff für Text, durch den ein Video läuft.',
    luma: false,
    um: false,
  },
  {
    id: 'alphaInv',
    name: 'Alpha umgekehrt',
    hinweis: 'Sichtbar, wo die Ebene darüber durchsichtig ist – ein Loch in der Form.',
    luma: false,
    um: true,
  },
  {
    id: 'luma',
    name: 'Helligkeit der Ebene darüber',
    hinweis: 'Sichtbar, wo die Ebene darüber hell ist. Mit einem Verlauf wird daraus eine weiche Blende.',
    luma: true,
    um: false,
  },
  {
    id: 'lumaInv',
    name: 'Helligkeit umgekehrt',
    hinweis: 'Sichtbar, wo die Ebene darüber dunkel ist.',
    luma: true,
    um: true,
  },
] as const satisfies readonly Spurmatte[];

/** The kind of track matte with an id; none without one and for one that no table row has. */
export function spurmatteNach(id: string | undefined): Spurmatte | undefined {
  return SPURMATTEN.find((matte) => matte.id === id);
}

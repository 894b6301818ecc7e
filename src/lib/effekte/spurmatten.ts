/** A way in which the layer above cuts out a clip. */
export interface Spurmatte {
  id: string;
  name: string;
  hinweis: string;
  /** Its brightness counts, not its opacity. */
  luma: boolean;
  /** The clip shows where the layer is not. */
  um: boolean;
  /** The layer as a grey stencil: FFmpeg filters for a picture in `gbrap` with premultiplied transparency. */
  ffmpeg: string;
}

/**
 * Brightness by opacity, so that what is transparent counts as black. It takes the way of the opacity: the greys of
 * another plane would be stretched by newer versions of FFmpeg.
 */
const HELLIGKEIT = 'colorchannelmixer=ar=0.2126:ag=0.7152:ab=0.0722:aa=0,alphaextract';

/** The kinds of track matte in display order. */
export const SPURMATTEN = [
  {
    id: 'alpha',
    name: 'Alpha der Ebene darüber',
    hinweis: 'Sichtbar, wo die Ebene darüber deckend ist. Der Griff für Text, durch den ein Video läuft.',
    luma: false,
    um: false,
    ffmpeg: 'alphaextract',
  },
  {
    id: 'alphaInv',
    name: 'Alpha umgekehrt',
    hinweis: 'Sichtbar, wo die Ebene darüber durchsichtig ist – ein Loch in der Form.',
    luma: false,
    um: true,
    ffmpeg: 'alphaextract,negate',
  },
  {
    id: 'luma',
    name: 'Helligkeit der Ebene darüber',
    hinweis: 'Sichtbar, wo die Ebene darüber hell ist. Mit einem Verlauf wird daraus eine weiche Blende.',
    luma: true,
    um: false,
    ffmpeg: HELLIGKEIT,
  },
  {
    id: 'lumaInv',
    name: 'Helligkeit umgekehrt',
    hinweis: 'Sichtbar, wo die Ebene darüber dunkel ist.',
    luma: true,
    um: true,
    ffmpeg: `${HELLIGKEIT},negate`,
  },
] as const satisfies readonly Spurmatte[];

/** The kind of track matte with an id; none without one and for one that no table row has. */
export function spurmatteNach(id: string | undefined): Spurmatte | undefined {
  return SPURMATTEN.find((matte) => matte.id === id);
}

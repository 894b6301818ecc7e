/** Places for a clip's pivot, as shares of the frame from its middle. */
export const ANKER_VORLAGEN = [
  { name: 'links oben', x: -0.5, y: -0.5 },
  { name: 'oben', x: 0, y: -0.5 },
  { name: 'rechts oben', x: 0.5, y: -0.5 },
  { name: 'links', x: -0.5, y: 0 },
  { name: 'Mitte', x: 0, y: 0 },
  { name: 'rechts', x: 0.5, y: 0 },
  { name: 'links unten', x: -0.5, y: 0.5 },
  { name: 'unten', x: 0, y: 0.5 },
  { name: 'rechts unten', x: 0.5, y: 0.5 },
] as const;

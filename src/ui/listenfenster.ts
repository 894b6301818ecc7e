/** What a user sees of a long list of equal cells, counted in its rows. */
export interface Listenblick {
  /** Pixels from one row to the next. */
  hoehe: number;
  jeReihe: number;
  /** The first row in sight, and the one behind the last. */
  von: number;
  bis: number;
}

/** Cells that are drawn, and the room that the others take before and behind them. */
export interface Listenfenster {
  von: number;
  bis: number;
  davor: number;
  danach: number;
}

/** Until anybody has measured. */
const ERSTE = 24;

/** The cells to draw: those in sight, and as many again on either side, so that none comes late. */
export function listenfenster(anzahl: number, blick: Listenblick | null): Listenfenster {
  if (!blick) return { von: 0, bis: Math.min(ERSTE, anzahl), davor: 0, danach: 0 };
  const { hoehe, jeReihe } = blick;
  const reihen = Math.ceil(anzahl / jeReihe);
  const rand = blick.bis - blick.von;
  // The list may have become shorter since.
  const bis = Math.min(reihen, Math.max(rand, blick.bis + rand));
  const von = Math.max(0, Math.min(blick.von, reihen - rand) - rand);
  return {
    von: von * jeReihe,
    bis: Math.min(anzahl, bis * jeReihe),
    davor: von * hoehe,
    danach: (reihen - bis) * hoehe,
  };
}

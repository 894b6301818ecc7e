/** A number as the options of filters have it. */
const zahl = (wert: number) => String(Number(wert.toFixed(6)));

/** Sends a picture through several rows of filters side by side, and what comes out through one that joins it. */
export function zweige(
  marke: () => string,
  reihen: readonly (readonly string[])[],
  verbinden: string,
): string {
  const paare = reihen.map((filter) => ({ von: marke(), nach: marke(), filter }));
  const marken = (name: 'von' | 'nach') => paare.map((paar) => `[${paar[name]}]`).join('');
  const zeilen = paare.map(
    ({ von, nach, filter }) => `[${von}]${filter.length ? filter.join(',') : 'null'}[${nach}]`,
  );
  return [`split=${reihen.length}${marken('von')}`, ...zeilen, `${marken('nach')}${verbinden}`].join(';');
}

/** Joins pictures by shares of their colours; the first one also gives the opacity unless `ebenen` is 15. */
export const mischer = (gewichte: readonly number[], ebenen: 7 | 15 = 7): string =>
  `mix=inputs=${gewichte.length}:weights='${gewichte.map(zahl).join(' ')}':scale=1:planes=${ebenen}`;

const ZEICHEN = '0123456789abcdefghijklmnopqrstuvwxyz';

/** Random parts of new ids by their prefixes, and how many of each were given again so far. */
type Idreihen = Map<string, { zufall: string[]; gegeben: number }>;

let reihen: Idreihen | null = null;

function zufallstext(): string {
  let zufall = '';
  for (let i = 0; i < 8; i++) zufall += ZEICHEN[Math.floor(Math.random() * ZEICHEN.length)];
  return zufall;
}

function ausReihe(vorsatz: string, alle: Idreihen): string {
  const reihe = alle.get(vorsatz) ?? { zufall: [], gegeben: 0 };
  alle.set(vorsatz, reihe);
  const zufall = reihe.zufall[reihe.gegeben] ?? zufallstext();
  reihe.zufall[reihe.gegeben] = zufall;
  reihe.gegeben++;
  return zufall;
}

/** A new record id: the prefix, an underscore and eight random characters. */
export const neueId = (vorsatz = 'id'): string =>
  `${vorsatz}_${reihen ? ausReihe(vorsatz, reihen) : zufallstext()}`;

/**
 * Gives a way to do something more than once with the same new ids, such as one edit in several states of a project. They
 * are counted by prefix: a clip keeps its id also where it needs a new track.
 */
export function gleicheIds(): <T>(tun: () => T) => T {
  const eigene: Idreihen = new Map();
  return (tun) => {
    const davor = reihen;
    for (const reihe of eigene.values()) reihe.gegeben = 0;
    reihen = eigene;
    try {
      return tun();
    } finally {
      reihen = davor;
    }
  };
}

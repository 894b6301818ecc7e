const ZEICHEN = '0123456789abcdefghijklmnopqrstuvwxyz';

/** Random parts of new ids that are given again, and how many of them were. */
let reihe: { zufall: string[]; gegeben: number } | null = null;

function zufallstext(): string {
  let zufall = '';
  for (let i = 0; i < 8; i++) zufall += ZEICHEN[Math.floor(Math.random() * ZEICHEN.length)];
  return zufall;
}

/** A new record id: the prefix, an underscore and eight random characters. */
export function neueId(vorsatz = 'id'): string {
  const zufall = reihe?.zufall[reihe.gegeben] ?? zufallstext();
  if (reihe) {
    reihe.zufall[reihe.gegeben] = zufall;
    reihe.gegeben++;
  }
  return `${vorsatz}_${zufall}`;
}

/** Gives a way to do something more than once with the same new ids, such as one edit in several states of a project. */
export function gleicheIds(): <T>(tun: () => T) => T {
  const zufall: string[] = [];
  return (tun) => {
    const davor = reihe;
    reihe = { zufall, gegeben: 0 };
    try {
      return tun();
    } finally {
      reihe = davor;
    }
  };
}

/** How words sound and how they are written, for names that a recogniser has never seen. */

/** The bare letters of a text, without case and accents. */
export const normal = (text: string): string =>
  text
    .toLowerCase()
    .replace(/[äöüß]/g, (laut) => ({ ä: 'a', ö: 'o', ü: 'u', ß: 'ss' })[laut]!)
    .replace(/[^a-z]/g, '');

const ZIFFERN: Readonly<Record<string, string>> = {
  ...{ a: '0', e: '0', i: '0', j: '0', o: '0', u: '0', y: '0', h: '', b: '1', f: '3', v: '3', w: '3' },
  ...{ g: '4', k: '4', q: '4', l: '5', m: '6', n: '6', r: '7', s: '8', z: '8' },
};

/** Digits of one letter between its neighbours; a blank stands for none. */
function ziffern(buchstabe: string, davor: string, danach: string): string {
  const [nach, vor] = [(laute: string) => laute.includes(danach), (laute: string) => laute.includes(davor)];
  switch (buchstabe) {
    case 'p':
      return nach('h') ? '3' : '1';
    case 'd':
    case 't':
      return nach('csz') ? '8' : '2';
    case 'x':
      return vor('ckq') ? '8' : '48';
    case 'c':
      if (davor === ' ') return nach('ahkloqrux') ? '4' : '8';
      return !vor('sz') && nach('ahkoqux') ? '4' : '8';
    default:
      return ZIFFERN[buchstabe]!;
  }
}

/** Code of a text's sound (Cologne phonetics): what sounds alike in German has the same one. */
export function koeln(text: string): string {
  const buchstaben = [...normal(text)];
  const code = buchstaben
    .map((buchstabe, i) => ziffern(buchstabe, buchstaben[i - 1] ?? ' ', buchstaben[i + 1] ?? ' '))
    .join('')
    .replace(/(.)\1+/g, '$1');
  return code.slice(0, 1) + code.slice(1).replaceAll('0', '');
}

/** Letters to insert, delete or replace until one text is the other (Levenshtein). */
export function abstand(a: string, b: string): number {
  let zeile = Array.from({ length: b.length + 1 }, (_, i) => i);
  [...a].forEach((buchstabe, i) => {
    const neu = [i + 1];
    for (let j = 0; j < b.length; j++)
      neu.push(Math.min(neu[j]! + 1, zeile[j + 1]! + 1, zeile[j]! + Number(buchstabe !== b[j])));
    zeile = neu;
  });
  return zeile[b.length]!;
}

/** How alike two texts are written, from 0 to 1. */
export function aehnlich(a: string, b: string): number {
  const [links, rechts] = [normal(a), normal(b)];
  const laenge = Math.max(links.length, rechts.length);
  return laenge === 0 ? 0 : 1 - abstand(links, rechts) / laenge;
}

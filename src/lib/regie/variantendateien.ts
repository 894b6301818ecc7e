import { mitWort } from '../anzeige/zahlen.ts';
import { alsDateiname, ohneSchreibweise } from '../medien/dateiname.ts';

/** Names of the files that ads are exported to, and what is told of it. */

const ZEICHEN = 60;

/** A text as a person would write it into a file name: without quotes, and never cut within a word. */
function namensteil(text: string): string {
  const sauber = alsDateiname(text.replace(/[„“”"…]/g, '').replace(/ · /g, ', '), { ersatz: '-' });
  const ende = sauber.length > ZEICHEN ? sauber.lastIndexOf(' ', ZEICHEN) : -1;
  const kurz = alsDateiname(ende > 0 ? sauber.slice(0, ende) : sauber, { zeichen: ZEICHEN });
  return kurz.replace(/[\s,;:.!?-]+$/, '') || 'Variante';
}

/** A name for each ad. None is one of those that are taken. */
export function variantenDateinamen(
  varianten: readonly { ansatz: string }[],
  projektName: string,
  endung = 'mp4',
  vorhandene: Iterable<string> = [],
): string[] {
  const vergeben = new Set([...vorhandene].map(ohneSchreibweise));
  return varianten.map(({ ansatz }, i) => {
    const stamm = `${namensteil(projektName)}_${String(i + 1).padStart(2, '0')}_${namensteil(ansatz)}`;
    let name = `${stamm}.${endung}`;
    for (let n = 2; vergeben.has(ohneSchreibweise(name)); n++) name = `${stamm} (${n}).${endung}`;
    vergeben.add(ohneSchreibweise(name));
    return name;
  });
}

export function exportBericht(
  eingereiht: readonly { datei: string }[],
  gescheitert: readonly { ansatz: string; grund: string }[],
): string {
  const n = eingereiht.length;
  if (!n && !gescheitert.length) return 'Nichts ausgewählt.';
  if (!gescheitert.length)
    return `${mitWort(n, 'Variante', 'Varianten')} eingereiht — ${eingereiht.map(({ datei }) => datei).join(', ')}`;
  const fehler = gescheitert.map(({ ansatz, grund }) => `„${ansatz}": ${grund}`).join(' · ');
  if (!n) return `Nichts exportiert. ${fehler}`;
  const andere = n === 1 ? 'die andere Variante wurde' : `die anderen ${n} Varianten wurden`;
  return `${fehler} — ${andere} eingereiht.`;
}

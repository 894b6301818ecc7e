import { statSync } from 'node:fs';
import { basename, dirname, isAbsolute } from 'node:path';

/** Only these are opened, whatever a playlist or a project from elsewhere names. */
const PROTOKOLLE = ['-protocol_whitelist', 'file'];

/** Still images whose name reads like a numbered series, as "Foto%20der%20Oma.jpg" does. */
const SCHEINBARE_SERIE = /%\d*d.*\.(jpe?g|png|webp|bmp|tiff?)$/i;

function istDatei(pfad: string): boolean {
  return isAbsolute(pfad) && (statSync(pfad, { throwIfNoEntry: false })?.isFile() ?? false);
}

function istOrdner(pfad: string): boolean {
  return isAbsolute(pfad) && (statSync(pfad, { throwIfNoEntry: false })?.isDirectory() ?? false);
}

function eingabe(quelle: string, format: string | undefined): string[] {
  if (format === 'lavfi') return ['-i', quelle];
  const serie = format === 'image2' && !istDatei(quelle);
  if (serie ? !istOrdner(dirname(quelle)) : !istDatei(quelle)) {
    throw new Error(`„${basename(quelle)}" ist keine Datei auf diesem Rechner.`);
  }
  const woertlich = !serie && SCHEINBARE_SERIE.test(quelle) ? ['-pattern_type', 'none'] : [];
  return [...PROTOKOLLE, ...woertlich, '-i', quelle];
}

/**
 * The arguments of a run with every input checked: only absolute paths of files on this machine get
 * through, since an address or a "concat:" text in a foreign project would be opened as well.
 * Generated sources (`-f lavfi`) and picture series (`-f image2`) are the host's own.
 */
export function mitSicherenEingaben(argumente: readonly string[]): string[] {
  const sicher: string[] = [];
  let beginn = 0;
  for (let i = 0; i < argumente.length; i += 1) {
    if (argumente[i] !== '-i') {
      sicher.push(argumente[i]!);
      continue;
    }
    const vorher = argumente.slice(beginn, i);
    const formatStelle = vorher.lastIndexOf('-f');
    sicher.push(...eingabe(argumente[i + 1] ?? '', formatStelle < 0 ? undefined : vorher[formatStelle + 1]));
    i += 1;
    beginn = i + 1;
  }
  return sicher;
}

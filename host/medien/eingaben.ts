import { dirname, isAbsolute } from 'node:path';
import { dateistand, nachsehen } from '../dateien/nachsehen.ts';

/** Only these are opened, whatever a playlist or a project from elsewhere names. */
const PROTOKOLLE = ['-protocol_whitelist', 'file'];

/** Still images whose name reads like a numbered series, as "Foto%20der%20Oma.jpg" does. */
const SCHEINBARE_SERIE = /%\d*d.*\.(jpe?g|png|webp|bmp|tiff?)$/i;

async function eingabe(quelle: string, format: string | undefined): Promise<string[]> {
  if (format === 'lavfi' || (format === 'rawvideo' && quelle === '-')) return ['-i', quelle];
  // The folder of a series stands for its pictures, whose names only ffmpeg makes up.
  const ordner = format === 'image2' && isAbsolute(quelle) ? await nachsehen(dirname(quelle)) : null;
  const serie = ordner?.isDirectory() && !(await nachsehen(quelle))?.isFile();
  if (serie) return [...PROTOKOLLE, '-i', quelle];
  await dateistand(quelle);
  return [...PROTOKOLLE, ...(SCHEINBARE_SERIE.test(quelle) ? ['-pattern_type', 'none'] : []), '-i', quelle];
}

/**
 * The arguments of a run with every input checked: only absolute paths of files on this machine get
 * through, since an address or a "concat:" text in a foreign project would be opened as well.
 * Generated sources (`-f lavfi`), picture series (`-f image2`) and raw pictures (`-f rawvideo -i -`) are the host's own.
 */
export async function mitSicherenEingaben(argumente: readonly string[]): Promise<string[]> {
  const sicher: string[] = [];
  let beginn = 0;
  for (let i = 0; i < argumente.length; i += 1) {
    if (argumente[i] !== '-i') {
      sicher.push(argumente[i]!);
      continue;
    }
    const vorher = argumente.slice(beginn, i);
    const formatStelle = vorher.lastIndexOf('-f');
    const format = formatStelle < 0 ? undefined : vorher[formatStelle + 1];
    sicher.push(...(await eingabe(argumente[i + 1] ?? '', format)));
    i += 1;
    beginn = i + 1;
  }
  return sicher;
}

import { velmo } from '../../bruecke/zugang.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';

type Bilddatei = Pick<Medium, 'path'> & Partial<Pick<Medium, 'proxy' | 'kind'>>;

/** The picture that a file shows at one of its seconds, as an address; null when it can't be had. */
export async function bildadresse(
  { path, proxy, kind }: Bilddatei,
  sekunde: Sekunden<'datei'>,
  hoehe: number,
): Promise<string | null> {
  // A still has one picture, whenever it is shown.
  const zeit = kind === 'image' ? 0 : Math.max(0, sekunde);
  return (await velmo?.thumbAt(proxy ?? path, zeit, hoehe).catch(() => null)) ?? null;
}

/** The same, ready to be drawn. */
export async function dateibild(...was: Parameters<typeof bildadresse>): Promise<HTMLImageElement | null> {
  const adresse = await bildadresse(...was);
  if (!adresse) return null;
  const bild = Object.assign(new Image(), { src: adresse });
  await bild.decode();
  return bild;
}

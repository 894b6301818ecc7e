import type { Medium } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { bildadresse } from '../medien/dateibild.ts';

/** Height of a still in pixels. */
const HOEHE = 540;
/** Stills of one file that are closer in time than this are the same. */
const NAH = 0.02;

/**
 * Stills of files that the browser can't show: first the picture of the file's tile, then the very frame, which the
 * host makes. `melden` is told when a new one is there.
 */
export class Standbilder {
  /** The still of each file, by what is in it, and the second that it shows; null for that of its tile. */
  private readonly bilder = new Map<string, { element: HTMLImageElement; zeit: number | null }>();
  private laeuft = false;

  constructor(private readonly melden: () => void) {}

  /** The latest still of a file. That of the wanted second follows, unless the film plays on meanwhile. */
  bild(
    { id, path, thumb, inhaltAbdruck }: Medium,
    zeit: Sekunden<'datei'>,
    spielt: boolean,
  ): HTMLImageElement | null {
    const name = id + inhaltAbdruck;
    const bisher = this.bilder.get(name);
    // The tile's picture may come later than the project.
    const da =
      bisher?.element.src || (bisher && !thumb) ? bisher : { element: this.laden(thumb), zeit: null };
    this.bilder.set(name, da);
    const passt = da.zeit !== null && Math.abs(da.zeit - zeit) < NAH;
    if (!passt && !spielt && !this.laeuft) void this.holen(name, path, zeit);
    return da.element.naturalWidth > 0 ? da.element : null;
  }

  private laden(adresse: string | null | undefined): HTMLImageElement {
    const element = new Image();
    element.onload = this.melden;
    if (adresse) element.src = adresse;
    return element;
  }

  private async holen(name: string, pfad: string, zeit: Sekunden<'datei'>): Promise<void> {
    this.laeuft = true;
    const adresse = await bildadresse({ path: pfad }, zeit, HOEHE);
    const element = this.laden(adresse);
    const lesbar = await element.decode().then(
      () => true,
      () => false,
    );
    this.laeuft = false;
    // Without a new one the old one stays, and this second isn't asked for again.
    this.bilder.set(name, { element: lesbar ? element : this.bilder.get(name)!.element, zeit });
    this.melden();
  }
}

import { fileUrl } from '../../lib/medien/adresse.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { kopienErneuern } from '../medien/aufbereiten.ts';
import { bilderVerfolgen, istVideo, type Medienelement, zeigtBild } from './elementbild.ts';
import { klangLoesen } from './klangkette.ts';
import { sucheVergessen } from './sprung.ts';

/** Video elements that are kept when no frame needs them; each holds a decoder. */
const GRENZE_VIDEO = 6;

const HD = 'hd:';

/** Name of the element that shows the file itself where the one with this name plays its working copy. */
export const hdName = (name: string): string => HD + name;

/** What could not be loaded is tried again after this time: the drive may have been asleep. */
const WIEDER_MS = 5000;

interface Eintrag {
  element: Medienelement;
  /** Whose file it has. */
  medium: Medium;
  /** Where the file can be loaded from, the best first. */
  adressen: readonly string[];
  /** Which address the element has. */
  stelle: number;
  /** When the last address failed, on the page's clock; null while there is hope. */
  gescheitert: number | null;
  /** Number of the last use. */
  benutzt: number;
}

/** Whether the browser has opened a file and found no picture in it that it could show, but perhaps its sound. */
function bildlos(element: Medienelement): boolean {
  return istVideo(element) && element.readyState >= HTMLMediaElement.HAVE_METADATA && !element.videoWidth;
}

/** A working copy shows what browsers can't and is quicker; the file itself is sharper. */
function pfadeVon({ path, proxy }: Medium, hd: boolean): string[] {
  return hd || !proxy ? [path] : [proxy, path];
}

const gleich = (a: readonly string[], b: readonly string[]) => a.join('\n') === b.join('\n');

/**
 * The media elements from which the monitor draws and which it lets sound, each under the name for which it was
 * asked. `melden` is told whenever one of them has something new to show.
 */
export class MediaPool {
  private readonly eintraege = new Map<string, Eintrag>();
  private readonly ort = document.createElement('div');
  /** Counts the uses; what was last used up to `grenze` and isn't in `gebraucht` has nothing to do. */
  private takt = 0;
  private grenze = 0;
  private gebraucht: ReadonlySet<string> = new Set();
  /** Part of every address: for minutes the browser shows what it has once read under one, not what is there now. */
  private seit = Date.now();

  constructor(private readonly melden: () => void = () => {}) {
    // Outside the page a video is decoded at a few frames a second.
    this.ort.style.cssText = 'position:fixed;left:-10px;top:0;opacity:0;pointer-events:none';
    this.ort.inert = true;
    document.body.append(this.ort);
  }

  /** The element with a name, made or given its new file when needed. */
  get(name: string, medium: Medium): Medienelement {
    const fassung = `${this.seit}-${medium.inhaltAbdruck}`;
    const adressen = pfadeVon(medium, name.startsWith(HD)).map((pfad) => `${fileUrl(pfad)}?${fassung}`);
    let eintrag = this.eintraege.get(name);
    if (eintrag && istVideo(eintrag.element) === (medium.kind === 'image')) {
      this.loesen(name);
      eintrag = undefined;
    }
    eintrag ??= this.uebernehmen(adressen) ?? this.anlegen(medium, adressen);
    Object.assign(eintrag, { medium, benutzt: ++this.takt });
    this.eintraege.set(name, eintrag);

    const { element, gescheitert } = eintrag;
    const spielt = istVideo(element) && !element.paused;
    // A working copy that gets ready in the middle of playing would only interrupt it.
    const veraltet = !gleich(eintrag.adressen, adressen) && (!spielt || this.ohneBild(name));
    const jetzt = performance.now();
    const nochmal = gescheitert !== null && jetzt - gescheitert >= WIEDER_MS;
    if (veraltet || nochmal) {
      eintrag.gescheitert = veraltet ? null : jetzt;
      this.laden(eintrag, adressen, 0);
    }
    return element;
  }

  /** Looks an element up without marking a use. */
  peek(name: string): Medienelement | undefined {
    return this.eintraege.get(name)?.element;
  }

  /** Whether an element will have no picture, however long one waits. */
  ohneBild(name: string): boolean {
    const eintrag = this.eintraege.get(name);
    return eintrag !== undefined && (eintrag.gescheitert !== null || bildlos(eintrag.element));
  }

  /** Whether an element has nothing of its file yet, but may still get it. */
  kommtNoch(name: string): boolean {
    const eintrag = this.eintraege.get(name);
    if (eintrag?.gescheitert !== null) return false;
    const { element } = eintrag;
    return istVideo(element) ? element.readyState < HTMLMediaElement.HAVE_CURRENT_DATA : !zeigtBild(element);
  }

  /**
   * Ends a frame: what it didn't use falls silent, and of the videos without use only the latest stay. `clipIds` are
   * those of the open timeline; elements of other clips go.
   */
  aufraeumen(gebraucht: ReadonlySet<string>, clipIds: ReadonlySet<string>): void {
    this.gebraucht = gebraucht;
    this.grenze = this.takt;
    for (const [name, { element }] of this.eintraege) {
      if (!gebraucht.has(name) && istVideo(element)) element.pause();
      if (!clipIds.has(name.replace(HD, ''))) this.loesen(name);
    }
    const videos = [...this.eintraege].filter(([, { element }]) => istVideo(element));
    const ruhende = videos
      .filter(([name]) => !gebraucht.has(name))
      .sort(([, a], [, b]) => a.benutzt - b.benutzt);
    for (const [name] of ruhende.slice(0, Math.max(0, videos.length - GRENZE_VIDEO))) this.loesen(name);
  }

  /** Releases the elements that show files themselves; a playing film has no time for them. */
  hdWeg(): void {
    for (const name of [...this.eintraege.keys()]) if (name.startsWith(HD)) this.loesen(name);
  }

  /** Releases all elements; files are read anew from here on. */
  leeren(): void {
    for (const name of [...this.eintraege.keys()]) this.loesen(name);
    this.seit = Date.now();
  }

  /** Releases everything. */
  destroy(): void {
    this.leeren();
    this.ort.remove();
  }

  /** An element without use that already has the file open: to seek in it is far quicker than to load it anew. */
  private uebernehmen(adressen: readonly string[]): Eintrag | undefined {
    for (const [name, eintrag] of this.eintraege) {
      if (this.gebraucht.has(name) || eintrag.benutzt > this.grenze) continue;
      if (!gleich(eintrag.adressen, adressen)) continue;
      this.eintraege.delete(name);
      return eintrag;
    }
    return undefined;
  }

  private anlegen(medium: Medium, adressen: readonly string[]): Eintrag {
    const element = medium.kind === 'image' ? new Image() : document.createElement('video');
    const eintrag: Eintrag = { element, medium, adressen, stelle: 0, gescheitert: null, benutzt: 0 };
    if (istVideo(element)) {
      Object.assign(element, { preload: 'auto', muted: true, playsInline: true });
      bilderVerfolgen(element, this.melden);
    } else element.decoding = 'async';
    element.style.cssText = 'width:1px;height:1px';
    const da = () => {
      eintrag.gescheitert = null;
      this.melden();
    };
    for (const ereignis of ['load', 'loadeddata', 'seeked']) element.addEventListener(ereignis, da);
    element.addEventListener('error', () => this.weiter(eintrag));
    this.ort.append(element);
    this.laden(eintrag, adressen, 0);
    return eintrag;
  }

  private laden(eintrag: Eintrag, adressen: readonly string[], stelle: number): void {
    const { element } = eintrag;
    Object.assign(eintrag, { adressen, stelle });
    element.src = adressen[stelle]!;
    if (!istVideo(element)) return;
    // With the new address it stands at the first frame.
    sucheVergessen(element);
    element.load();
  }

  /** An address failed: the next one, or none is left. */
  private weiter(eintrag: Eintrag): void {
    const { adressen, stelle, medium } = eintrag;
    if (stelle + 1 < adressen.length) {
      void kopienErneuern([medium]);
      this.laden(eintrag, adressen, stelle + 1);
    } else {
      eintrag.gescheitert = performance.now();
      setTimeout(this.melden, WIEDER_MS);
    }
    this.melden();
  }

  private loesen(name: string): void {
    const element = this.eintraege.get(name)?.element;
    this.eintraege.delete(name);
    if (!element) return;
    element.removeAttribute('src');
    if (istVideo(element)) {
      // Only this gives the decoder and the connection free.
      element.load();
      klangLoesen(element);
    }
    element.remove();
  }
}

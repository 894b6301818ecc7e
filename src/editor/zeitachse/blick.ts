import { bahnenBreite, SPURKOPF_BREITE } from '../../lib/zeitachse/masse.ts';
import {
  type Blick,
  einpassung,
  fensterGenuegt,
  type Sichtfenster,
  scrollFuerAnker,
  sichtfenster,
  type Zoomanker,
  zoomAnker,
  zoomBegrenzen,
} from '../../lib/zeitachse/sicht.ts';
import { editorStore } from '../store/store.ts';

/** What the lanes are drawn for: a zoom and the stretch of time around the visible part. */
export interface Ansicht extends Sichtfenster {
  zoom: number;
}

/** A place over the lanes. */
export interface Ort {
  /** Pixels from the start of the timeline. */
  x: number;
  /** Pixels from the upper edge of the first lane. */
  y: number;
  /** Seconds; before the start of the timeline they are negative. */
  zeit: number;
}

/** Milliseconds that the scrolling must rest before other panels learn of it. */
const SCROLL_RUHE = 180;

/**
 * Zoom and scroll position of one timeline panel. The store's zoom leads; when it changes, the window to draw
 * is worked out at once, so that the lanes are drawn once for both.
 */
export class Achsenblick {
  private rollen: HTMLElement | null = null;
  private bahnen: HTMLElement | null = null;
  private ansicht: Ansicht = { zoom: editorStore.getState().zoom, von: 0, bis: 0 };
  private readonly hoerer = new Set<() => void>();
  /** Applied when the new zoom is laid out. */
  private anker: Zoomanker | null = null;
  private letzterAnker: Zoomanker | null = null;
  private bild = 0;
  private ruhe = 0;

  readonly lesen = (): Ansicht => this.ansicht;

  readonly abonnieren = (hoerer: () => void): (() => void) => {
    this.hoerer.add(hoerer);
    return () => {
      this.hoerer.delete(hoerer);
    };
  };

  /** Takes the scrolling element and the one that holds the lanes, until the returned function is called. */
  verbinden(rollen: HTMLElement, bahnen: HTMLElement): () => void {
    this.rollen = rollen;
    this.bahnen = bahnen;
    this.fensterNehmen(this.blick().scrollLeft);
    const beobachter = new ResizeObserver(this.fensterPruefen);
    beobachter.observe(rollen);
    rollen.addEventListener('scroll', this.beimScrollen, { passive: true });
    const zoomFolgen = editorStore.subscribe(({ zoom }) => {
      if (zoom !== this.ansicht.zoom) this.zoomUebernehmen(zoom);
    });
    return () => {
      zoomFolgen();
      beobachter.disconnect();
      rollen.removeEventListener('scroll', this.beimScrollen);
      cancelAnimationFrame(this.bild);
      clearTimeout(this.ruhe);
      this.rollen = null;
      this.bahnen = null;
    };
  }

  /** The anchor that waits for its zoom. */
  readonly wartenderAnker = (): Zoomanker | null => this.anker;

  /** Zooms about the pointer, the playhead or the middle; `zeigerX` is a pixel of the window. */
  readonly zoomUmAnker = (zoom: number, zeigerX?: number): void => {
    const { playhead, setZoom } = editorStore.getState();
    if (this.rollen && !this.anker) {
      const x = zeigerX === undefined ? undefined : zeigerX - this.linkeKante();
      this.anker = zoomAnker(this.blick(), playhead, x, this.letzterAnker);
    }
    this.zoomSetzen(setZoom, zoomBegrenzen(zoom));
  };

  /** Makes a range of time fill the lanes. */
  readonly bereichEinpassen = (von: number, bis: number): void => {
    const { zoom, anker } = einpassung(von, bis, this.blick().breite);
    this.anker = anker;
    this.zoomSetzen(editorStore.getState().setZoom, zoom);
  };

  private zoomSetzen(setZoom: (zoom: number) => void, zoom: number) {
    if (zoom === this.ansicht.zoom) this.ankerAnwenden();
    else setZoom(zoom);
  }

  /** Puts the anchored time in its place. Call it when the new zoom is laid out and not yet painted. */
  ankerAnwenden(): void {
    const { rollen, anker } = this;
    if (!rollen || !anker) return;
    this.anker = null;
    this.letzterAnker = anker;
    rollen.scrollLeft = scrollFuerAnker(anker, this.ansicht.zoom, rollen.scrollWidth - rollen.clientWidth);
  }

  /** Scrolls to a position as far as the lanes reach. */
  scrollen(links: number): void {
    if (!this.rollen) return;
    this.anker = null;
    this.rollen.scrollLeft = links;
    this.fensterPruefen();
  }

  schieben(pixel: number): void {
    if (this.rollen) this.rollen.scrollLeft += pixel;
  }

  /** The place under the pointer. */
  ort({ clientX, clientY }: { clientX: number; clientY: number }): Ort {
    const kasten = this.bahnen?.getBoundingClientRect();
    const x = clientX - (kasten?.left ?? 0) - SPURKOPF_BREITE;
    return { x, y: clientY - (kasten?.top ?? 0), zeit: x / this.ansicht.zoom };
  }

  private linkeKante(): number {
    return (this.rollen?.getBoundingClientRect().left ?? 0) + SPURKOPF_BREITE;
  }

  private blick(): Blick {
    const { rollen, ansicht } = this;
    return {
      zoom: ansicht.zoom,
      scrollLeft: rollen?.scrollLeft ?? 0,
      breite: rollen ? rollen.clientWidth - SPURKOPF_BREITE : 1000,
    };
  }

  private zoomUebernehmen(zoom: number) {
    const { scrollLeft, breite } = this.blick();
    const groesster = bahnenBreite(editorStore.getState().duration(), zoom) - breite;
    this.ansicht = { ...this.ansicht, zoom };
    this.fensterNehmen(
      this.anker ? scrollFuerAnker(this.anker, zoom, groesster) : Math.min(scrollLeft, groesster),
    );
  }

  private fensterNehmen(scrollLeft: number) {
    this.ansicht = { zoom: this.ansicht.zoom, ...sichtfenster({ ...this.blick(), scrollLeft }) };
    for (const hoerer of this.hoerer) hoerer();
  }

  private readonly fensterPruefen = () => {
    const blick = this.blick();
    if (!fensterGenuegt(this.ansicht, sichtfenster(blick), blick)) this.fensterNehmen(blick.scrollLeft);
  };

  private readonly beimScrollen = () => {
    this.bild ||= requestAnimationFrame(() => {
      this.bild = 0;
      this.fensterPruefen();
    });
    clearTimeout(this.ruhe);
    this.ruhe = window.setTimeout(() => {
      if (this.rollen) editorStore.getState().setScrollX(this.rollen.scrollLeft);
    }, SCROLL_RUHE);
  };
}

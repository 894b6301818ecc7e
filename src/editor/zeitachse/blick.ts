import { type Bahnmass, bahnenBreite, LINEAL_HOEHE, SPURKOPF_BREITE } from '../../lib/zeitachse/masse.ts';
import { editorStore } from '../store/store.ts';
import {
  type Blick,
  fensterGenuegt,
  randSchub,
  type Sichtfenster,
  scrollFuerAnker,
  seiteZeigen,
  sichtfenster,
  type Zoomanker,
  zoomAnker,
  zoomBegrenzen,
  zoomFuerSpanne,
} from './geometrie/sicht.ts';

/** What the lanes are drawn for: a zoom and the stretch of time around the visible part. */
export interface Bahnansicht extends Sichtfenster {
  zoom: number;
  /** The part that the user saw when this was worked out. */
  sichtbar: Sichtfenster;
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

/** The elements of a panel: the scrolling one, all that scrolls in it, and the lanes. */
export interface Achsenelemente {
  rollen: HTMLElement;
  inhalt: HTMLElement;
  bahnen: HTMLElement;
}

type Zeiger = Pick<MouseEvent, 'clientX' | 'clientY'>;

/** Milliseconds that the scrolling must rest before other panels learn of it. */
const SCROLL_RUHE = 180;

/** Milliseconds that the zoom must rest before the lanes are drawn for it. */
const ZOOM_RUHE = 120;

/** How far drawn lanes may be stretched until then. */
const GROESSTE_DEHNUNG = 2;

/**
 * Zoom and scroll position of one timeline panel. Each zoom is applied once per frame by stretching what is
 * drawn already; the lanes are drawn anew when it rests, or when they no longer fill the view.
 */
export class Achsenblick {
  /** Pixels per second on the screen right now. */
  private jetzigerZoom = editorStore.getState().zoom;
  private ansicht: Bahnansicht = { zoom: this.jetzigerZoom, von: 0, bis: 0, sichtbar: { von: 0, bis: 0 } };
  /** Visible width of the lanes. */
  private breite = 1000;
  private elemente: Achsenelemente | null = null;
  private gehalten = false;
  private readonly hoerer = new Set<() => void>();
  private anker: Zoomanker | null = null;
  private letzterAnker: Zoomanker | null = null;
  private zoombild = 0;
  private zoomruhe = 0;
  private scrollbild = 0;
  private scrollruhe = 0;

  readonly abonnieren = (hoerer: () => void): (() => void) => {
    this.hoerer.add(hoerer);
    return () => {
      this.hoerer.delete(hoerer);
    };
  };

  /** What the lanes are drawn for. */
  readonly lesen = (): Bahnansicht => this.ansicht;

  /** The zoom as it stands on the screen; while it changes, the lanes are drawn for another one. */
  readonly zoom = (): number => this.jetzigerZoom;

  /** Takes the panel's elements, until the returned function is called. */
  verbinden(elemente: Achsenelemente): () => void {
    const { rollen } = elemente;
    this.elemente = elemente;
    this.breite = rollen.clientWidth - SPURKOPF_BREITE;
    this.zoomAnwenden();
    const beobachter = new ResizeObserver(() => {
      this.breite = rollen.clientWidth - SPURKOPF_BREITE;
      this.fensterPruefen(this.blick());
    });
    beobachter.observe(rollen);
    rollen.addEventListener('scroll', this.beimScrollen, { passive: true });
    const zoomFolgen = editorStore.subscribe(({ zoom }) => {
      if (zoom !== this.jetzigerZoom) this.zoombild ||= requestAnimationFrame(this.zoomAnwenden);
    });
    return () => {
      zoomFolgen();
      beobachter.disconnect();
      rollen.removeEventListener('scroll', this.beimScrollen);
      cancelAnimationFrame(this.zoombild);
      cancelAnimationFrame(this.scrollbild);
      clearTimeout(this.zoomruhe);
      clearTimeout(this.scrollruhe);
      this.zoombild = 0;
      this.scrollbild = 0;
      this.elemente = null;
    };
  }

  /** The anchor that waits for its zoom. */
  readonly wartenderAnker = (): Zoomanker | null => this.anker;

  /** Zooms about the pointer, the playhead or the middle; `zeigerX` is a pixel of the window. */
  readonly zoomUmAnker = (zoom: number, zeigerX?: number): void => {
    const { playhead, setZoom, duration } = editorStore.getState();
    if (this.elemente && !this.anker) {
      const x = zeigerX === undefined ? undefined : zeigerX - this.linkeKante();
      this.anker = zoomAnker(this.blick(), playhead, x, this.letzterAnker);
    }
    setZoom(zoomBegrenzen(zoom, duration()));
    this.zoombild ||= requestAnimationFrame(this.zoomAnwenden);
  };

  /** Makes a range of time fill the lanes. */
  readonly bereichEinpassen = (von: number, bis: number): void => {
    const { zoom, anker } = zoomFuerSpanne(von, bis, this.blick().breite);
    this.anker = anker;
    editorStore.getState().setZoom(zoom);
    this.zoombild ||= requestAnimationFrame(this.zoomAnwenden);
  };

  /** Scrolls to a position as far as the lanes reach. */
  scrollen(links: number): void {
    this.zoomAnwenden();
    if (!this.elemente) return;
    this.elemente.rollen.scrollLeft = links;
    this.fensterPruefen(this.blick());
  }

  /** Brings a place of a lane into sight, with as little scrolling as that takes. */
  zeigen(zeit: number, { oben, hoehe }: Pick<Bahnmass, 'oben' | 'hoehe'>): void {
    const links = seiteZeigen(this.blick(), zeit, zeit, true);
    if (links !== null) this.scrollen(links);
    if (!this.elemente) return;
    const { rollen } = this.elemente;
    const raum = rollen.clientHeight - LINEAL_HOEHE;
    rollen.scrollTop = Math.min(oben, Math.max(rollen.scrollTop, oben + hoehe - raum));
  }

  schieben(pixel: number): void {
    if (this.elemente) this.elemente.rollen.scrollLeft += pixel;
  }

  /** Goes on scrolling while a drag holds the pointer at an edge of the lanes; tells whether it does. */
  mitrollen({ clientX, clientY }: Zeiger, druck: Zeiger, senkrecht: boolean): boolean {
    if (!this.elemente) return false;
    const { rollen } = this.elemente;
    const oben = rollen.getBoundingClientRect().top + LINEAL_HOEHE;
    const dx = randSchub(clientX - this.linkeKante(), druck.clientX - this.linkeKante(), this.breite);
    const dy = senkrecht
      ? randSchub(clientY - oben, druck.clientY - oben, rollen.clientHeight - LINEAL_HOEHE)
      : 0;
    if (dx || dy) rollen.scrollBy(dx, dy);
    return dx !== 0 || dy !== 0;
  }

  /**
   * A drag begins; it ends with the returned function. Until then the lanes get no shorter, even if their last
   * clip does, and follow no playhead: either would take them away under the hand.
   */
  halten(): () => void {
    this.gehalten = true;
    const inhalt = this.elemente?.inhalt;
    if (inhalt) inhalt.style.minWidth = `${inhalt.offsetWidth}px`;
    return () => {
      this.gehalten = false;
      if (inhalt) inhalt.style.minWidth = '';
    };
  }

  /** Turns the page when the playhead leaves the view; from where it can't be seen only a jump brings it back. */
  folgen(von: number, nach: number, sprung: boolean): void {
    if (this.gehalten) return;
    if (this.zoombild) this.zoomAnwenden();
    const links = seiteZeigen(this.blick(), von, nach, sprung);
    if (links !== null) this.scrollen(links);
  }

  /** The place under the pointer. A new track that is only proposed moves the lanes down, but not what the hand means. */
  ort({ clientX, clientY }: Zeiger): Ort {
    const bahnen = this.elemente?.bahnen;
    const kasten = bahnen?.getBoundingClientRect();
    const x = clientX - (kasten?.left ?? 0);
    const verschoben = bahnen ? bahnen.offsetTop - LINEAL_HOEHE : 0;
    return { x, y: clientY - (kasten?.top ?? 0) + verschoben, zeit: x / this.jetzigerZoom };
  }

  private linkeKante(): number {
    return (this.elemente?.rollen.getBoundingClientRect().left ?? 0) + SPURKOPF_BREITE;
  }

  private blick(): Blick {
    return {
      zoom: this.jetzigerZoom,
      scrollLeft: this.elemente?.rollen.scrollLeft ?? 0,
      breite: this.breite,
    };
  }

  /** Lays the lanes out for the store's zoom and puts the anchored time in its place, all before the next paint. */
  private readonly zoomAnwenden = () => {
    this.zoombild = 0;
    const { elemente, anker, breite } = this;
    if (!elemente) return;
    const { rollen, inhalt } = elemente;
    const { zoom, duration } = editorStore.getState();
    this.jetzigerZoom = zoom;
    inhalt.style.setProperty('--zoom', String(zoom));
    this.anker = null;
    this.letzterAnker = anker;
    // Worked out rather than measured: asking the page would lay out every clip once more.
    const groesster = bahnenBreite(duration(), zoom) - breite;
    const scrollLeft = anker
      ? Math.round(scrollFuerAnker(anker, zoom, groesster))
      : Math.min(rollen.scrollLeft, groesster);
    if (anker) rollen.scrollLeft = scrollLeft;
    const blick = { zoom, scrollLeft, breite };
    clearTimeout(this.zoomruhe);
    if (!this.dehnbar(blick)) this.fensterNehmen(blick);
    else if (zoom !== this.ansicht.zoom)
      this.zoomruhe = window.setTimeout(() => this.fensterNehmen(this.blick()), ZOOM_RUHE);
    this.melden();
  };

  /** Whether the drawn lanes still fill the view at this zoom, and well enough. */
  private dehnbar({ zoom, scrollLeft, breite }: Blick): boolean {
    const gezeichnet = this.ansicht;
    const dehnung = Math.max(zoom / gezeichnet.zoom, gezeichnet.zoom / zoom);
    const gefuellt = gezeichnet.von * zoom <= scrollLeft && gezeichnet.bis * zoom >= scrollLeft + breite;
    return gefuellt && dehnung <= GROESSTE_DEHNUNG;
  }

  private fensterNehmen(blick: Blick) {
    const { zoom, scrollLeft, breite } = blick;
    const sichtbar = { von: scrollLeft / zoom, bis: (scrollLeft + breite) / zoom };
    this.ansicht = { zoom, ...sichtfenster(blick), sichtbar };
    this.melden();
  }

  private melden() {
    for (const hoerer of this.hoerer) hoerer();
  }

  private fensterPruefen(blick: Blick) {
    if (!fensterGenuegt(this.ansicht, sichtfenster(blick), blick)) this.fensterNehmen(blick);
  }

  private readonly beimScrollen = () => {
    this.scrollbild ||= requestAnimationFrame(() => {
      this.scrollbild = 0;
      // While the zoom changes, it decides when the lanes are drawn.
      if (this.ansicht.zoom === this.jetzigerZoom) this.fensterPruefen(this.blick());
    });
    clearTimeout(this.scrollruhe);
    this.scrollruhe = window.setTimeout(() => {
      if (this.elemente) editorStore.getState().setScrollX(this.elemente.rollen.scrollLeft);
    }, SCROLL_RUHE);
  };
}

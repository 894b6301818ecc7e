import { mitEigenenUebergaengen } from '../../lib/bild/eigeneuebergaenge.ts';
import type { Pixelmass } from '../../lib/bild/zelle.ts';
import type { Clip, Medium, Projekt } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { type Einsatz, einsaetze, vorlauf } from '../../lib/wiedergabe/einsatz.ts';
import { bildmasse } from '../../zeichnen/groesse.ts';
import { medienAbgleichen } from './abgleich.ts';
import {
  gezeigteSekunde,
  hdName,
  istVideo,
  MediaPool,
  type Medienelement,
  zeichenbar,
  zeigtBild,
} from './medienelemente.ts';
import { halteBei } from './sprung.ts';
import { ziehtJetzt } from './spulen.ts';
import { Standbilder } from './standbilder.ts';

/** Which pictures the timeline wants, and how. */
export interface Stellung {
  zeit: Sekunden<'film'>;
  spielt: boolean;
  /** The playhead rests, so the files themselves are worth loading where working copies played. */
  scharf: boolean;
}

/** How far the pictures are that a frame needs. */
export interface Bildstand {
  /** Every clip can be drawn as the timeline wants it. */
  ganz: boolean;
  /** Every clip shows its file where that was asked for. */
  scharf: boolean;
  /** Seconds by which even the quickest of the playing media is behind the clock. */
  rueckstand: number;
  /** Files that the browser can't show; a still stands in their place. */
  unlesbar: readonly Medium[];
}

/** Longest time that a frame of a playing file stands. */
const BILDDAUER = 1 / 30;

/**
 * Whether a playing element shows a frame beside its clip. No clock is exact to the frame, but one frame of another
 * scene at a cut is seen by everybody.
 */
function nebenClip(element: Medienelement, { laeuft, clip }: Einsatz): boolean {
  const zeit = laeuft && istVideo(element) ? gezeigteSekunde(element) : null;
  return zeit !== null && (zeit + BILDDAUER <= clip.in || zeit >= clip.out);
}

/** A working copy of an HDR file has colours that the screen can show; the file itself hasn't. */
const hatSchaerferes = ({ proxy, kind, hdr }: Medium) => Boolean(proxy) && kind === 'video' && !hdr;

/** The media of the open timeline: keeps their elements where the playhead is and gives the monitor their pictures. */
export class Quellen {
  readonly pool: MediaPool;
  private readonly standbilder: Standbilder;
  private bilder = new Map<string, Medienelement>();
  /** The second that the lowest video showed when the monitor was last drawn. */
  private letztesBild: number | null = null;

  constructor(melden: () => void) {
    this.pool = new MediaPool(melden);
    this.standbilder = new Standbilder(melden);
  }

  /** Sends every element to where the timeline wants it, and tells how far they are. */
  stellen(projekt: Projekt, stellung: Stellung): Bildstand {
    const { zeit, spielt } = stellung;
    const gebraucht = new Set<string>();
    const jetzt = einsaetze(projekt, zeit, spielt);
    const rueckstaende = jetzt
      .map((einsatz) => this.einsetzen(einsatz, gebraucht))
      .filter((einer) => einer !== null);
    if (spielt) {
      this.pool.hdWeg();
      for (const einsatz of vorlauf(projekt, zeit))
        if (!gebraucht.has(einsatz.element)) this.einsetzen(einsatz, gebraucht);
    }

    this.bilder = new Map();
    const stand = { ganz: true, scharf: true, unlesbar: new Set<Medium>() };
    for (const einsatz of jetzt) {
      const bild = einsatz.sichtbar && this.bildFuer(einsatz, stellung, gebraucht, stand);
      if (bild) this.bilder.set(einsatz.clip.id, bild);
    }
    // The user's own transitions are clips of their own here.
    const clipIds = new Set(mitEigenenUebergaengen(projekt).clips.map(({ id }) => id));
    this.pool.aufraeumen(gebraucht, clipIds);
    const rueckstand = rueckstaende.length ? Math.min(...rueckstaende) : 0;
    return { ...stand, rueckstand, unlesbar: [...stand.unlesbar] };
  }

  /** The picture that a media clip shows now. */
  readonly bild = ({ id }: Clip): { quelle: Medienelement; masse: Pixelmass } | null => {
    const element = this.bilder.get(id);
    return element ? { quelle: element, masse: bildmasse(element) } : null;
  };

  /** The frame that the lowest video shows. */
  private taktbild(): number | null {
    const video = [...this.bilder.values()].find(istVideo);
    return video ? gezeigteSekunde(video) : null;
  }

  /** What the lowest video says about drawing the monitor anew. */
  takt(): 'neuesBild' | 'altesBild' | 'ohneVideo' {
    const bild = this.taktbild();
    if (bild === null) return 'ohneVideo';
    return bild === this.letztesBild ? 'altesBild' : 'neuesBild';
  }

  /** Notes that the monitor shows the pictures of this moment. */
  gezeichnet(): void {
    this.letztesBild = this.taktbild();
  }

  beenden(): void {
    this.pool.destroy();
  }

  /** Gives the seconds by which a playing element is behind. */
  private einsetzen(einsatz: Einsatz, gebraucht: Set<string>): number | null {
    const element = this.pool.get(einsatz.element, einsatz.medium);
    gebraucht.add(einsatz.element);
    return !einsatz.geteilt && istVideo(element) ? medienAbgleichen(element, einsatz) : null;
  }

  /** What shows a clip now; what is still missing goes into `stand`. */
  private bildFuer(
    einsatz: Einsatz,
    { spielt, scharf }: Stellung,
    gebraucht: Set<string>,
    stand: { ganz: boolean; scharf: boolean; unlesbar: Set<Medium> },
  ): Medienelement | null {
    const { element: name, medium, quellzeit } = einsatz;
    if (this.pool.ohneBild(name)) {
      stand.unlesbar.add(medium);
      return this.standbilder.bild(medium, quellzeit, spielt);
    }
    const element = this.pool.peek(name)!;
    // While the user scrubs, any frame on the way is better than none.
    if (!(ziehtJetzt() ? zeigtBild : zeichenbar)(element) || nebenClip(element, einsatz)) {
      stand.ganz = false;
      return null;
    }
    if (!scharf || !hatSchaerferes(medium)) return element;

    const datei = this.pool.get(hdName(name), medium);
    gebraucht.add(hdName(name));
    if (this.pool.ohneBild(hdName(name)) || !istVideo(datei)) return element;
    halteBei(datei, quellzeit);
    if (zeichenbar(datei)) return datei;
    stand.scharf = false;
    return element;
  }
}

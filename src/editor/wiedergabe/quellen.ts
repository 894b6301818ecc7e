import { mitEigenenUebergaengen } from '../../lib/bild/eigeneuebergaenge.ts';
import type { Pixelmass } from '../../lib/bild/zelle.ts';
import type { Clip, Medium, Projekt } from '../../lib/projekt/typen.ts';
import { clipLautstaerke } from '../../lib/ton/lautstaerke.ts';
import { type Einsatz, einsaetze, vorlauf } from '../../lib/wiedergabe/einsatz.ts';
import type { Dateibild } from '../../zeichnen/clip/clip.ts';
import { bildmasse } from '../../zeichnen/groesse.ts';
import { medienAbgleichen } from './abgleich.ts';
import { elementbild, istVideo, type Medienelement } from './elementbild.ts';
import { hdName, MediaPool } from './medienelemente.ts';
import { halteBei } from './sprung.ts';
import { ziehtJetzt } from './spulen.ts';
import { Standbilder } from './standbilder.ts';
import type { Stellung } from './stellung.ts';
import { Verkleinerer } from './verkleinerer.ts';

/** How far the pictures are that a frame needs. */
export interface Bildstand {
  /** Every clip can be drawn as the timeline wants it. */
  ganz: boolean;
  /** Every clip shows its file where that was asked for. */
  scharf: boolean;
  /** Seconds by which the playing media are behind the clock. */
  rueckstand: number;
  /** Files that the frame needs and that have nothing to give yet. */
  erwartet: readonly Medium[];
  /** Where in the film the first clip of such a file begins. */
  erwartetAb: number;
  /** Files that the browser can't show; a still stands in their place. */
  unlesbar: readonly Medium[];
}

/** A clip's picture, and the element that it is from. */
export interface Clipbildquelle extends Dateibild {
  element: Medienelement;
}

/** The pictures of a moment. They stay while the videos play on. */
export interface Spielbilder {
  bild: (clip: Clip) => Clipbildquelle | null;
  schliessen: () => void;
}

/** What shows a clip now. */
interface Clipquelle {
  clip: Clip;
  element: Medienelement;
  /** The frame of a video that plays or has just come: the element may be drawn with the next one, or empty. */
  frame: VideoFrame | null;
  laeuft: boolean;
}

/** A frame that reaches at least this many seconds into a clip belongs to it, or half of one that is shorter. */
const HINEIN = 1 / 60;

const sekunde = ({ timestamp }: VideoFrame) => timestamp / 1e6;

/**
 * Whether a playing file shows a frame beside its clip. No clock is exact to the frame, but one frame of another scene
 * at a cut is seen by everybody.
 */
function nebenClip(frame: VideoFrame, { clip }: Einsatz): boolean {
  const von = sekunde(frame);
  const dauer = (frame.duration ?? 0) / 1e6 || 2 * HINEIN;
  const hinein = Math.min(HINEIN, dauer / 2);
  return von + dauer - hinein < clip.in || von + hinein > clip.out;
}

/** A working copy of an HDR file has colours that the screen can show; the file itself hasn't. */
const hatSchaerferes = ({ proxy, kind, hdr }: Medium) => Boolean(proxy) && kind === 'video' && !hdr;

/** The media of the open timeline: keeps their elements where the playhead is and gives the monitor their pictures. */
export class Quellen {
  readonly pool: MediaPool;
  private readonly standbilder: Standbilder;
  private readonly verkleinerer = new Verkleinerer();
  private bilder = new Map<string, Clipquelle>();
  /** The clips of the project that was shown last: a long one has thousands, and they rarely change. */
  private clipIds: { von: Projekt | null; ids: ReadonlySet<string> } = { von: null, ids: new Set() };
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
    const rueckstaende = jetzt.flatMap((einsatz) => {
      const sekunden = this.einsetzen(einsatz, gebraucht, stellung);
      return sekunden === null ? [] : [{ sekunden, hoerbar: einsatz.lautstaerke > 0 }];
    });
    if (spielt) {
      this.pool.hdWeg();
      for (const einsatz of vorlauf(projekt, zeit))
        if (!gebraucht.has(einsatz.element)) this.einsetzen(einsatz, gebraucht, stellung);
    }

    this.bilderSchliessen();
    const stand = {
      ganz: true,
      scharf: true,
      unlesbar: new Set<Medium>(),
      erwartet: new Set<Medium>(),
    };
    let erwartetAb = Number.POSITIVE_INFINITY;
    for (const einsatz of jetzt) {
      const { clip, medium, element, sichtbar } = einsatz;
      const bild = sichtbar && this.bildFuer(einsatz, stellung, gebraucht, stand);
      if (bild) this.bilder.set(clip.id, bild);
      if (this.pool.kommtNoch(element) && (sichtbar || clipLautstaerke(clip, projekt))) {
        stand.erwartet.add(medium);
        erwartetAb = Math.min(erwartetAb, clip.start);
      }
    }
    if (this.clipIds.von !== projekt) {
      // The user's own transitions are clips of their own here.
      const ids = new Set(mitEigenenUebergaengen(projekt).clips.map(({ id }) => id));
      this.clipIds = { von: projekt, ids };
    }
    this.pool.aufraeumen(gebraucht, this.clipIds.ids);
    // Pictures can wait for the slowest of them, but sound only for itself.
    const hoerbare = rueckstaende.filter(({ hoerbar }) => hoerbar);
    const rueckstand = hoerbare.length
      ? Math.min(...hoerbare.map(({ sekunden }) => sekunden))
      : Math.max(0, ...rueckstaende.map(({ sekunden }) => sekunden));
    return {
      ...stand,
      rueckstand,
      erwartetAb,
      unlesbar: [...stand.unlesbar],
      erwartet: [...stand.erwartet],
    };
  }

  /** The picture that a media clip shows now. */
  readonly bild = ({ id }: Clip): Clipbildquelle | null => {
    const von = this.bilder.get(id);
    return von
      ? { quelle: von.frame ?? von.element, masse: bildmasse(von.element), element: von.element }
      : null;
  };

  /** Whether the pictures of this moment needn't wait for those of an earlier one. */
  get bereit(): boolean {
    const frames = [...this.bilder.values()].filter(({ frame }) => frame).length;
    return this.verkleinerer.frei(frames);
  }

  /**
   * The pictures of this moment, those of playing videos as small as `mass` says. Null when the browser can't draw one of
   * them.
   */
  async spielbilder(mass: (clip: Clip, masse: Pixelmass) => Pixelmass): Promise<Spielbilder | null> {
    this.gezeichnet();
    const kleine: ImageBitmap[] = [];
    const schliessen = () => {
      for (const klein of kleine) klein.close();
    };
    const bilder = new Map<string, Clipbildquelle>();
    const verkleinern = async (quelle: Clipquelle) => {
      const { clip, element, frame } = quelle;
      const dateimasse = bildmasse(element);
      bilder.set(clip.id, { quelle: element, masse: dateimasse, element });
      if (!frame) return true;
      quelle.frame = null;
      const klein = await this.verkleinerer.klein(frame, mass(clip, dateimasse));
      if (!klein) return false;
      kleine.push(klein);
      bilder.set(clip.id, { quelle: klein, masse: bildmasse(klein), dateimasse, element });
      return true;
    };
    const fertig = await Promise.all([...this.bilder.values()].map(verkleinern));
    if (fertig.every(Boolean)) return { bild: ({ id }) => bilder.get(id) ?? null, schliessen };
    schliessen();
    return null;
  }

  private bilderSchliessen(): void {
    for (const { frame } of this.bilder.values()) frame?.close();
    this.bilder = new Map();
  }

  /** The second of its file that the lowest playing video shows. */
  private taktbild(): number | null {
    const frame = [...this.bilder.values()].find((bild) => bild.laeuft && bild.frame)?.frame;
    return frame ? sekunde(frame) : null;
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
    this.bilderSchliessen();
    this.verkleinerer.beenden();
    this.pool.destroy();
  }

  /** Gives the seconds by which a playing element is behind. */
  private einsetzen(einsatz: Einsatz, gebraucht: Set<string>, stellung: Stellung): number | null {
    const element = this.pool.get(einsatz.element, einsatz.medium);
    gebraucht.add(einsatz.element);
    if (!istVideo(element)) return null;
    this.verkleinerer.vorbereiten();
    return einsatz.geteilt ? null : medienAbgleichen(element, einsatz, stellung);
  }

  /** What shows a clip now; what is still missing goes into `stand`. */
  private bildFuer(
    einsatz: Einsatz,
    { spielt, scharf }: Stellung,
    gebraucht: Set<string>,
    stand: { ganz: boolean; scharf: boolean; unlesbar: Set<Medium> },
  ): Clipquelle | null {
    const { clip, element: name, medium, quellzeit, laeuft } = einsatz;
    if (this.pool.ohneBild(name)) {
      stand.unlesbar.add(medium);
      const element = this.standbilder.bild(medium, quellzeit, spielt);
      return element && { clip, element, frame: null, laeuft: false };
    }
    const element = this.pool.peek(name)!;
    const { frame, fehlt } = elementbild(element, ziehtJetzt() ? 'spult' : laeuft ? 'spielt' : 'steht');
    if (fehlt || (laeuft && frame && nebenClip(frame, einsatz))) {
      frame?.close();
      stand.ganz = false;
      return null;
    }
    const bild = { clip, element, frame, laeuft };
    if (!scharf || !hatSchaerferes(medium)) return bild;

    const datei = this.pool.get(hdName(name), medium);
    gebraucht.add(hdName(name));
    if (this.pool.ohneBild(hdName(name)) || !istVideo(datei)) return bild;
    halteBei(datei, quellzeit);
    const scharfes = elementbild(datei, 'steht');
    if (scharfes.fehlt) {
      stand.scharf = false;
      return bild;
    }
    frame?.close();
    return { ...bild, element: datei, frame: scharfes.frame };
  }
}

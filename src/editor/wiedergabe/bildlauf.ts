import { shallow } from 'zustand/shallow';
import { monitormass } from '../../lib/bild/monitormass.ts';
import type { Pixelmass } from '../../lib/bild/zelle.ts';
import type { Einstellungswerte } from '../../lib/einstellungen/typen.ts';
import type { Clip, Medium } from '../../lib/projekt/typen.ts';
import { fortsetzungen } from '../../lib/wiedergabe/fortsetzung.ts';
import { type Clipangaben, gezeigtesMass } from '../../zeichnen/clip/clip.ts';
import { filmZeichnen } from '../../zeichnen/clip/film.ts';
import { groesseAendern } from '../../zeichnen/groesse.ts';
import { fehlendeSuchen } from '../medien/fehlende.ts';
import { type EditorStore, editorStore } from '../store/store.ts';
import { Abspieler } from './abspieler.ts';
import { auffrischenAnmelden } from './auffrischen.ts';
import { Bildtakt } from './bildtakt.ts';
import { istVideo, type Medienelement } from './elementbild.ts';
import { kiMaskeFuerClip, maskeLaeuft } from './freistellung.ts';
import { zaehlLeinwand } from './messung.ts';
import { Quellen, type Spielbilder } from './quellen.ts';
import { spielerAnmelden } from './spieler.ts';
import { ziehtJetzt } from './spulen.ts';

/** The playhead rests this long after its last move; then the files themselves are worth loading. */
const RUHE_MS = 220;
/** A playing film waits for files that have nothing to give after this time. */
const WARTEN_AB_MS = 500;
/** After this time the monitor names what it waits for, and a still picture is drawn as far as it has come. */
const GEDULD_MS = 2500;
/** How often to look after media that keep the picture waiting. */
const NACHSEHEN_MS = 250;

/** Drawn frames whose times are remembered. */
const BILDZEITEN = 1000;

/** Longest side at which masks and effects are computed. */
const ARBEITSMASS = { grob: 640, spielt: 1440, ruht: 2160 };

/**
 * A playing film is drawn once for each of its frames; these are the frames since the last drawing after which the
 * next one is due. The lowest video gives the beat, since a picture drawn between two of its frames would show the
 * first one twice. When it falters, or without any, the clock does.
 */
const FAELLIG = { neuesBild: 0.45, altesBild: 1.25, ohneVideo: 0.95 };

/** Everything that changes the picture, beside the media themselves. */
const bildwerte = (stand: EditorStore) => ({
  project: stand.project,
  playhead: stand.playhead,
  playing: stand.playing,
  vorschauGrob: stand.vorschauGrob,
  farbVorher: stand.farbVorher,
  bereich: stand.bereich,
  farbMaske: stand.farbMaske,
  farbWischer: stand.farbWischer,
  farbLupe: stand.farbLupe,
  farbVariante: stand.farbVariante,
  pipette: stand.pipette,
  zieht: ziehtJetzt(),
});

/** Files under the playhead that the monitor can't show. */
export interface Medienhinweis {
  /** The browser can't read them. */
  unlesbar: readonly Medium[];
  /** They keep the picture waiting, and have done so for long. */
  erwartet: readonly Medium[];
}

/** Lets a context count in pixels of the project's frame, and gives its size. */
function rahmenSetzen(stift: CanvasRenderingContext2D, { project }: EditorStore): Pixelmass {
  const { width: b, height: h } = project.settings;
  stift.setTransform(stift.canvas.width / b, 0, 0, stift.canvas.height / h, 0, 0);
  return { b, h };
}

/**
 * Runs a monitor: plays the open timeline with its sound and draws it onto a canvas. While nothing changes it rests.
 * `melden` is told of the files under the playhead that don't show, whenever they change.
 */
export class Bildlauf {
  private readonly quellen = new Quellen(() => this.auffrischen());
  private readonly abspieler = new Abspieler();
  private readonly takt = new Bildtakt((jetzt) => this.bild(jetzt));
  private readonly stift: CanvasRenderingContext2D;
  private readonly enden: (() => void)[];
  private qualitaet: Einstellungswerte['vorschauQualitaet'] = 'halb';
  private breite = 0;

  private werte: ReturnType<typeof bildwerte> | null = null;
  private projekt: symbol | null = null;
  private zeitachse = '';
  /** The canvas doesn't show yet what it should. */
  private veraltet = true;
  /** It shows that, but smaller computed than it could be. */
  private grob = false;
  /** On the clock of the frames: when the playhead last moved, when the canvas was last drawn. */
  private bewegt = 0;
  private gezeichnet = 0;
  /** Frames of the playing film: the newest that was begun, the newest that shows or counts for nothing any more. */
  private begonnen = 0;
  private erledigt = 0;
  /** Since when media keep the picture waiting, and where in the film that began. */
  private wartet: { seit: number; bei: number } | null = null;
  /** The time of the film at the frame before. */
  private davor = 0;
  private hinweis: Medienhinweis = { unlesbar: [], erwartet: [] };
  /** Called whenever the playhead rests and every picture is there, as sharp as it gets. */
  private gestellt: () => void = () => {};
  /** The still that was asked for last: there is one playhead, so the next one waits for it. */
  private letztesStandbild: Promise<unknown> = Promise.resolve();
  /** Frames drawn so far, when the last ones were, and the time of the film that the newest shows. */
  readonly zaehler = { n: 0, zeiten: [] as number[], film: 0 };

  constructor(
    leinwand: HTMLCanvasElement,
    private readonly melden: (hinweis: Medienhinweis) => void,
  ) {
    // Not an opaque canvas: that would give titles the coloured edges of screen text, which no export has.
    this.stift = leinwand.getContext('2d')!;
    const groesse = new ResizeObserver(([eintrag]) => {
      this.breite = eintrag!.contentRect.width;
      this.auffrischen();
    });
    groesse.observe(leinwand);
    this.enden = [
      spielerAnmelden(this.abspieler),
      editorStore.subscribe((neu, alt) => {
        if (neu.projektMarke !== alt.projektMarke) {
          this.abspieler.anhalten();
          // What was replaced under its name since the former project had it open is to show anew.
          this.quellen.pool.leeren();
        }
        // Seeking takes longest of all, so it doesn't wait for the frame.
        if (!neu.playing && neu.playhead !== alt.playhead)
          this.quellen.stellen(neu.project, {
            zeit: neu.playhead,
            um: performance.now(),
            spielt: false,
            wartet: false,
            scharf: false,
          });
        this.takt.naechstes();
      }),
      auffrischenAnmelden(() => this.auffrischen()),
      () => groesse.disconnect(),
      () => this.takt.beenden(),
      () => this.quellen.beenden(),
    ];
    this.takt.naechstes();
  }

  beenden(): void {
    for (const ende of this.enden) ende();
  }

  /** Whether a clip plays from a video or sound file. */
  spielt(clipId: string): boolean {
    const { project } = editorStore.getState();
    const element = this.quellen.pool.peek(fortsetzungen(project).get(clipId) ?? clipId);
    return element !== undefined && istVideo(element) && element.duration > 0;
  }

  /** What shows a clip under the playhead now; null while nothing does. */
  bildVon(clipId: string): Medienelement | null {
    const clip = editorStore.getState().project.clips.find(({ id }) => id === clipId);
    return (clip && this.quellen.bild(clip)?.element) ?? null;
  }

  /** Sets how finely the monitor draws. */
  setQualitaet(qualitaet: Einstellungswerte['vorschauQualitaet']): void {
    this.qualitaet = qualitaet;
    this.auffrischen();
  }

  /**
   * The frame at a time of the timeline, as large as the project's frame and without loss. The playhead goes there,
   * and the media get all the time they need.
   */
  standbild(zeit: number): Promise<HTMLCanvasElement> {
    const bild = this.letztesStandbild.then(() => this.standbildMalen(zeit));
    this.letztesStandbild = bild.catch(() => {});
    return bild;
  }

  private async standbildMalen(zeit: number): Promise<HTMLCanvasElement> {
    this.abspieler.anhalten();
    editorStore.getState().setPlayhead(zeit);
    await new Promise<void>((fertig) => {
      this.gestellt = fertig;
      this.auffrischen();
    });
    const stand = editorStore.getState();
    const { width, height } = stand.project.settings;
    const leinwand = Object.assign(document.createElement('canvas'), { width, height });
    this.malen(leinwand.getContext('2d')!, stand, stand.playhead, { bild: this.quellen.bild });
    return leinwand;
  }

  /** Draws anew with the next frame. */
  private auffrischen(): void {
    this.veraltet = true;
    this.takt.naechstes();
  }

  private bild(jetzt: number): void {
    const wartet = this.wartetSchon(jetzt, WARTEN_AB_MS);
    const zeit = this.abspieler.zeit(jetzt, wartet?.bei ?? null);
    const stand = editorStore.getState();
    this.aenderungenMerken(stand, jetzt);
    const { playing } = stand;
    const wartend = playing && wartet !== null;
    const spielt = playing && !wartend;
    const ruht = !playing && !ziehtJetzt() && jetzt - this.bewegt >= RUHE_MS;

    const stellung = { zeit, um: jetzt, spielt, wartet: wartend, scharf: ruht };
    const bilder = this.quellen.stellen(stand.project, stellung);
    const { ganz, scharf, unlesbar, erwartet } = bilder;
    this.abspieler.rueckstand(bilder.rueckstand);
    // A slow frame may have gone far into the clip that comes late; the film goes on from where that begins.
    const bei = Math.min(zeit, Math.max(this.davor, bilder.erwartetAb));
    this.wartet = erwartet.length ? (this.wartet ?? { seit: jetzt, bei }) : null;
    this.davor = zeit;
    const langeSchon = this.wartetSchon(jetzt, GEDULD_MS) !== null;
    this.hinweisen({ unlesbar, erwartet: langeSchon ? erwartet : [] });

    // A playing film keeps its last whole picture.
    const zeigbar = ganz || (langeSchon && !playing);
    const steht = ruht && !stand.vorschauGrob && jetzt - this.gezeichnet >= RUHE_MS;
    if (spielt) {
      if (zeigbar && this.quellen.bereit && this.faellig(stand, jetzt))
        void this.weiterspielen(stand, zeit, jetzt);
    } else {
      this.erledigt = this.begonnen;
      if (zeigbar && this.veraltet && !wartend) this.zeichnen(stand, zeit, jetzt);
      else if (steht && this.grob) this.zeichnen(stand, zeit, jetzt, { genau: true });
    }
    if (playing) this.takt.naechstes();
    else if (this.veraltet || !scharf) this.takt.spaeter(NACHSEHEN_MS);
    else if (!ruht || this.grob) this.takt.spaeter(RUHE_MS);
    else if (!maskeLaeuft()) this.gestellt();
  }

  /** What keeps the picture waiting for at least so long. */
  private wartetSchon(jetzt: number, ms: number) {
    return this.wartet && jetzt - this.wartet.seit >= ms ? this.wartet : null;
  }

  private hinweisen(hinweis: Medienhinweis): void {
    const { unlesbar, erwartet } = this.hinweis;
    if (shallow(hinweis.unlesbar, unlesbar) && shallow(hinweis.erwartet, erwartet)) return;
    // Perhaps it has only now gone.
    if (hinweis.unlesbar.length) void fehlendeSuchen();
    this.hinweis = hinweis;
    this.melden(hinweis);
  }

  private aenderungenMerken(stand: EditorStore, jetzt: number): void {
    const { settings, aktiveSequenz = '' } = stand.project;
    const werte = bildwerte(stand);
    if (!shallow(werte, this.werte)) this.veraltet = true;
    if (stand.playhead !== this.werte?.playhead) this.bewegt = jetzt;
    this.werte = werte;

    const rahmen = { b: settings.width, h: settings.height };
    const mass = monitormass(rahmen, this.breite, window.devicePixelRatio, this.qualitaet);
    if (groesseAendern(this.stift, mass)) this.veraltet = true;

    // No picture of another timeline may stay while this one's media load.
    if (stand.projektMarke === this.projekt && aktiveSequenz === this.zeitachse) return;
    this.stift.reset();
    this.erledigt = this.begonnen;
    this.projekt = stand.projektMarke;
    this.zeitachse = aktiveSequenz;
  }

  private faellig({ project }: EditorStore, jetzt: number): boolean {
    const bilder = ((jetzt - this.gezeichnet) / 1000) * (project.settings.fps || 30);
    return bilder >= FAELLIG[this.quellen.takt()];
  }

  /** Draws the playing film once its pictures are ready, which takes a moment. */
  private async weiterspielen(stand: EditorStore, zeit: number, jetzt: number): Promise<void> {
    this.begonnen++;
    this.gezeichnet = jetzt;
    const nummer = this.begonnen;
    const rahmen = rahmenSetzen(this.stift, stand);
    const bilder = await this.quellen.spielbilder((clip, masse) =>
      gezeigtesMass(this.stift, clip, Math.max(0, zeit - clip.start), rahmen, masse),
    );
    if (bilder && nummer > this.erledigt) {
      this.erledigt = nummer;
      this.zeichnen(stand, zeit, jetzt, { bilder });
    }
    bilder?.schliessen();
  }

  private zeichnen(
    stand: EditorStore,
    zeit: number,
    jetzt: number,
    { genau = false, bilder }: { genau?: boolean; bilder?: Spielbilder } = {},
  ): void {
    this.grob = false;
    const vergroebert = () => {
      this.grob = true;
    };
    const { farbVorher, farbMaske, farbWischer, bereich } = stand;
    this.malen(this.stift, stand, zeit, {
      bild: bilder?.bild ?? this.quellen.bild,
      ...(!genau && { vergroebert }),
      pruefansicht: true,
      farbansicht: {
        // Elsewhere nobody could see why the colours are missing.
        vorher: farbVorher && bereich === 'farbe',
        auswahl: farbMaske,
        geteilt: farbWischer && bereich === 'farbe',
        ungestanzt: stand.pipette,
      },
    });
    this.veraltet = false;
    if (!bilder) {
      this.quellen.gezeichnet();
      this.gezeichnet = jetzt;
    }
    this.zaehler.n++;
    this.zaehler.film = zeit;
    zaehlLeinwand();
    this.zaehler.zeiten.push(jetzt);
    if (this.zaehler.zeiten.length > BILDZEITEN) this.zaehler.zeiten.shift();
  }

  private malen(
    stift: CanvasRenderingContext2D,
    stand: EditorStore,
    zeit: number,
    {
      bild,
      ...wie
    }: Pick<Clipangaben, 'vergroebert' | 'farbansicht' | 'pruefansicht'> & Pick<Spielbilder, 'bild'>,
  ): void {
    const { project, playing, vorschauGrob } = stand;
    rahmenSetzen(stift, stand);
    const arbeitsmass = ARBEITSMASS[vorschauGrob ? 'grob' : playing ? 'spielt' : 'ruht'];
    const subjekt = (clip: Clip) => {
      const von = bild(clip);
      return von && kiMaskeFuerClip(clip, von.element, playing);
    };
    filmZeichnen(stift, project, zeit, { ...wie, bild, subjekt, arbeitsmass, spielt: playing });
  }
}

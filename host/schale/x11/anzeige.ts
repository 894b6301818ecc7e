/// <reference path="./x11.d.ts" />
import { createClient, type Ereignis, eventMask, type Klient, type Schirm } from 'x11';
import { fehlercode } from '../../ablage/fehlertext.ts';

/** Far enough that no part of a hidden window reaches a screen. */
const AUSSERHALB = -30_000;
const KNOPF_1 = 0x100;
/** Number of the event by which programs talk to the window manager. */
const CLIENT_MESSAGE = 33;
/** Says that the user wants it; a wish of the program alone may only make the task bar blink. */
const VOM_NUTZER = 2;
/** A press that moves less is a click. */
const RUHE_PX = 4;

/** How a window is to stand on the screen, in its pixels. */
export interface Zeigewunsch {
  x: number;
  y: number;
  breite: number;
  hoehe: number;
  mindestBreite: number;
  mindestHoehe: number;
  groesseFest: boolean;
  rahmen: boolean;
  immerVorn: boolean;
  inTaskleiste: boolean;
  maximiert: boolean;
  /** Colour until the page has drawn, such as "#080b12"; else the window would flash white. */
  hintergrund: string;
  /** Window that this one belongs to. */
  davor?: number;
}

/** Edges that a drag moves; none moves the whole window. All numbers are pixels of the screen. */
export interface Ziehkanten {
  x: -1 | 0 | 1;
  y: -1 | 0 | 1;
}

interface Ziehwunsch {
  mindestBreite: number;
  mindestHoehe: number;
  /** Takes the window out of its maximised state when it is in it, and says so. */
  loesen(): Promise<boolean>;
}

interface Lage {
  x: number;
  y: number;
  breite: number;
  hoehe: number;
}

/** What only the X server can do with the browser's windows. */
export class Anzeige {
  private readonly erwartet = new Map<string, (fenster: number) => void>();

  private constructor(
    private readonly x: Klient,
    private readonly wurzel: number,
    /** All screens together. */
    readonly flaeche: { breite: number; hoehe: number },
    private readonly atome: Record<string, number>,
  ) {
    x.on('event', (ereignis) => this.beachten(ereignis));
    // Windows vanish at any time; a request that comes too late is no failure.
    x.on('error', () => {});
    x.ChangeWindowAttributes(wurzel, { eventMask: eventMask.SubstructureNotify });
  }

  /** Fails with a sentence that says what to do when there is no such display, or when it refuses. */
  static async verbinden(): Promise<Anzeige> {
    const { x, schirm } = await new Promise<{ x: Klient; schirm: Schirm }>((fertig, fehler) => {
      const klient = createClient({}, (grund, anzeige) => {
        const schirm = anzeige?.screen[0];
        if (grund || !schirm) fehler(grund ?? new Error('Die Anzeige hat keinen Bildschirm.'));
        else fertig({ x: anzeige.client, schirm });
      });
      // A display that refuses says so only here.
      klient.on('error', fehler);
    }).catch((cause) => {
      const name = `Die Anzeige „${process.env.DISPLAY}"`;
      const satz = fehlercode(cause)
        ? `${name} gibt es nicht. Starte Velmo in einem Terminal deiner Arbeitsoberfläche.`
        : `${name} lässt dieses Benutzerkonto nicht zu. Starte Velmo mit dem Konto, das angemeldet ist, und ohne sudo.`;
      throw new Error(satz, { cause });
    });
    const atome: Record<string, number> = {};
    for (const name of ATOME)
      atome[name] = await new Promise((fertig) => x.InternAtom(false, name, (_, atom) => fertig(atom)));
    const flaeche = { breite: schirm.pixel_width, hoehe: schirm.pixel_height };
    return new Anzeige(x, schirm.root, flaeche, atome);
  }

  /**
   * Takes the coming window of an address out of sight before the window manager sees it.
   * It then draws as if it were visible, and `zeigen` hands it over.
   */
  abfangen(kennung: string): Promise<number> {
    return new Promise((fertig) => this.erwartet.set(kennung, fertig));
  }

  private beachten(ereignis: Ereignis): void {
    if (!this.erwartet.size) return;
    if (ereignis.name === 'CreateNotify' && ereignis.parent === this.wurzel) {
      this.x.ChangeWindowAttributes(ereignis.wid, { eventMask: eventMask.PropertyChange });
      this.pruefen(ereignis.wid);
    }
    if (ereignis.name === 'PropertyNotify' && ereignis.atom === this.atome.WM_CLASS)
      this.pruefen(ereignis.wid);
  }

  /** The browser names the class of an app window after its address. */
  private pruefen(fenster: number): void {
    this.x.GetProperty(0, fenster, this.atome.WM_CLASS!, 0, 0, 256, (fehler, eigenschaft) => {
      const klasse = fehler ? '' : eigenschaft.data.toString('latin1');
      for (const [kennung, gefunden] of this.erwartet) {
        if (!klasse.includes(kennung)) continue;
        this.erwartet.delete(kennung);
        this.x.ChangeWindowAttributes(fenster, { overrideRedirect: true });
        this.x.ConfigureWindow(fenster, { x: AUSSERHALB, y: 0 });
        gefunden(fenster);
      }
    });
  }

  /** Sizes a hidden window. */
  bemessen(fenster: number, { breite, hoehe }: { breite: number; hoehe: number }): void {
    this.x.ConfigureWindow(fenster, { width: breite, height: hoehe });
  }

  /** Hands the window to the window manager with the frame, place and size it shall have. */
  zeigen(fenster: number, wunsch: Zeigewunsch): void {
    const { x, y, breite, hoehe } = wunsch;
    this.x.UnmapWindow(fenster);
    // Opaque also where windows have transparency.
    const backgroundPixel = Number(`0xff${wunsch.hintergrund.slice(1)}`);
    this.x.ChangeWindowAttributes(fenster, { overrideRedirect: false, backgroundPixel });
    this.setzen(fenster, '_MOTIF_WM_HINTS', '_MOTIF_WM_HINTS', [2, 0, wunsch.rahmen ? 1 : 0, 0, 0]);
    this.setzen(fenster, 'WM_NORMAL_HINTS', 'WM_SIZE_HINTS', groessenhinweise(wunsch));
    const zustand = [
      wunsch.immerVorn && '_NET_WM_STATE_ABOVE',
      !wunsch.inTaskleiste && '_NET_WM_STATE_SKIP_TASKBAR',
      wunsch.davor && '_NET_WM_STATE_MODAL',
      wunsch.maximiert && '_NET_WM_STATE_MAXIMIZED_HORZ',
      wunsch.maximiert && '_NET_WM_STATE_MAXIMIZED_VERT',
    ].filter((name) => typeof name === 'string');
    this.setzen(
      fenster,
      '_NET_WM_STATE',
      'ATOM',
      zustand.map((name) => this.atome[name]!),
    );
    if (wunsch.davor) this.setzen(fenster, 'WM_TRANSIENT_FOR', 'WINDOW', [wunsch.davor]);
    this.x.ConfigureWindow(fenster, { x, y, width: breite, height: hoehe });
    this.x.MapWindow(fenster);
  }

  /** Takes the window off the screen, before its page goes and leaves it white. */
  verbergen(fenster: number): void {
    this.x.UnmapWindow(fenster);
  }

  /** Gives the window its picture in task bars: width, height, then the pixels from alpha to blue. */
  symbolSetzen(fenster: number, punkte: number[]): void {
    this.setzen(fenster, '_NET_WM_ICON', 'CARDINAL', punkte);
  }

  /** Brings the window to the front, as a click on it in the task bar would. */
  nachVorn(fenster: number): void {
    const nachricht = Buffer.alloc(32);
    nachricht.writeUInt8(CLIENT_MESSAGE, 0);
    // Its values have 32 bits.
    nachricht.writeUInt8(32, 1);
    nachricht.writeUInt32LE(fenster, 4);
    nachricht.writeUInt32LE(this.atome._NET_ACTIVE_WINDOW!, 8);
    nachricht.writeUInt32LE(VOM_NUTZER, 12);
    this.x.SendEvent(
      this.wurzel,
      false,
      eventMask.SubstructureRedirect | eventMask.SubstructureNotify,
      nachricht,
    );
  }

  /**
   * Moves or resizes a window with the pointer until its button comes up.
   * The browser holds the pointer during a press, so the window manager can't do it.
   */
  async ziehen(fenster: number, griff: Ziehkanten, wie: Ziehwunsch): Promise<void> {
    const anfang = await this.zeiger();
    let jetzt = anfang;
    while (jetzt.gedrueckt && Math.hypot(jetzt.x - anfang.x, jetzt.y - anfang.y) < RUHE_PX)
      jetzt = await this.naechsterZeiger();
    if (!jetzt.gedrueckt) return;

    let rahmen = await this.lage(fenster);
    if (await wie.loesen()) {
      // The window shrinks under the pointer, which keeps its place along the title bar.
      const anteil = (anfang.x - rahmen.x) / rahmen.breite;
      const kleiner = await this.andereLage(fenster, rahmen);
      rahmen = { ...kleiner, x: anfang.x - kleiner.breite * anteil, y: rahmen.y };
    }
    for (; ; jetzt = await this.naechsterZeiger()) {
      this.x.ConfigureWindow(fenster, gezogen(rahmen, griff, jetzt.x - anfang.x, jetzt.y - anfang.y, wie));
      if (!jetzt.gedrueckt) return;
    }
  }

  trennen(): void {
    this.x.terminate();
  }

  private setzen(fenster: number, name: string, typ: string, werte: number[]): void {
    this.x.ChangeProperty(0, fenster, this.atome[name]!, this.atome[typ]!, 32, werte);
  }

  /** Waits for the window manager to have changed the size. */
  private async andereLage(fenster: number, bisher: Lage): Promise<Lage> {
    for (let versuche = 60; ; versuche--) {
      const lage = await this.lage(fenster);
      if (lage.breite !== bisher.breite || lage.hoehe !== bisher.hoehe || versuche === 0) return lage;
      await pause();
    }
  }

  private async naechsterZeiger() {
    await pause();
    return this.zeiger();
  }

  private zeiger(): Promise<{ x: number; y: number; gedrueckt: boolean }> {
    return new Promise((fertig, fehler) =>
      this.x.QueryPointer(this.wurzel, (grund, zeiger) =>
        grund
          ? fehler(grund)
          : fertig({ x: zeiger.rootX, y: zeiger.rootY, gedrueckt: (zeiger.keyMask & KNOPF_1) !== 0 }),
      ),
    );
  }

  private async lage(fenster: number): Promise<Lage> {
    const ort = new Promise<{ x: number; y: number }>((fertig, fehler) =>
      this.x.TranslateCoordinates(fenster, this.wurzel, 0, 0, (grund, punkt) =>
        grund ? fehler(grund) : fertig({ x: punkt.destX, y: punkt.destY }),
      ),
    );
    const groesse = new Promise<{ breite: number; hoehe: number }>((fertig, fehler) =>
      this.x.GetGeometry(fenster, (grund, mass) =>
        grund ? fehler(grund) : fertig({ breite: mass.width, hoehe: mass.height }),
      ),
    );
    return { ...(await ort), ...(await groesse) };
  }
}

/** About half a frame: often enough for a smooth drag. */
const pause = () => new Promise((weiter) => setTimeout(weiter, 8));

function gezogen({ x, y, breite, hoehe }: Lage, griff: Ziehkanten, dx: number, dy: number, wie: Ziehwunsch) {
  if (griff.x === 0 && griff.y === 0) return { x: Math.round(x + dx), y: Math.round(y + dy) };
  const width = Math.max(wie.mindestBreite, breite + dx * griff.x);
  const height = Math.max(wie.mindestHoehe, hoehe + dy * griff.y);
  return {
    x: griff.x < 0 ? x + breite - width : x,
    y: griff.y < 0 ? y + hoehe - height : y,
    width,
    height,
  };
}

const ATOME = [
  'ATOM',
  'CARDINAL',
  'WINDOW',
  'WM_CLASS',
  'WM_NORMAL_HINTS',
  'WM_SIZE_HINTS',
  'WM_TRANSIENT_FOR',
  '_MOTIF_WM_HINTS',
  '_NET_ACTIVE_WINDOW',
  '_NET_WM_ICON',
  '_NET_WM_STATE',
  '_NET_WM_STATE_ABOVE',
  '_NET_WM_STATE_MAXIMIZED_HORZ',
  '_NET_WM_STATE_MAXIMIZED_VERT',
  '_NET_WM_STATE_MODAL',
  '_NET_WM_STATE_SKIP_TASKBAR',
];

/** Place and sizes as the window manager reads them: wished by the program, with a least and a greatest size. */
function groessenhinweise({ x, y, breite, hoehe, ...grenzen }: Zeigewunsch): number[] {
  const P_ORT = 4;
  const P_GROESSE = 8;
  const P_MINDESTENS = 16;
  const P_HOECHSTENS = 32;
  const { groesseFest, mindestBreite, mindestHoehe } = grenzen;
  const mindestens = groesseFest ? [breite, hoehe] : [mindestBreite, mindestHoehe];
  const hoechstens = groesseFest ? [breite, hoehe] : [0, 0];
  const angaben = P_ORT | P_GROESSE | P_MINDESTENS | (groesseFest ? P_HOECHSTENS : 0);
  return [angaben, x, y, breite, hoehe, ...mindestens, ...hoechstens, 0, 0, 0, 0, 0, 0, 0, 0, 0];
}

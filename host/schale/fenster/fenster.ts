import type { WebSocket } from 'ws';
import { AUSWEIS, type Fensterausweis } from '../../../src/lib/leitung/nachrichten.ts';
import { DATEIABLAGE, istHosttaste, SCHALE } from '../../../src/lib/leitung/schalenkanaele.ts';
import { befristet } from '../../auftraege/befristet.ts';
import type { Browser } from '../browser/browser.ts';
import type { Protokoll } from '../protokoll/protokoll.ts';
import type { Fenster, Fensterangaben, Fensterereignisse, Seitendienst } from '../schale.ts';
import type { Abholung } from '../server/abholung.ts';
import type { Ziehkanten } from '../x11/anzeige.ts';
import { Fensterlage, type Lagewunsch, type Zustand } from './lage.ts';
import { Seitenleitung } from './leitung.ts';
import type { Standortmerker } from './standort.ts';
import { seiteBewachen } from './wache.ts';
import type { Ziel } from './ziel.ts';

/** What a window needs of the shell around it. */
export interface Umfeld {
  protokoll: Protokoll;
  absturzgrund: Browser['absturzgrund'];
  ursprung: string;
  abholung: Abholung;
  dienst: Seitendienst;
  /** Nobody sees the windows; only in tests. */
  kopflos: boolean;
  merker: Standortmerker;
  /** The bridge script that runs before each page's own. */
  bruecke: string;
}

/** Notices between bridge script and shell by their channel; the host's handlers never see them. */
export type Eigennotizen = Record<string, (wert: unknown) => void>;

type Hoerer = { [E in keyof Fensterereignisse]?: Set<(...daten: Fensterereignisse[E]) => void> };

/** Pages that paint nothing still count as ready this long after they have loaded. */
const BILD_SPAETESTENS_MS = 1000;

/** Closing is no reason to wait for a browser that is stuck. */
const SCHLIESSEN_MS = 3000;

/** A window of the browser with one page of the program. */
export class Browserfenster implements Fenster {
  readonly id: string;
  readonly art: Fensterangaben['art'];
  readonly rahmenlos: boolean;
  steht = true;
  haengt = false;

  private readonly lage: Fensterlage;
  private readonly eigene: Eigennotizen;
  private readonly hoerer: Hoerer = {};
  private readonly abmelden: (() => void)[] = [];
  private leitung: Seitenleitung | null = null;
  /** What was pushed before the page listened. */
  private aufgestaut: Parameters<Seitenleitung['melden']>[] = [];
  private gemalt = false;
  private dialoge = 0;
  private zustand: Zustand = 'normal';
  /** The open developer tools. */
  private werkzeuge: string | null = null;
  /** Ends the watch for a page that hangs; null while the page's process is gone. */
  private wacheEnden: (() => void) | null = null;
  /** Set while the page may leave without a question. */
  private darfGehen = false;
  /** Address that the page is about to leave for; a window that only closes has none. */
  private wohin: string | null = null;

  constructor(
    private readonly umfeld: Umfeld,
    private readonly ort: Ziel,
    private readonly auftrag: Lagewunsch,
    weitere: Eigennotizen = {},
  ) {
    this.id = ort.kennung;
    this.art = auftrag.art;
    // Without a display there are no frames either.
    this.rahmenlos = !auftrag.rahmen && (ort.x11 !== null || umfeld.kopflos);
    this.lage = new Fensterlage(umfeld.protokoll, ort, auftrag, umfeld.kopflos, umfeld.merker);
    this.eigene = {
      [SCHALE.taste]: (taste) => istHosttaste(taste) && this.melden('taste', taste),
      [SCHALE.groesse]: () => void this.zustandPruefen(),
      [SCHALE.blobs]: () => void this.seite('HeapProfiler.collectGarbage').catch(() => {}),
      [SCHALE.maximieren]: async () => this.maximieren(!(await this.istMaximiert())),
      [SCHALE.ziehen]: (griff) => void this.solangeEsSteht(() => this.lage.ziehen(griff as Ziehkanten)),
      ...weitere,
    };
  }

  get sichtbar(): boolean {
    return this.steht && this.lage.sichtbar;
  }

  get ohneSeite(): boolean {
    return this.wacheEnden === null;
  }

  /** Number of the window on the X server, for dialogs that belong to it. */
  get x11Fenster(): number | undefined {
    return this.ort.x11?.fenster;
  }

  /** Gives the page its bridge and loads it. */
  async laden(beigabe?: unknown): Promise<void> {
    const { protokoll, ursprung, bruecke } = this.umfeld;
    const ausweis: Fensterausweis = {
      kennung: this.id,
      art: this.art,
      rahmenlos: this.rahmenlos,
      groesseFest: this.auftrag.groesseFest ?? false,
      beigabe,
    };
    const adresse = new URL(this.auftrag.seite, ursprung);
    adresse.search = new URLSearchParams(this.auftrag.abfrage).toString();
    // On a busy machine the empty page comes after its bridge, and would then hold the window fast as a real page does.
    const istEigene = `location.pathname===${JSON.stringify(adresse.pathname)}`;
    await this.seite('Page.enable');
    await this.seite('Page.setLifecycleEventsEnabled', { enabled: true });
    await this.seite('Page.addScriptToEvaluateOnNewDocument', {
      source: `if(${istEigene})globalThis.${AUSWEIS}=${JSON.stringify(ausweis)};${bruecke}`,
    });
    await this.lage.einrichten();

    let ladung: string | undefined;
    const zeichen: { name: string; loaderId: string }[] = [];
    const pruefen = ({ name, loaderId }: { name: string; loaderId: string }) => {
      if (loaderId !== ladung) return;
      if (name === 'firstContentfulPaint') this.bildSteht();
      if (name === 'load') setTimeout(() => this.bildSteht(), BILD_SPAETESTENS_MS).unref();
    };
    this.hoeren('Page.lifecycleEvent', (ereignis) => {
      zeichen.push(ereignis);
      pruefen(ereignis);
    });
    this.hoeren('Page.javascriptDialogOpening', ({ type, url }) => this.dialogBeantworten(type, url));
    for (const name of ['Page.frameRequestedNavigation', 'Page.frameStartedNavigating'] as const)
      this.hoeren(name, ({ frameId, url }) => {
        if (frameId === this.ort.ziel) this.wohin = url;
      });
    this.hoeren('Page.frameNavigated', ({ frame }) => {
      if (frame.id === this.ort.ziel) this.wohin = null;
    });
    this.bewachen();
    this.abmelden.push(
      () => this.wacheEnden?.(),
      protokoll.auf('Target.targetCrashed', async ({ targetId, status, errorCode }) => {
        if (targetId !== this.ort.ziel) return;
        this.wacheEnden?.();
        this.wacheEnden = null;
        // In the place of the page the browser shows one of its own.
        if (this.ort.x11) this.lage.verbergen();
        else if (this.art !== 'rechner') void this.minimieren();
        this.melden('absturz', await this.umfeld.absturzgrund(status), errorCode || null);
      }),
      protokoll.auf('Target.targetDestroyed', ({ targetId }) => {
        if (targetId === this.ort.ziel) this.geschlossen();
      }),
    );
    const { errorText, loaderId } = await this.seite('Page.navigate', { url: adresse.href });
    if (errorText && this.steht)
      throw new Error(`Der Browser lädt die Seite des Fensters nicht. (${errorText})`);
    ladung = loaderId;
    zeichen.forEach(pruefen);
  }

  private bewachen(): void {
    this.wacheEnden = seiteBewachen(
      () => this.seite('Runtime.evaluate', { expression: '0' }),
      (haengt) => {
        this.haengt = haengt;
        this.melden(haengt ? 'haengt' : 'antwortet');
      },
    );
  }

  /** The page has opened its line to the host; after a reload it comes again. */
  verbinden(socket: WebSocket): void {
    this.leitung?.trennen();
    this.darfGehen = false;
    // The browser asks a page before it closes only once the user has touched it; a dropped file doesn't count.
    this.seite('Runtime.evaluate', { expression: '0', userGesture: true }).catch(() => {});
    // Else the mouse's "back" button would lead to the empty page that each window begins with.
    this.seite('Page.resetNavigationHistory').catch(() => {});
    this.leitung = this.anschliessen(socket);
    for (const ereignis of this.aufgestaut.splice(0)) this.leitung.melden(...ereignis);
    if (this.dialoge > 0) this.senden(SCHALE.sperre, true);
  }

  /** The page has something long to say; the answer takes the same way back. */
  frachtAnnehmen(socket: WebSocket): void {
    this.anschliessen(socket);
  }

  private anschliessen(socket: WebSocket): Seitenleitung {
    const { dienst, abholung } = this.umfeld;
    return new Seitenleitung(socket, abholung, {
      anfrage: (kanal, argumente) =>
        kanal === SCHALE.pfade ? this.pfadeVonDateien(argumente[0]) : dienst.anfrage(this, kanal, argumente),
      notiz: (kanal, argumente) => {
        const eigene = this.eigene[kanal];
        if (eigene) eigene(argumente[0]);
        else dienst.notiz(this, kanal, argumente);
      },
    });
  }

  /** Keeps the page from taking input while dialogs stand before it; each unlocks it again. */
  sperren(an: boolean): void {
    this.dialoge += an ? 1 : -1;
    this.senden(SCHALE.sperre, this.dialoge > 0);
  }

  zeigen(): Promise<void> {
    return this.solangeEsSteht(async () => {
      await this.lage.zeigen();
      await this.seite('Page.bringToFront');
    });
  }

  /** Gives a window that isn't shown yet another height. */
  hoeheSetzen(hoehe: number): Promise<void> {
    return this.solangeEsSteht(() => this.lage.einrichten(hoehe));
  }

  /** Keeps the window's place for its next time and takes it off the screen. A page that hangs holds nobody up. */
  async abtreten(): Promise<void> {
    const geduld = new Promise((weiter) => setTimeout(weiter, 500).unref());
    await Promise.race([this.lage.merken().catch(() => {}), geduld]);
    this.lage.verbergen();
  }

  async schliessen(): Promise<void> {
    if (!this.steht) return;
    this.darfGehen = true;
    await this.abtreten();
    const weg = new Promise<void>((fertig) => this.auf('geschlossen', fertig));
    await this.umfeld.protokoll.senden('Target.closeTarget', { targetId: this.ort.ziel }).catch(() => {});
    await befristet(weg, SCHLIESSEN_MS, '').catch(() => {});
  }

  async abschiessen(): Promise<void> {
    // A page that computes takes no orders; this one its process takes in passing.
    this.seite('Page.crash').catch(() => {});
    await this.schliessen();
  }

  minimieren(): Promise<void> {
    return this.solangeEsSteht(() => this.lage.setzen('minimized'));
  }

  maximieren(an: boolean): Promise<void> {
    return this.solangeEsSteht(() => this.lage.setzen(an ? 'maximized' : 'normal'));
  }

  async istMaximiert(): Promise<boolean> {
    return this.steht && (await this.lage.zustand()) === 'maximized';
  }

  vollbildUmschalten(): Promise<void> {
    return this.solangeEsSteht(async () =>
      this.lage.setzen((await this.lage.zustand()) === 'fullscreen' ? 'normal' : 'fullscreen'),
    );
  }

  neuLaden(): Promise<void> {
    this.darfGehen = true;
    return this.solangeEsSteht(async () => {
      await this.seite('Page.reload');
      if (this.wacheEnden) return;
      this.bewachen();
      await this.zeigen();
    });
  }

  entwicklerwerkzeuge(): Promise<void> {
    const { protokoll } = this.umfeld;
    return this.solangeEsSteht(async () => {
      const offen = this.werkzeuge;
      this.werkzeuge = null;
      // The user may have closed them meanwhile.
      if (offen && (await protokoll.senden('Target.closeTarget', { targetId: offen }).catch(() => null)))
        return;
      const { targetId } = await protokoll.senden('Target.openDevTools', { targetId: this.ort.ziel });
      this.werkzeuge = targetId;
    });
  }

  async aufnehmen(hoechstBreite: number): Promise<Buffer> {
    const { result } = await this.seite('Runtime.evaluate', {
      expression: '[innerWidth, innerHeight, devicePixelRatio]',
      returnByValue: true,
    });
    const [width, height, dichte] = result.value as [number, number, number];
    const scale = Math.min(1, hoechstBreite / (width * dichte));
    const { data } = await this.seite('Page.captureScreenshot', {
      format: 'png',
      clip: { x: 0, y: 0, width, height, scale },
    });
    return Buffer.from(data, 'base64');
  }

  senden(kanal: string, ...daten: unknown[]): void {
    if (this.leitung) this.leitung.melden(kanal, daten);
    else if (this.steht) this.aufgestaut.push([kanal, daten]);
  }

  auf<E extends keyof Fensterereignisse>(
    ereignis: E,
    rueckruf: (...daten: Fensterereignisse[E]) => void,
  ): () => void {
    const menge: Set<(...daten: Fensterereignisse[E]) => void> = this.hoerer[ereignis] ?? new Set();
    (this.hoerer as Record<E, typeof menge>)[ereignis] = menge.add(rueckruf);
    // The page may have painted before anybody could ask.
    if (ereignis === 'bereit' && this.gemalt) queueMicrotask(rueckruf as () => void);
    return () => menge.delete(rueckruf);
  }

  /** The browser itself is gone, and this window with it. */
  abgestuerzt(grund: string): void {
    if (!this.steht) return;
    this.aufraeumen();
    this.melden('absturz', grund, null);
    this.melden('geschlossen');
  }

  /** A window may go at any moment; what it was told just then is no failure. */
  private async solangeEsSteht(tun: () => Promise<unknown>): Promise<void> {
    if (!this.steht) return;
    try {
      await tun();
    } catch (fehler) {
      // The news of its end may still be on the way.
      await new Promise((weiter) => setTimeout(weiter, 100));
      if (this.steht) throw fehler;
    }
  }

  private geschlossen(): void {
    if (!this.steht) return;
    this.aufraeumen();
    this.melden('geschlossen');
  }

  private aufraeumen(): void {
    this.steht = false;
    for (const weg of this.abmelden) weg();
    this.leitung?.trennen();
    this.leitung = null;
  }

  private melden<E extends keyof Fensterereignisse>(ereignis: E, ...daten: Fensterereignisse[E]): void {
    for (const rueckruf of this.hoerer[ereignis] ?? []) rueckruf(...daten);
  }

  private bildSteht(): void {
    if (this.gemalt || !this.steht) return;
    this.gemalt = true;
    this.melden('bereit');
  }

  /** The page holds every way out up; only the host opens it. */
  private dialogBeantworten(art: string, adresse: string): void {
    const gehen = art !== 'beforeunload' || this.darfGehen;
    const { wohin } = this;
    this.wohin = null;
    void this.seite('Page.handleJavaScriptDialog', { accept: gehen }).catch(() => {});
    if (gehen) return;
    if (wohin === null) this.melden('schliessenWollen');
    else if (wohin === adresse) this.melden('neuLadenWollen');
  }

  private zustandPruefen(): Promise<void> {
    return this.solangeEsSteht(async () => {
      const zustand = await this.lage.zustand();
      if (zustand === this.zustand) return;
      this.zustand = zustand;
      this.melden('zustand', zustand === 'maximized');
    });
  }

  /** The page has laid the files down under a number; only the browser knows their paths. */
  private async pfadeVonDateien(nr: unknown): Promise<string[]> {
    const objectGroup = `dateien ${Number(nr)}`;
    const { result: liste } = await this.seite('Runtime.evaluate', {
      expression: `globalThis.${DATEIABLAGE}.get(${Number(nr)})`,
      objectGroup,
    });
    if (!liste.objectId) return [];
    const { result } = await this.seite('Runtime.getProperties', {
      objectId: liste.objectId,
      ownProperties: true,
    });
    const dateien = result.flatMap(({ value }) => value?.objectId ?? []);
    const pfade = dateien.map(async (objectId) => (await this.seite('DOM.getFileInfo', { objectId })).path);
    return Promise.all(pfade).finally(() => {
      void this.seite('Runtime.releaseObjectGroup', { objectGroup }).catch(() => {});
    });
  }

  private readonly seite: Protokoll['senden'] = (befehl, parameter) =>
    this.umfeld.protokoll.senden(befehl, parameter, this.ort.sitzung);

  private hoeren<E extends Parameters<Protokoll['auf']>[0]>(
    ereignis: E,
    rueckruf: Parameters<typeof this.umfeld.protokoll.auf<E>>[1],
  ): void {
    this.abmelden.push(
      this.umfeld.protokoll.auf(ereignis, (daten, sitzung) => {
        if (sitzung === this.ort.sitzung) rueckruf(daten, sitzung);
      }),
    );
  }
}

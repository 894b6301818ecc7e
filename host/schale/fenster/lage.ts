import { fehlerworte } from '../../../src/lib/fehlerworte.ts';
import type { Protokoll } from '../protokoll/protokoll.ts';
import type { Fensterangaben } from '../schale.ts';
import type { Zeigewunsch, Ziehkanten } from '../x11/anzeige.ts';
import { type Fensterplatz, flaecheEnthaelt, type Standort, type Standortmerker } from './standort.ts';
import { SYMBOL_MALEN } from './symbol.ts';
import type { Ziel } from './ziel.ts';

/** A window's state in the browser's own words. */
export type Zustand = 'normal' | 'minimized' | 'maximized' | 'fullscreen';

/** The browser's words while a page changes from one document to the next. */
const KEIN_DOKUMENT = /execution context|context with specified id/i;

/** A window as the host asks for it, and what only the shell knows of it. */
export interface Lagewunsch extends Fensterangaben {
  /** Window of the X server that this one stays before. */
  davor?: number;
}

/** Where a window is, how large, and whether anybody sees it. */
export class Fensterlage {
  sichtbar = false;
  private hoehe: number;
  private readonly zuletzt: Standort;

  constructor(
    private readonly protokoll: Protokoll,
    private readonly ort: Ziel,
    private readonly auftrag: Lagewunsch,
    /** Nobody sees the windows; only in tests. */
    private readonly kopflos: boolean,
    private readonly merker: Standortmerker,
  ) {
    this.hoehe = auftrag.hoehe;
    this.zuletzt = auftrag.standortMerken ? merker.lesen() : { platz: null, maximiert: false };
  }

  /** Gives the page its size before it draws for the first time. */
  async einrichten(hoehe = this.hoehe): Promise<void> {
    const { x11 } = this.ort;
    this.hoehe = hoehe;
    if (this.auftrag.art === 'rechner') return;
    if (x11) return x11.anzeige.bemessen(x11.fenster, await this.zeigewunsch());
    const platz = await this.platz();
    const [breiter, hoeher] = await this.lesen<[number, number]>(
      '[outerWidth - innerWidth, outerHeight - innerHeight]',
    );
    const bounds = {
      left: platz.links,
      top: platz.oben,
      width: platz.breite + breiter,
      height: platz.hoehe + hoeher,
    };
    await this.fordern(bounds);
    // Where a window can't be hidden, it waits in the task bar.
    if (!this.auftrag.sichtbar && !this.kopflos) await this.setzen('minimized');
  }

  async zeigen(): Promise<void> {
    const { x11 } = this.ort;
    if (x11 && this.sichtbar) x11.anzeige.nachVorn(x11.fenster);
    else if (x11) {
      x11.anzeige.zeigen(x11.fenster, await this.zeigewunsch());
      this.lesen<number[]>(SYMBOL_MALEN)
        .then((punkte) => x11.anzeige.symbolSetzen(x11.fenster, punkte))
        .catch(() => {});
    } else if (!this.sichtbar && this.zuletzt.maximiert) await this.setzen('maximized');
    else if ((await this.zustand()) === 'minimized') await this.setzen('normal');
    this.sichtbar = true;
  }

  verbergen(): void {
    const { x11 } = this.ort;
    if (!x11) return;
    x11.anzeige.verbergen(x11.fenster);
    this.sichtbar = false;
  }

  /** Keeps the window's place for its next time. */
  async merken(): Promise<void> {
    if (!this.auftrag.standortMerken || !this.sichtbar) return;
    const zustand = await this.zustand();
    if (zustand === 'maximized') this.merker.schreiben({ ...this.zuletzt, maximiert: true });
    if (zustand !== 'normal') return;
    const [links, oben, breite, hoehe] = await this.lesen<[number, number, number, number]>(
      '[screenX, screenY, innerWidth, innerHeight]',
    );
    this.merker.schreiben({ platz: { links, oben, breite, hoehe }, maximiert: false });
  }

  async zustand(): Promise<Zustand> {
    return (await this.fenster()).bounds.windowState ?? 'normal';
  }

  async setzen(soll: Zustand): Promise<void> {
    const ist = await this.zustand();
    if (ist === soll) return;
    // The browser refuses every other way out of these two.
    if (ist === 'minimized' || ist === 'fullscreen') await this.fordern({ windowState: 'normal' });
    if (soll !== 'normal' || ist === 'maximized') await this.fordern({ windowState: soll });
  }

  /** Follows the pointer until its button comes up. */
  async ziehen(griff: Ziehkanten): Promise<void> {
    const { x11 } = this.ort;
    if (!x11) return;
    const { mindestBreite, mindestHoehe } = await this.zeigewunsch();
    await x11.anzeige.ziehen(x11.fenster, griff, {
      mindestBreite,
      mindestHoehe,
      loesen: async () => {
        if ((await this.zustand()) !== 'maximized') return false;
        await this.setzen('normal');
        return true;
      },
    });
  }

  private fenster() {
    return this.protokoll.senden('Browser.getWindowForTarget', { targetId: this.ort.ziel });
  }

  private async fordern(bounds: Awaited<ReturnType<typeof this.fenster>>['bounds']): Promise<void> {
    const { windowId } = await this.fenster();
    await this.protokoll.senden('Browser.setWindowBounds', { windowId, bounds });
  }

  /** Value of an expression in the page. Between two documents nothing there can answer, so it asks again. */
  private async lesen<T>(expression: string, versuche = 50): Promise<T> {
    const { sitzung } = this.ort;
    const frage = { expression, returnByValue: true, awaitPromise: true };
    try {
      const { result, exceptionDetails } = await this.protokoll.senden('Runtime.evaluate', frage, sitzung);
      if (exceptionDetails) throw new Error(exceptionDetails.text);
      return result.value as T;
    } catch (fehler) {
      if (versuche === 0 || !KEIN_DOKUMENT.test(fehlerworte(fehler))) throw fehler;
    }
    await new Promise((weiter) => setTimeout(weiter, 100));
    return this.lesen(expression, versuche - 1);
  }

  /** Where the user left it; else centred on its screen and never larger than the free part of it. */
  private async platz(): Promise<Fensterplatz & { dichte: number }> {
    const [x, y, frei, freiHoch, dichte] = await this.lesen<[number, number, number, number, number]>(
      '[screen.availLeft, screen.availTop, screen.availWidth, screen.availHeight, devicePixelRatio]',
    );
    const { platz } = this.zuletzt;
    const alle = this.ort.x11?.anzeige.flaeche;
    const flaeche = alle
      ? { links: 0, oben: 0, breite: alle.breite / dichte, hoehe: alle.hoehe / dichte }
      : { links: x, oben: y, breite: frei, hoehe: freiHoch };
    // The screen that it stood on may be gone.
    if (platz && flaecheEnthaelt(flaeche, platz)) return { ...platz, dichte };
    const breite = Math.min(platz?.breite ?? this.auftrag.breite, frei);
    const hoehe = Math.min(platz?.hoehe ?? this.hoehe, freiHoch);
    const links = Math.round(x + (frei - breite) / 2);
    const oben = Math.round(y + (freiHoch - hoehe) / 2);
    return { links, oben, breite, hoehe, dichte };
  }

  /** What the window manager shall make of the window, in the screen's own pixels. */
  private async zeigewunsch(): Promise<Zeigewunsch> {
    const { links, oben, breite, hoehe, dichte } = await this.platz();
    const { mindestBreite = 0, mindestHoehe = 0, groesseFest = false, rahmen } = this.auftrag;
    const { immerVorn = false, inTaskleiste = true, davor } = this.auftrag;
    const pixel = (wert: number) => Math.round(wert * dichte);
    return {
      x: pixel(links),
      y: pixel(oben),
      breite: pixel(breite),
      hoehe: pixel(hoehe),
      mindestBreite: pixel(Math.min(mindestBreite, breite)),
      mindestHoehe: pixel(Math.min(mindestHoehe, hoehe)),
      groesseFest,
      rahmen,
      immerVorn,
      inTaskleiste,
      maximiert: this.zuletzt.maximiert,
      hintergrund: this.auftrag.hintergrund,
      davor,
    };
  }
}

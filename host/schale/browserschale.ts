/*
 * Runs the desktop on one shared browser process, which is started on demand, and on the system's
 * own dialogs. A window request fetches the browser, opens a target, registers the window under
 * its id and then loads its page, whose sockets find their window by that id. File dialogs and
 * messages block the window they belong to and are called off when it closes. The browser may die
 * and be started again within one run, so code here asks for it afresh each time and keeps no
 * reference to it.
 */
import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { basename, resolve } from 'node:path';
import type { WebSocket } from 'ws';
import { fehlerworte } from '../../src/lib/fehlerworte.ts';
import { befristet } from '../auftraege/befristet.ts';
import { type Browser, type Browserangaben, browserStarten } from './browser/browser.ts';
import { type Dialoganfaenge, dialoganfaenge } from './dialoge/anfaenge.ts';
import { type Dialogort, mitEndung, type Systemdialoge } from './dialoge/dialogform.ts';
import { meldungZeigen } from './dialoge/meldung.ts';
import { Browserfenster, type Eigennotizen } from './fenster/fenster.ts';
import type { Lagewunsch } from './fenster/lage.ts';
import { Standortmerker } from './fenster/standort.ts';
import { zielOeffnen } from './fenster/ziel.ts';
import type {
  Benutzerordner,
  Dateiwahl,
  Fenster,
  Fensterangaben,
  Meldung,
  Ordnerwahl,
  Schale,
  Seitendienst,
  Sicherwahl,
} from './schale.ts';
import type { Seitenserver } from './server/server.ts';
import { prozessBeenden } from './system/abgang.ts';
import { systemAuftraege } from './system/auftraege.ts';
import { geheimnisse } from './system/geheimnis.ts';
import type { Anzeige } from './x11/anzeige.ts';

interface Bestandteile {
  ordner: Benutzerordner;
  server: Seitenserver;
  dienst: Seitendienst;
  bruecke: string;
  /** The X server, where we have the windows' frames in hand. */
  anzeige: Anzeige | null;
  browser: Browserangaben;
  dialoge: Systemdialoge;
  /** Answers a message before its window opens; only in tests. */
  vorweg?: (meldung: Meldung) => Promise<unknown>;
}

/** A browser that takes longer for the smallest question is stuck. */
const BEDENKZEIT_MS = 5000;

/** What the pages are built for (`vite.config.ts`); an older browser shows empty windows. */
const AELTESTE_FASSUNG = 112;

/** What this shell is called in the log; the engine's version is known once the browser runs. */
export const FASSUNG: Schale['fassung'] = {
  name: 'Schale',
  version: '1',
  motor: 'Chromium',
  motorVersion: '',
};

/** The desktop made of the user's own browser and the system's dialogs. */
export class Browserschale implements Schale {
  readonly ordner: Benutzerordner;
  readonly geheimnis = geheimnisse();
  fassung = FASSUNG;

  /**
   * Windows by id, from just before their page loads until they report 'geschlossen'. Sockets,
   * dialogs and the check for the last window all look here.
   */
  private readonly offene = new Map<string, Browserfenster>();
  /**
   * Number of windows still being made. While it is above zero, a closing window isn't taken for
   * the last one, even if no other is registered yet.
   */
  private entstehend = 0;
  /**
   * Tail of the queue in `einzeln`. It never rejects, so one failed opening doesn't block the
   * next.
   */
  private oeffnet: Promise<unknown> = Promise.resolve();
  /**
   * The start in progress or the running browser; null before the first start, after a failed one
   * and once the browser has ended.
   */
  private laufend: Promise<Browser> | null = null;
  private readonly system = systemAuftraege();
  private readonly aufLetztes: (() => void)[] = [];
  private readonly merker: Standortmerker;
  private readonly anfaenge: Dialoganfaenge;

  constructor(private readonly teile: Bestandteile) {
    this.ordner = teile.ordner;
    this.merker = new Standortmerker(teile.ordner.daten);
    this.anfaenge = dialoganfaenge(teile.ordner.daten, teile.ordner.dokumente);
  }

  /** Starts the browser, so that the first window comes at once. */
  async bereitmachen(): Promise<void> {
    const { protokoll } = await this.browser();
    const { product } = await protokoll.senden('Browser.getVersion');
    const [motor = 'Chromium', motorVersion = ''] = product.replace('Headless', '').split('/');
    if (Number.parseInt(motorVersion, 10) < AELTESTE_FASSUNG)
      throw new Error(
        `Velmo braucht Chromium, Chrome oder Edge ab Fassung ${AELTESTE_FASSUNG}, und hier ist es ${motorVersion}: ${this.teile.browser.programm}. Bring den Browser auf den neuesten Stand und starte noch einmal.`,
      );
    // A new object takes the place of the old one, because `fassung` begins as the exported
    // constant, which must not change.
    this.fassung = { ...this.fassung, motor, motorVersion };
  }

  /** A page opens its line, or the one for freight. */
  verbinden(kennung: string, socket: WebSocket, fracht: boolean): void {
    // An id without an open window, such as that of a page whose window has just closed, gets its
    // socket closed at once.
    const fenster = this.offene.get(kennung);
    if (!fenster) socket.close();
    else if (fracht) fenster.frachtAnnehmen(socket);
    else fenster.verbinden(socket);
  }

  async fensterOeffnen(auftrag: Fensterangaben): Promise<Fenster> {
    const fenster = await this.fensterMachen(auftrag);
    if (auftrag.sichtbar) fenster.auf('bereit', () => void fenster.zeigen());
    return fenster;
  }

  aufLetztesFenster(rueckruf: () => void): void {
    this.aufLetztes.push(rueckruf);
  }

  async neuStarten(programm: string, argumente: string[]): Promise<void> {
    // Everything is taken down before the successor starts, so the two don't compete for the
    // server or the browser. Detached, without shared streams and unreferenced, the new process
    // outlives this one.
    await this.abbauen();
    // A test starts the program anew itself.
    if (!this.teile.browser.kopflos) spawn(programm, argumente, { detached: true, stdio: 'ignore' }).unref();
    prozessBeenden();
  }

  async beenden(code = 0): Promise<void> {
    await this.abbauen();
    prozessBeenden(code);
  }

  async abbauen(): Promise<void> {
    // The order matters: the windows step down while their browser still runs, then the browser
    // ends, and the server and the X connection go last. A browser that failed to start or doesn't
    // come within the time limit counts as none, so it can't hold up the rest.
    await Promise.all([...this.offene.values()].map((fenster) => fenster.abtreten()));
    const browser = this.laufend && (await befristet(this.laufend, BEDENKZEIT_MS, '').catch(() => null));
    await browser?.beenden();
    this.teile.server.schliessen();
    this.teile.anzeige?.trennen();
  }

  private async fensterMachen(
    auftrag: Lagewunsch,
    beigabe?: unknown,
    eigene?: Eigennotizen,
  ): Promise<Browserfenster> {
    const { server, dienst, bruecke } = this.teile;
    // Counted before the first `await`, so a window that closes meanwhile already sees this one
    // coming. The `finally` takes it back even when the opening fails.
    this.entstehend++;
    try {
      const browser = await this.browser();
      // Only the opening of the target waits its turn; pages of several windows may load at the
      // same time.
      const ziel = await this.einzeln(() =>
        zielOeffnen(browser, server.ursprung, auftrag.art, this.teile.anzeige),
      );
      const umfeld = {
        protokoll: browser.protokoll,
        absturzgrund: browser.absturzgrund,
        ursprung: server.ursprung,
        abholung: server.abholung,
        kopflos: this.teile.browser.kopflos,
        dienst,
        merker: this.merker,
        bruecke,
      };
      const fenster = new Browserfenster(umfeld, ziel, auftrag, eigene);
      // Registered before `laden`, because the page connects while it loads and `verbinden` would
      // close the socket of an unknown id.
      this.offene.set(fenster.id, fenster);
      fenster.auf('geschlossen', () => {
        // The window leaves the map first, or the check would still count it. The end of a message
        // doesn't trigger the check, so a question asked before the first window opens can't end
        // the program.
        this.offene.delete(fenster.id);
        if (fenster.art !== 'meldung') this.letztesPruefen();
      });
      await fenster.laden(beigabe);
      return fenster;
    } finally {
      this.entstehend--;
    }
  }

  /** Opens one window at a time, or two of a kind could be taken for each other. */
  private einzeln<T>(oeffnen: () => Promise<T>): Promise<T> {
    // The caller gets the failure of its own opening through `dran`, while the queue goes on with
    // the swallowed copy: if the first of two fails, the second still runs.
    const dran = this.oeffnet.then(oeffnen);
    this.oeffnet = dran.catch(() => {});
    return dran;
  }

  /** The compute window alone keeps nothing alive. After a crash of the browser the user decides. */
  private letztesPruefen(): void {
    // Nothing is reported while a window other than 'rechner' is open or one is being made.
    // `laufend` is null after a crash, since it is cleared before the windows hear of it, so
    // windows closing then don't count as the user's leaving.
    const zaehlt = [...this.offene.values()].some(({ art }) => art !== 'rechner');
    if (this.laufend && !zaehlt && this.entstehend === 0) for (const rueckruf of this.aufLetztes) rueckruf();
  }

  /** Whether the browser would show a window now. */
  private async antwortet(): Promise<boolean> {
    // This starts a browser if none runs. A failed start, a refused question or silence past the
    // time limit all give false, and `melden` then turns to the system's own box.
    try {
      const { protokoll } = await this.browser();
      await befristet(protokoll.senden('Browser.getVersion'), BEDENKZEIT_MS, '');
      return true;
    } catch {
      return false;
    }
  }

  /** The running browser; a new one when the last has gone. */
  private browser(): Promise<Browser> {
    // The promise is stored before the start is done, so callers that come at the same time share
    // one browser instead of starting several.
    this.laufend ??= this.browserHolen();
    return this.laufend;
  }

  private async browserHolen(): Promise<Browser> {
    const { server, browser: auftrag } = this.teile;
    try {
      const browser = await browserStarten(auftrag);
      // Attached before the setup below, so a browser that dies during it is noticed too.
      // `laufend` must be null before the windows learn of the crash: `letztesPruefen` relies on
      // it, and a window opened in response then gets a new browser.
      void browser.ende.then(() => {
        this.laufend = null;
        for (const fenster of this.offene.values()) fenster.abgestuerzt('Browser beendet');
      });
      // Callers receive the browser only after this, so the cookie is in place before the first
      // page of the server loads. A restarted browser gets it again.
      await browser.protokoll.senden('Storage.setCookies', {
        cookies: [
          {
            name: server.cookie.name,
            value: server.cookie.wert,
            url: server.ursprung,
            httpOnly: true,
            sameSite: 'Strict',
          },
        ],
      });
      // Else "Einfügen" in the menu of a text field would bring up the browser's own question.
      await browser.protokoll.senden('Browser.setPermission', {
        permission: { name: 'clipboard-read' },
        setting: 'granted',
        origin: server.ursprung,
      });
      return browser;
    } catch (fehler) {
      // A failed start must not stay stored, or every later call would get the same error instead
      // of a new attempt.
      this.laufend = null;
      throw fehler;
    }
  }

  async dateiOeffnen(wahl: Dateiwahl, zu?: Fenster): Promise<string[] | null> {
    return this.waehlen(wahl, zu, (ort) => this.teile.dialoge.oeffnen(wahl, ort));
  }

  async dateiSichern(wahl: Sicherwahl, zu?: Fenster): Promise<string | null> {
    // Declining to replace a file leads back to the dialog; only a free name, a confirmed one or a
    // cancel ends the loop. The ending is added before the check, so for a typed "Film" it is
    // "Film.mp4" that is looked up and asked about.
    for (;;) {
      const getippt = await this.waehlen(wahl, zu, (ort) => this.teile.dialoge.sichern(wahl, ort));
      if (getippt === null) return null;
      const pfad = mitEndung(getippt, wahl);
      if (!existsSync(pfad) || (await this.darfErsetzen(pfad, zu))) return pfad;
    }
  }

  async ordnerWaehlen(wahl: Ordnerwahl, zu?: Fenster): Promise<string | null> {
    return (await this.ordnerFragen(wahl, zu))?.[0] ?? null;
  }

  async mehrereOrdnerWaehlen(wahl: Ordnerwahl, zu?: Fenster): Promise<string[] | null> {
    return this.ordnerFragen(wahl, zu, true);
  }

  private async ordnerFragen(wahl: Ordnerwahl, zu?: Fenster, mehrere?: boolean): Promise<string[] | null> {
    // A dialog may give one path or a list; `flat` makes a list of both. Null stays null for a
    // cancel.
    const gewaehlt = await this.waehlen(wahl, zu, (ort) => this.teile.dialoge.ordner(wahl, ort, mehrere));
    // macOS ends a folder's path with a slash; whoever compares it with another one knows it without.
    return gewaehlt ? [gewaehlt].flat().map((ordner) => resolve(ordner)) : null;
  }

  async melden(meldung: Meldung, zu?: Fenster, erledigt?: AbortSignal): Promise<number> {
    // A number is taken as the pressed button, without any window. Any other value, or no `vorweg`
    // at all, goes on to the real message.
    const geantwortet = await this.teile.vorweg?.(meldung);
    if (typeof geantwortet === 'number') return geantwortet;
    return this.davor(zu, async (fenster, abbruch) => {
      // The message ends when its window closes or when the caller's own signal fires, whichever
      // comes first.
      const ende = erledigt ? AbortSignal.any([abbruch, erledigt]) : abbruch;
      if (await this.antwortet())
        return meldungZeigen((...wie) => this.fensterMachen(...wie), meldung, ende, fenster);
      // A box that was called off may end in an error; that counts as the turning-away button.
      // Other failures reach the caller.
      return this.teile.dialoge.melden(meldung, ende).catch((grund: unknown) => {
        if (ende.aborted) return meldung.abbruch;
        throw grund;
      });
    });
  }

  async inPapierkorb(pfad: string): Promise<void> {
    try {
      await this.system.inPapierkorb(pfad);
    } catch (grund) {
      const satz = `„${basename(pfad)}" lässt sich nicht in den Papierkorb legen. Lösch die Datei im Dateimanager.`;
      throw new Error(`${satz} (${fehlerworte(grund)})`, { cause: grund });
    }
  }
  async imDateimanagerZeigen(pfad: string): Promise<void> {
    await this.system.imDateimanagerZeigen(pfad);
  }
  async ordnerZeigen(pfad: string): Promise<void> {
    await this.system.oeffnen(pfad);
  }
  async oeffnen(pfad: string): Promise<void> {
    await this.system.oeffnen(pfad);
  }
  async mailOeffnen(adresse: string): Promise<void> {
    await this.system.oeffnen(adresse);
  }

  private async darfErsetzen(pfad: string, zu?: Fenster): Promise<boolean> {
    const antwort = await this.melden(
      {
        art: 'warnung',
        titel: 'Datei ersetzen',
        text: `„${basename(pfad)}" gibt es schon.`,
        detail: 'Beim Ersetzen geht der bisherige Inhalt der Datei verloren.',
        knoepfe: ['Abbrechen', 'Ersetzen'],
        vorgabe: 0,
        abbruch: 0,
      },
      zu,
    );
    // Index 1 is "Ersetzen". Enter and closing the message both stand for index 0, so the file is
    // kept unless the user picks replacing.
    return antwort === 1;
  }

  /** Shows a file dialog where the last one of its sort ended. */
  private async waehlen<T extends string | string[]>(
    { titel = '', sorte = titel, ab }: Ordnerwahl,
    zu: Fenster | undefined,
    zeigen: (ort: Dialogort) => Promise<T | null>,
  ): Promise<T | null> {
    // Without a `sorte` the title serves as one, so dialogs with the same title share their place.
    // A given `ab` goes before the remembered folder.
    const ordner = await this.anfaenge.ordner(sorte, ab);
    const gewaehlt = await this.davor(zu, (fenster, abbruch) => zeigen({ ordner, fenster, abbruch }));
    const [erster] = [gewaehlt].flat();
    // A cancel leaves the remembered place as it was. From a list, the first path decides.
    if (erster) await this.anfaenge.merken(sorte, erster);
    return gewaehlt;
  }

  /** Shows a dialog before a window, which takes no input meanwhile. */
  private async davor<T>(
    zu: Fenster | undefined,
    zeigen: (fenster: number | undefined, abbruch: AbortSignal) => Promise<T>,
  ): Promise<T> {
    // Without `zu`, or when that window has already closed, the dialog simply stands alone and
    // nothing is blocked.
    const fenster = zu && this.offene.get(zu.id);
    const weg = new AbortController();
    const abmelden = fenster?.auf('geschlossen', () => weg.abort());
    fenster?.sperren(true);
    try {
      return await zeigen(fenster?.x11Fenster, weg.signal);
    } finally {
      // Runs after errors too, or the window would stay blocked. The handler is removed so that
      // handlers don't pile up with each dialog.
      abmelden?.();
      fenster?.sperren(false);
    }
  }
}

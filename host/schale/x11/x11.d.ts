/** The part of the package `x11` that we use. */
declare module 'x11' {
  // The type promises `wert` even beside an error, so a callback has to look at `fehler` first, as
  // `pruefen` in anzeige.ts does before it reads `data`.
  type Antwort<T> = (fehler: Error | null, wert: T) => void;

  export interface Klient {
    InternAtom(nurVorhandene: boolean, name: string, antwort: Antwort<number>): void;
    /**
     * Attributes that are left out stay as they are, but a new `eventMask` replaces the whole mask
     * that this client had on the window.
     */
    ChangeWindowAttributes(
      fenster: number,
      werte: { eventMask?: number; overrideRedirect?: boolean; backgroundPixel?: number },
      antwort?: Antwort<void>,
    ): void;
    ConfigureWindow(
      fenster: number,
      werte: { x?: number; y?: number; width?: number; height?: number },
      antwort?: Antwort<void>,
    ): void;
    /**
     * Mode 0 replaces the old value, so a list such as `_NET_WM_STATE` has to be written whole in
     * one call.
     */
    ChangeProperty(
      art: 0,
      fenster: number,
      name: number,
      typ: number,
      bits: 32,
      werte: number[],
      antwort?: Antwort<void>,
    ): void;
    /**
     * `laenge` counts units of four bytes: the 256 that `pruefen` asks for are up to 1024 bytes.
     */
    GetProperty(
      loeschen: 0,
      fenster: number,
      name: number,
      typ: number,
      ab: number,
      laenge: number,
      antwort: Antwort<{ type: number; data: Buffer }>,
    ): void;
    GetGeometry(fenster: number, antwort: Antwort<{ width: number; height: number }>): void;
    /**
     * Asked for 0, 0 against the root, it gives the window's corner on the screen, even inside a
     * frame of the window manager.
     */
    TranslateCoordinates(
      von: number,
      nach: number,
      x: number,
      y: number,
      antwort: Antwort<{ destX: number; destY: number }>,
    ): void;
    QueryPointer(fenster: number, antwort: Antwort<{ rootX: number; rootY: number; keyMask: number }>): void;
    SendEvent(an: number, weiter: boolean, maske: number, ereignis: Buffer, antwort?: Antwort<void>): void;
    MapWindow(fenster: number, antwort?: Antwort<void>): void;
    UnmapWindow(fenster: number, antwort?: Antwort<void>): void;
    on(ereignis: 'event', rueckruf: (ereignis: Ereignis) => void): void;
    on(ereignis: 'error' | 'end', rueckruf: (fehler: Error) => void): void;
    terminate(): void;
  }

  // `parent` and `atom` depend on the kind of event, so check `name` before using them.
  export interface Ereignis {
    name: string;
    wid: number;
    parent?: number;
    atom?: number;
  }

  export const eventMask: Record<'SubstructureNotify' | 'SubstructureRedirect' | 'PropertyChange', number>;
  export interface Schirm {
    root: number;
    pixel_width: number;
    pixel_height: number;
  }

  export function createClient(
    wahl: { display?: string },
    antwort: Antwort<{ client: Klient; screen: Schirm[] }>,
  ): Klient;
}

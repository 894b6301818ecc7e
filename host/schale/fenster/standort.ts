import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** A rectangle in the page's pixels. */
export interface Fensterplatz {
  links: number;
  oben: number;
  breite: number;
  hoehe: number;
}

/** Where the user left a window. A maximised one keeps the place that it had before. */
export interface Standort {
  platz: Fensterplatz | null;
  maximiert: boolean;
}

/** A window's place from one start to the next. What can't be read or written only loses the place. */
export class Standortmerker {
  private readonly datei: string;

  constructor(daten: string) {
    this.datei = join(daten, 'fenster.json');
  }

  lesen(): Standort {
    try {
      const { platz, maximiert } = JSON.parse(readFileSync(this.datei, 'utf8')) as Partial<Standort>;
      const masse = [platz?.links, platz?.oben, platz?.breite, platz?.hoehe];
      return { platz: platz && masse.every(Number.isFinite) ? platz : null, maximiert: maximiert === true };
    } catch {
      return { platz: null, maximiert: false };
    }
  }

  schreiben(standort: Standort): void {
    try {
      writeFileSync(this.datei, JSON.stringify(standort));
    } catch {}
  }
}

/** Whether a window would lie wholly in an area. */
export const flaecheEnthaelt = (
  flaeche: Fensterplatz,
  { links, oben, breite, hoehe }: Fensterplatz,
): boolean =>
  links >= flaeche.links &&
  oben >= flaeche.oben &&
  links + breite <= flaeche.links + flaeche.breite &&
  oben + hoehe <= flaeche.oben + flaeche.hoehe;

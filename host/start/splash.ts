import { anzeige } from '../fassung.ts';
import type { Fenster, Schale } from '../schale/schale.ts';

/** Least time from the first picture on. */
const SPLASH_MIN_MS = 1600;

/** The splash window with the real steps of the start. */
export interface Splash {
  stand(prozent: number, text: string): void;
  /** A step whose words stay to the end. */
  warnen(prozent: number, text: string): void;
  /** Waits until the splash has stood long enough to be seen. */
  gesehen(): Promise<void>;
  schliessen(): Promise<void>;
}

export async function splashZeigen(schale: Schale): Promise<Splash> {
  const fenster: Fenster = await schale.fensterOeffnen({
    art: 'splash',
    seite: 'splash.html',
    abfrage: { v: anzeige() },
    titel: 'Velmo',
    breite: 760,
    hoehe: 470,
    groesseFest: true,
    rahmen: false,
    immerVorn: true,
    inTaskleiste: false,
    hintergrund: '#080b12',
    sichtbar: true,
  });
  const gesehen = new Promise<void>((fertig) => {
    fenster.auf('bereit', () => setTimeout(fertig, SPLASH_MIN_MS));
  });
  let warnung: string | null = null;
  const stand = (prozent: number, text: string) =>
    fenster.senden('splash:stand', { prozent, text: warnung ?? text });
  return {
    stand,
    warnen: (prozent, text) => {
      warnung = text;
      stand(prozent, text);
    },
    gesehen: () => gesehen,
    schliessen: () => fenster.schliessen(),
  };
}

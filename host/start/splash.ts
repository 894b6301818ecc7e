import { anzeige } from '../fassung.ts';
import type { Fenster, Schale } from '../schale/schale.ts';

const SPLASH_MIN_MS = 1600;

/** The splash window with the real steps of the start. */
export interface Splash {
  stand(prozent: number, text: string): void;
  /** Waits until the splash has stood long enough to be seen. */
  gesehen(): Promise<void>;
  schliessen(): Promise<void>;
}

export async function splashZeigen(schale: Schale): Promise<Splash> {
  const seit = Date.now();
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
  return {
    stand: (prozent, text) => fenster.senden('splash:stand', { prozent, text }),
    schliessen: () => fenster.schliessen(),
    gesehen: () =>
      new Promise((weiter) => setTimeout(weiter, Math.max(0, SPLASH_MIN_MS - (Date.now() - seit)))),
  };
}

/*
 * The texts from which the user picks a background removal, one entry for each method, tied to the
 * stored setting by its `id`.
 */
import type { Freistellung } from '../projekt/stile.ts';

/** A way to find the subject of a picture, in the words by which the user chooses. */
export interface Freistellverfahren {
  /**
   * The value that is kept in a clip's settings; renaming one here alone breaks the type.
   */
  id: Freistellung['verfahren'];
  name: string;
  /** On its button. */
  kurz: string;
  kann: string;
  kannNicht: string;
  aufwand: string;
}

/**
 * As a plain list it compiles even when a method is missing, unlike a record keyed by method, so a
 * new one has to be added by hand. Other texts quote the short names „Person" and „Produkt oder
 * Gegenstand", and should change along with them.
 */
export const VERFAHREN: readonly Freistellverfahren[] = [
  {
    id: 'person',
    name: 'Person freistellen',
    kurz: 'Person',
    kann: 'Menschen im Bild – auch mit Haaren und unruhigem Hintergrund.',
    kannNicht: 'Gegenstände, Produkte, Grafiken.',
    aufwand: 'Modell etwa 25 MB, danach Bruchteile einer Sekunde je Bild',
  },
  {
    id: 'objekt',
    name: 'Produkt oder Gegenstand freistellen',
    kurz: 'Produkt oder Gegenstand',
    kann: 'Alles, was ein klares Motiv hat: Produkte, Verpackungen, Bücher, Tiere, auch Personen.',
    kannNicht: 'Szenen ohne klares Hauptmotiv. Rechnet je Bild spürbar länger als „Person".',
    aufwand:
      'Modell etwa 44 MB, danach deutlich langsamer als „Person" – ohne Grafikkarte mehrere Sekunden je Bild',
  },
  {
    id: 'einfarbig',
    name: 'Einfarbigen Hintergrund entfernen',
    kurz: 'Einfarbiger Grund',
    kann: 'Produktfotos auf Weiß oder einer anderen gleichmäßigen Fläche. Sofort, ohne Modell.',
    kannNicht: 'Hintergründe mit Struktur, Verlauf oder Gegenständen.',
    aufwand: 'sofort, kein Modell nötig',
  },
];

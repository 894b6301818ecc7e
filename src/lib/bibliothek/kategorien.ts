/** The categories of the media library, in the order in which the user sees them. */
export const KATEGORIEN = [
  { id: 'musik', name: 'Musik', bereich: 'audio' },
  { id: 'soundeffekt', name: 'Soundeffekte', bereich: 'audio' },
  { id: 'gaming', name: 'Gaming', bereich: 'audio' },
  { id: 'reaktion', name: 'Reaktionen & Lachen', bereich: 'audio' },
  { id: 'video', name: 'Videos', bereich: 'medien' },
  { id: 'meme', name: 'Memes', bereich: 'medien' },
  { id: 'bild', name: 'Bilder', bereich: 'medien' },
  { id: 'overlay', name: 'Transparente Overlays', bereich: 'medien' },
  { id: 'greenscreen', name: 'Greenscreen', bereich: 'medien' },
] as const;

export type Kategorie = (typeof KATEGORIEN)[number]['id'];
export type Bibliotheksbereich = (typeof KATEGORIEN)[number]['bereich'];

/** Whether an unchecked value names a category. */
export const istKategorie = (wert: unknown): wert is Kategorie => KATEGORIEN.some(({ id }) => id === wert);

/** Whether a category holds what is heard or what is seen. */
export const bereichVon = (kategorie: Kategorie): Bibliotheksbereich =>
  KATEGORIEN.find(({ id }) => id === kategorie)!.bereich;

import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { zeigtDatei } from '../../../lib/clip/finden.ts';
import type { Projekt, Sequenz } from '../../../lib/projekt/typen.ts';
import { hauptzeitachseVon } from '../../../lib/zeitachse/sequenzen.ts';
import { editorStore } from '../../store/store.ts';
import { setShortsEntwurf } from '../entwurf.ts';
import { hauptzeitachsen, offenerShort } from '../zeitachsen.ts';
import type { Studioschritt } from './schritte.ts';

/** What the studio shows; none of it is saved. */
interface Studiostand {
  /** The main timeline that shorts are taken into. */
  ziel: string;
  aufgabe: Aufgabe;
  /** The dialog with another layout for the open short is shown. */
  aufteilung: boolean;
  liste: 'vorschlaege' | 'shorts';
  suche: string;
}

export const STUDIO_AUFGABEN = [
  { wert: 'ausschnitt', text: 'Ausschnitt', tipp: 'Layout, Fokusfenster und Zonen' },
  { wert: 'untertitel', text: 'Untertitel', tipp: 'Sprache erkennen, Zeilen setzen' },
  { wert: 'gestaltung', text: 'Gestaltung', tipp: 'Größe, Position, Farbe, Animation' },
  { wert: 'audio', text: 'Audio', tipp: 'Lautstärke, Blenden, Tonkette' },
] as const;
export type Aufgabe = (typeof STUDIO_AUFGABEN)[number]['wert'];

const studioStore = createStore<Studiostand>()(() => ({
  ziel: '',
  aufgabe: 'ausschnitt',
  aufteilung: false,
  liste: 'shorts',
  suche: '',
}));
editorStore.subscribe(({ projektMarke }, alt) => {
  // What was searched for in one project would hide the shorts of the next.
  if (projektMarke !== alt.projektMarke) studioStore.setState({ suche: '', ziel: '' });
});
export const setStudio = (felder: Partial<Studiostand>): void => studioStore.setState(felder);
export const useStudio = <T>(ausschnitt: (stand: Studiostand) => T): T => useStore(studioStore, ausschnitt);

/** Where shorts go: the chosen timeline, else the one that they come from. */
export function zielzeitachse(projekt: Projekt): Sequenz | undefined {
  const { ziel } = studioStore.getState();
  return hauptzeitachsen(projekt).find(({ id }) => id === ziel) ?? hauptzeitachseVon(projekt);
}

/** Goes to one of the short's tasks. What is heard is set at the clip that speaks, whatever was selected before. */
export function aufgabeWaehlen(aufgabe: Aufgabe): void {
  const { project, selectedClipIds, select } = editorStore.getState();
  const medien = project.clips.filter(({ type }) => type === 'media');
  if (aufgabe === 'audio' && !medien.some(({ id }) => selectedClipIds.includes(id))) {
    const laut = medien.find(({ muted }) => !muted);
    if (laut) select([laut.id]);
  }
  // Without a clip there would be nothing to set.
  const bild = medien.find((clip) => zeigtDatei(project, clip));
  if (aufgabe === 'gestaltung' && !selectedClipIds.length && bild) select([bild.id]);
  setStudio({ aufgabe });
}

/** Leads to where a step is done: to a task of the open short, or to what new ones are to be. */
export function schrittWaehlen(id: Studioschritt['id']): void {
  const short = offenerShort(editorStore.getState());
  const imDialog = id === 'layout' || id === 'kachel' || id === 'wechsel';
  setStudio({
    aufgabe: id === 'untertitel' ? id : 'ausschnitt',
    aufteilung: Boolean(short) && imDialog,
  });
  if (id === 'fertig') setShortsEntwurf({ ansicht: 'ergebnis' });
  else if (!short || id === 'quelle' || id === 'ausschnitt') setShortsEntwurf({ ansicht: 'quelle' });
}

export function shortOeffnen(id: string): void {
  editorStore.getState().sequenzOeffnen(id);
  setStudio({ aufgabe: 'ausschnitt' });
}

/** The file's range that a short shows; null without any. */
export function quellbereich(short: Sequenz): { von: number; bis: number } | null {
  const bilder = short.clips.filter((clip) => zeigtDatei(short, clip));
  return bilder.length
    ? { von: Math.min(...bilder.map((clip) => clip.in)), bis: Math.max(...bilder.map(({ out }) => out)) }
    : null;
}

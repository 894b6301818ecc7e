/*
 * Carries out what a card of the recent projects offers. Each action resolves to a sentence when
 * it failed and to undefined otherwise, also when the user backs out. Renaming, duplicating and
 * deleting do their file work inside `nachDemSpeichern` and then put the list that the host
 * returns into the store.
 */
import { velmo } from '../../bruecke/zugang.ts';
import type { RecentsEintrag } from '../../lib/einstellungen/typen.ts';
import { projektdateiOeffnen } from '../projekt/oeffnen.ts';
import { nachDemSpeichern } from '../projekt/speichern.ts';
import { zuletztLesen, zuletztSetzen, zuletztStore } from '../projekt/zuletzt.ts';
import { jaFragen, textFragen } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';

/** Something that a card of the recent projects does; gives the sentence to show when it failed. */
export type Kartentat = (eintrag: RecentsEintrag) => Promise<string | undefined>;

export const karteOeffnen: Kartentat = async ({ path, name }) => {
  const fehler = await projektdateiOeffnen(path);
  if (!fehler) return;
  // A project whose file is gone leaves the list, until its drive is back. Any other one may open next time.
  await zuletztLesen();
  // The list is fresh here: a path still on it gets the host's own error, a missing one the advice
  // to drag the file in.
  return zuletztStore.getState()?.some((karte) => karte.path === path)
    ? fehler
    : `„${name}" liegt nicht mehr in seinem Ordner. Hast du die Datei umbenannt oder verschoben, zieh sie von dort hierher.`;
};

export const karteUmbenennen: Kartentat = async (eintrag) => {
  const name = await textFragen('Projekt umbenennen', eintrag.name, { jaWort: 'Umbenennen' });
  // A dismissed question gives null, which ends here like an empty or unchanged name.
  if (!velmo || !name || name === eintrag.name) return;
  const { projektUmbenennen } = velmo;
  const antwort = await nachDemSpeichern(async () => {
    const umbenannt = await projektUmbenennen(eintrag.path, name);
    // Belongs inside the callback: the loaded project must know its new path before
    // `nachDemSpeichern` is done, or a later save could go to the old one.
    if (umbenannt.ok) editorStore.getState().projektVerlegt(eintrag.path, umbenannt);
    return umbenannt;
  });
  if (!antwort.ok) return antwort.fehler || 'Umbenennen ging nicht.';
  const neu = { path: antwort.path, name: antwort.name };
  // Entries go by path, so the old one is removed before the new one is added; the spread carries
  // its other fields along.
  await velmo.recentsRemove(eintrag.path);
  zuletztSetzen(await velmo.recentsAdd({ ...eintrag, ...neu }));
};

export const karteDuplizieren: Kartentat = async (eintrag) => {
  if (!velmo) return;
  const { projektDuplizieren } = velmo;
  const antwort = await nachDemSpeichern(() => projektDuplizieren(eintrag.path));
  if (!antwort.ok) return antwort.fehler || 'Duplizieren ging nicht.';
  zuletztSetzen(await velmo.recentsAdd({ ...eintrag, path: antwort.path, name: antwort.name }));
};

export const karteZeigen: Kartentat = async ({ path }) => {
  await velmo?.projektZeigen(path);
  return undefined;
};

/** Takes a project off the list; its file stays. */
export const karteAusListe: Kartentat = async ({ path }) => {
  if (velmo) zuletztSetzen(await velmo.recentsRemove(path));
  return undefined;
};

/** Moves a project file to the trash. */
export const karteLoeschen: Kartentat = async ({ path, name }) => {
  const ja = await jaFragen(`„${name}" löschen?`, {
    text: 'Das Projekt wandert in den Papierkorb. Deine Videodateien bleiben unangetastet.',
    jaWort: 'In den Papierkorb',
    gefahr: true,
  });
  if (!velmo || !ja) return;
  const { projektLoeschen } = velmo;
  const antwort = await nachDemSpeichern(async () => {
    const geloescht = await projektLoeschen(path);
    // Unties the loaded project from the deleted file, so that saving doesn't write it again.
    if (geloescht.ok) editorStore.getState().projektVergessen(path);
    return geloescht;
  });
  // After a failure the card stays on the list.
  if (!antwort.ok) return antwort.fehler || 'Löschen ging nicht.';
  zuletztSetzen(await velmo.recentsRemove(path));
};

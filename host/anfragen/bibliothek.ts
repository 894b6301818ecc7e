/*
 * Answers requests about the media library: its folders, scanning them, sorting entries and
 * previews. One library object is created per set of handlers and shared by them, so that
 * bibAbbrechen addresses the same object on which a scan was started.
 */
import { istKategorie, KATEGORIEN } from '../../src/lib/bibliothek/kategorien.ts';
import type { Durchsichtstand } from '../../src/lib/bibliothek/typen.ts';
import { bibliothek } from '../bibliothek/bibliothek.ts';
import { miniatur } from '../bibliothek/miniatur.ts';
import { type Antworten, melden } from '../bruecke.ts';
import { alsPfad } from '../eingang.ts';
import { oder } from '../hub/antwort.ts';
import { linkWurzel } from '../netz/link/linkimport.ts';
import type { Programm } from '../programm.ts';
import type { Fenster } from '../schale/schale.ts';

/** The media library: the user's own folders of music, clips and pictures. */
export function bibliothekAnfragen({ schale }: Programm): Partial<Antworten> {
  const eigene = bibliothek(schale.ordner);
  // Both scanning requests end here. The flag is true for a scan that the user asks for and false
  // after a link import; progress goes to the asking window, and the categories are added to the
  // result.
  const durchsehen = async (von: Fenster, auchLangsame: boolean) => {
    const wunsch = { melden: (stand: Durchsichtstand) => melden(von, 'onBibFortschritt', stand) };
    return { ...(await eigene.durchsehen(wunsch, auchLangsame)), kategorien: KATEGORIEN };
  };
  return {
    bibStand: async () => ({ ...(await eigene.lesen()), kategorien: KATEGORIEN }),

    bibOrdnerWaehlen: async (von) => {
      const ordner = await schale.mehrereOrdnerWaehlen({ titel: 'Ordner für die Medienbibliothek' }, von);
      // A cancelled dialog or an empty choice gives null and leaves the library as it is.
      return ordner?.length ? eigene.ordnerHinzu(ordner.map((pfad) => alsPfad(pfad))) : null;
    },

    bibDurchsehen: (von) => durchsehen(von, true),

    linkInBibliothek: async (von) => {
      // Awaited first, so that the scan starts only after the folder has been added.
      await eigene.ordnerHinzu([await linkWurzel(schale.ordner)]);
      return durchsehen(von, false);
    },

    bibAbbrechen: () => {
      eigene.abbrechen();
      return true;
    },

    bibUmsortieren: (_von, pfad, kategorie) => {
      // An unknown category is refused before the library is touched.
      if (!istKategorie(kategorie)) throw new Error('Diese Kategorie gibt es in der Bibliothek nicht.');
      return eigene.umsortieren(alsPfad(pfad), kategorie);
    },

    bibEntfernen: (_von, ordner) => eigene.entfernen(alsPfad(ordner)),

    // Null is the fallback answer in place of a preview.
    bibMiniatur: (_von, pfad) => oder(null, () => miniatur(alsPfad(pfad))),
  };
}

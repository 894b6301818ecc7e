/*
 * Lists the user's font folders, adds to them and removes them; each change answers with a fresh
 * list.
 */
import type { Antworten } from '../bruecke.ts';
import { alsPfad } from '../eingang.ts';
import type { Programm } from '../programm.ts';
import { schriften } from '../schriften/schriften.ts';

/** The user's own font folders. */
export function schriftAnfragen({ schale }: Programm): Partial<Antworten> {
  const eigene = schriften(schale.ordner);
  return {
    schriftListe: () => eigene.durchsehen(),

    schriftOrdnerWaehlen: async (von) => {
      const ordner = await schale.mehrereOrdnerWaehlen({ titel: 'Ordner mit deinen Schriften' }, von);
      if (!ordner?.length) return null;
      // Added one after another, so each folder is finished before the next begins. A dismissed
      // dialog has already answered null.
      for (const pfad of ordner) await eigene.ordnerHinzu(alsPfad(pfad));
      return eigene.durchsehen();
    },

    schriftOrdnerWeg: async (_von, pfad) => {
      await eigene.ordnerWeg(alsPfad(pfad));
      return eigene.durchsehen();
    },
  };
}

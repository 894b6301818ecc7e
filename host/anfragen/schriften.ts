import { alsPfad } from '../hub/eingang.ts';
import type { Antworten } from '../hub/hub.ts';
import { schriften } from '../schriften/schriften.ts';
import type { Programm } from '../start/programm.ts';

/** The user's own font folders. */
export function schriftAnfragen({ schale }: Programm): Partial<Antworten> {
  const eigene = schriften(schale.ordner);
  return {
    schriftListe: () => eigene.durchsehen(),

    schriftOrdnerWaehlen: async (von) => {
      const ordner = await schale.ordnerWaehlen({ titel: 'Ordner mit deinen Schriften' }, von);
      if (!ordner) return null;
      await eigene.ordnerHinzu(alsPfad(ordner));
      return eigene.durchsehen();
    },

    schriftOrdnerWeg: async (_von, pfad) => {
      await eigene.ordnerWeg(alsPfad(pfad));
      return eigene.durchsehen();
    },
  };
}

/*
 * Fetches video and sound from web addresses with the help of yt-dlp, and sets that program up
 * when it is needed. One `links` object holds the downloads and the tool for all handlers of a
 * call. A download is queued and answered at once with its order, and its steps then reach the
 * same window as messages. A program found among the downloads is set up only after the user has
 * agreed in a dialog.
 */
import { istKategorie, KATEGORIEN } from '../../src/lib/bibliothek/kategorien.ts';
import { type Antworten, melden } from '../bruecke.ts';
import { alsDatensatz, alsPfad, alsText } from '../eingang.ts';
import { adressePruefen } from '../netz/link/adresse.ts';
import { linkimport, linkWurzel } from '../netz/link/linkimport.ts';
import type { Programm } from '../programm.ts';
import type { Fenster } from '../schale/schale.ts';

/** Films and sounds from web addresses. */
export function linkAnfragen({ schale }: Programm): Partial<Antworten> {
  const links = linkimport(schale.ordner);

  /** Offers to use a program that lies among the downloads. */
  async function gefundenesAnbieten(von: Fenster): Promise<boolean> {
    const pfad = await links.werkzeug.imDownloadordner();
    if (!pfad) return false;
    const antwort = await schale.melden(
      {
        art: 'frage',
        titel: 'yt-dlp verwenden?',
        text: 'In deinem Downloads-Ordner liegt ein Programm mit dem Namen yt-dlp. Soll Velmo es verwenden?',
        detail: `${pfad}\n\nSag nur ja, wenn du es selbst von der Seite des Herstellers geladen hast.`,
        knoepfe: ['Verwenden', 'Nicht verwenden'],
        vorgabe: 1,
        abbruch: 1,
      },
      von,
    );
    // The answer is the index of the button. Closing the dialog gives 1, as does the default, so
    // only a deliberate click on the first button sets the program up.
    if (antwort === 0) await links.werkzeug.einrichten(pfad);
    return antwort === 0;
  }

  return {
    linkWerkzeug: async (von, neuSuchen) => {
      const stand = await links.werkzeugantwort(neuSuchen === true);
      // The order of the conditions keeps the dialog away from ordinary queries: it appears only
      // when a new search was asked for and the tool still has something to report. After a yes,
      // the state is read again, since the first one is out of date.
      const angenommen = stand.meldung !== '' && neuSuchen === true && (await gefundenesAnbieten(von));
      return angenommen ? links.werkzeugantwort(true) : stand;
    },

    linkPruefen: (_von, adresse) => adressePruefen(alsText(adresse)),
    linkKopfdaten: (_von, adresse) => links.kopfdaten(alsText(adresse)),

    linkHolen: (von, adresse, art, zusatz) => {
      const { name, kategorie } = alsDatensatz(zusatz);
      // Unclear wishes fall back instead of failing: a kind other than "audio" means video, a name
      // of spaces only becomes null, and so does an unknown category.
      const wunsch = {
        url: alsText(adresse),
        art: art === 'audio' ? ('audio' as const) : ('video' as const),
        name: alsText(name).trim() || null,
        kategorie: istKategorie(kategorie) ? kategorie : null,
      };
      return {
        auftrag: links.einreihen(wunsch, (auftrag, schritt) =>
          melden(von, 'onLinkFortschritt', { auftrag, ...schritt }),
        ),
      };
    },

    linkAbbrechen: (_von, auftrag) => links.abbrechen(alsText(auftrag)),

    linkEinrichten: async (von) => {
      const filter =
        process.platform === 'win32'
          ? { name: 'Programm', endungen: ['exe'] }
          : { name: 'Alle Dateien', endungen: ['*'] };
      const [quelle] =
        (await schale.dateiOeffnen({ titel: 'yt-dlp auswählen', filter: [filter] }, von)) ?? [];
      // Cancelling ends here with null, before anything is set up.
      if (!quelle) return null;
      const ziel = await links.werkzeug.einrichten(alsPfad(quelle));
      return { ziel, ...(await links.werkzeugantwort(true)) };
    },

    linkKategorien: () => KATEGORIEN,
    linkListe: () => links.liste(),
    linkWurzel: () => linkWurzel(schale.ordner),
  };
}

import { extname, join } from 'node:path';
import { umbenennen } from '../../../skripte/umbenennen.mjs';
import type { Kategorie } from '../../../src/lib/bibliothek/kategorien.ts';
import type {
  Linkart,
  Linkimporteintrag,
  Linkschritt,
  Quellangaben,
  Werkzeugantwort,
} from '../../../src/lib/link/typen.ts';
import { fehlercode, fehlertext } from '../../ablage/fehlertext.ts';
import { nacheinander } from '../../ablage/reihe.ts';
import { Auftrag } from '../../auftraege/auftrag.ts';
import { bibliothek } from '../../bibliothek/bibliothek.ts';
import { freierName } from '../../dateien/freiername.ts';
import { AUDIO_EXT, VIDEO_EXT } from '../../dateien/medienendungen.ts';
import { ordnerAnlegen } from '../../dateien/nachsehen.ts';
import { plane } from '../../medien/planer.ts';
import type { Benutzerordner } from '../../schale/schale.ts';
import { adressePruefen } from './adresse.ts';
import { altMeldung, fehltMeldung } from './bezug.ts';
import { ergebnisPruefen } from './ergebnis.ts';
import { importakte, type Quelle, quellKennung } from './importakte.ts';
import { halbeLadungenEntfernen, imWerkordner, laden, platzPruefen } from './laden.ts';
import { grundDeuten, Linkfehler } from './linkfehler.ts';
import { dateiname } from './namen.ts';
import { kopfdaten } from './quellangaben.ts';
import type { Ladeprogramm } from './seitenlauf.ts';
import { werkzeug } from './werkzeug.ts';

const ZUGLEICH = 2;
const ENDUNGEN = new Set([...VIDEO_EXT, ...AUDIO_EXT].map((endung) => `.${endung}`));

/** Whoever types "Mein Film.mp4" means this ending, not a part of the name. */
const ohneMedienendung = (name: string): string =>
  ENDUNGEN.has(extname(name).toLowerCase()) ? name.slice(0, -extname(name).length) : name;

/** What the user wants from behind an address. */
export interface Linkwunsch {
  url: string;
  art: Linkart;
  name: string | null;
  kategorie: Kategorie | null;
}

const wurzel = ({ downloads, daten }: Benutzerordner) => join(downloads ?? daten, 'Velmo');
/** Its folders, by what they hold. */
const ORDNER: Record<Linkart, string> = { audio: 'Audio', video: 'Videos' };

/** The folder of fetched files, which is made when it is missing. */
export async function linkWurzel(benutzer: Benutzerordner): Promise<string> {
  const ordner = wurzel(benutzer);
  await ordnerAnlegen(ordner);
  return ordner;
}

/** Removes what imports have left that a crash ended. */
export async function alteLadungenEntfernen(benutzer: Benutzerordner): Promise<void> {
  for (const name of Object.values(ORDNER)) await halbeLadungenEntfernen(join(wurzel(benutzer), name));
}

/** Downloads load the line rather than the processor. They have places of their own, so that no working copy waits. */
const wartende: Auftrag<void>[] = [];
let laufend = 0;

function nachruecken(): void {
  while (laufend < ZUGLEICH && wartende.length > 0) {
    laufend += 1;
    void wartende
      .shift()!
      .beginnen()
      .then(() => {
        laufend -= 1;
        nachruecken();
      });
  }
}

/** Fetches films and sounds from web addresses, with the user's own yt-dlp. */
export function linkimport(ordner: Benutzerordner) {
  const akte = importakte(ordner);
  const ytdlp = werkzeug(ordner);
  const eigene = bibliothek(ordner);
  const auftraege = new Map<string, Auftrag<void>>();
  let nummer = 0;

  async function finden(): Promise<Ladeprogramm> {
    const { pfad, version } = await ytdlp.finden();
    if (!pfad) throw new Linkfehler('fehlt', fehltMeldung());
    return { pfad, version: version ?? '' };
  }

  function geprueft(text: string) {
    const befund = adressePruefen(text);
    if (!befund.gut) throw new Linkfehler('adresse', befund.grund);
    return befund;
  }

  /** Lays a whole file into its folder, under a name that none has. */
  function ablegen(
    datei: string,
    art: Linkart,
    zielordner: string,
    basis: string,
    kategorie: Kategorie | null,
  ) {
    const eigeneEndung = extname(datei).toLowerCase();
    const endung = ENDUNGEN.has(eigeneEndung) ? eigeneEndung : { audio: '.mp3', video: '.mp4' }[art];
    return nacheinander(zielordner, async () => {
      const ziel = await freierName(zielordner, basis, endung);
      // Before the file is there: a scan that finds it must know.
      if (kategorie) await eigene.vormerken(ziel, kategorie).catch(() => {});
      await umbenennen(datei, ziel);
      return ziel;
    });
  }

  async function holen(wunsch: Linkwunsch, melde: (schritt: Linkschritt) => void, signal: AbortSignal) {
    const { art, kategorie } = wunsch;
    const gefragt = geprueft(wunsch.url);
    const schonDa = async (quelle: Quelle): Promise<boolean> => {
      const frueher = await akte.schonDa(quelle);
      if (frueher) melde({ stand: 'schon-da', ziel: frueher.ziel, titel: frueher.titel });
      return frueher !== null;
    };
    if (await schonDa({ ...gefragt, art, id: '' })) return;

    melde({ stand: 'pruefen', text: 'yt-dlp suchen …' });
    const programm = await finden();
    melde({ stand: 'kopfdaten', text: 'Angaben zur Quelle holen …' });
    const angaben = await kopfdaten(programm, gefragt.url, signal);
    const { titel, dauer, kanal, id, live, bezahlt } = angaben;
    if (live)
      throw new Linkfehler('live', 'Das ist eine laufende Übertragung – die kann Velmo nicht importieren.');
    if (bezahlt)
      throw new Linkfehler('gesperrt', 'Dieser Inhalt ist nicht frei zugänglich. Velmo umgeht das nicht.');
    // A film from a list goes by its own address: tomorrow the list begins with another one.
    const { url, plattform } = angaben.ausListe ? geprueft(angaben.url) : gefragt;
    melde({ stand: 'kopfdaten', titel, dauer, kanal, plattform, quellId: id });
    const quelle = { url, art, plattform, id };
    if (await schonDa(quelle)) return;

    const zielordner = join(await linkWurzel(ordner), ORDNER[art]);
    const eintrag = await imWerkordner(zielordner, async (werk): Promise<Linkimporteintrag> => {
      await platzPruefen(werk, dauer);
      const datei = await laden(programm, { url, art, titel }, werk, melde, signal);
      melde({ stand: 'pruefen', titel, text: 'Datei prüfen …' });
      const gelesen = await ergebnisPruefen(datei, art, dauer);
      const ziel = await ablegen(
        datei,
        art,
        zielordner,
        dateiname(wunsch.name ? ohneMedienendung(wunsch.name) : titel, id),
        kategorie,
      );
      return {
        kennung: quellKennung(quelle),
        url,
        art,
        ziel,
        plattform,
        kanonischeUrl: ohneZugang(angaben.url) ?? url,
        titel,
        kanal,
        seite: angaben.seite,
        quellId: id,
        dauer: gelesen.duration,
        breite: gelesen.width,
        hoehe: gelesen.height,
        bytes: gelesen.bytes,
        geholt: Date.now(),
        werkzeug: programm.version,
        umgewandelt: art === 'audio',
        kategorie,
        eigenerName: wunsch.name !== null,
      };
    });
    await akte.aufnehmen(eintrag);
    melde({ stand: 'fertig', ...eintrag });
  }

  return {
    liste: akte.liste,
    werkzeug: ytdlp,

    werkzeugantwort: async (neuSuchen = false): Promise<Werkzeugantwort> => {
      const stand = await ytdlp.finden(neuSuchen);
      const fehlt = stand.pfad === null;
      const meldung = fehlt ? fehltMeldung() : altMeldung(stand.version ?? '');
      return { ...stand, fehlt, meldung, wurzel: await linkWurzel(ordner) };
    },

    /** Asks what lies behind an address; fails with a sentence. */
    kopfdaten: async (text: string): Promise<Quellangaben> => {
      const { url } = geprueft(text);
      return kopfdaten(await finden(), url);
    },

    /** Puts an import in line and gives its number. All that happens then goes to `melde`, its failure too. */
    einreihen(wunsch: Linkwunsch, melde: (auftrag: string, schritt: Linkschritt) => void): string {
      const id = `li${++nummer}-${Date.now()}`;
      const auftrag = new Auftrag<void>(async ({ signal }) => {
        // Nothing new begins while a film plays; then the place is free for others again.
        await plane('gross', null, () => {}, { signal });
        await holen(wunsch, (schritt) => melde(id, schritt), signal);
      });
      auftraege.set(id, auftrag);
      auftrag
        .ergebnis()
        .catch((fehler: unknown) => {
          if (auftrag.stand === 'abgebrochen')
            return melde(id, { stand: 'abgebrochen', grundArt: 'abbruch', text: 'Abgebrochen.' });
          const text = fehlertext(fehler);
          const { grundArt } =
            fehler instanceof Linkfehler ? fehler : grundDeuten(fehlercode(fehler) ?? text);
          melde(id, { stand: 'fehler', grundArt, text });
        })
        .finally(() => auftraege.delete(id));
      wartende.push(auftrag);
      nachruecken();
      return id;
    },

    /** Ends an import, also one that still waits. False when there is none of that number. */
    abbrechen: (id: string): boolean => auftraege.get(id)?.abbrechen() ?? false,
  };
}

/** The same address without name and password; null for none that may be fetched. */
function ohneZugang(adresse: string): string | null {
  const befund = adressePruefen(adresse);
  return befund.gut ? befund.url : null;
}

/*
 * Answers requests about stored settings, the media cache, recent projects and two lists of
 * presets. The folders of the shell decide where settings and lists live, and each handler reads
 * the settings afresh instead of keeping a copy. settingsSet depends on `freigegeben`, which the
 * file dialogs fill: an export folder is stored only if it is in that set. Changes to the cache
 * limit are saved as well as applied, so that they hold beyond the moment.
 */
import type { Antworten } from '../bruecke.ts';
import { ordnerGroesse } from '../dateien/ordnergroesse.ts';
import { alsDatensatz, alsListe, alsText } from '../eingang.ts';
import { cacheGrenzeBytes, readSettings, settingsSchreiben } from '../einstellungen/einstellungen.ts';
import { vorlagenliste } from '../einstellungen/vorlagen.ts';
import { zuletztListe } from '../einstellungen/zuletzt.ts';
import { alsErgebnis, oder } from '../hub/antwort.ts';
import { cacheDir } from '../medien/cache.ts';
import { cacheAufraeumen, cacheBegrenzen, cacheSchonen } from '../medien/cachegrenze.ts';
import { nichtsMehrHolen } from '../modelle/modelleholen.ts';
import type { Programm } from '../programm.ts';
import { alsProjektpfad } from '../projekte/eingang.ts';
import { projektbilder } from '../projekte/projektbilder.ts';

/** FFmpeg writes more often than that into a file that it makes. */
const IM_BAU_MS = 10_000;

/** Settings, the cache, recent projects and the user's own presets. */
export function einstellungsAnfragen({ schale: { ordner }, freigegeben }: Programm): Partial<Antworten> {
  // These three are made once per call of the function and shared by the handlers below, which
  // look them up again by closure.
  const zuletzt = zuletztListe(ordner);
  const eigenfilter = vorlagenliste(ordner, 'eigenfilter');
  const textvorlagen = vorlagenliste(ordner, 'textvorlage');

  return {
    // The two cache values come after the stored settings, so they win over stored keys of the
    // same name. The folder is measured anew on each request.
    settingsGet: async () => ({
      ...(await readSettings(ordner)),
      cacheOrdner: cacheDir(),
      cacheBytes: await ordnerGroesse(cacheDir(), { tief: true }),
    }),

    modellwahl: async () => {
      const { rechenwerk, modelleAusDemNetz } = await readSettings(ordner);
      return { rechenwerk, modelleAusDemNetz };
    },

    settingsSet: async (_von, werte) => {
      // No window chooses what gets started, or a folder to write into that the user hasn't picked.
      const { browser: _programm, exportOrdner, ...andere } = alsDatensatz(werte);
      // The text must match an entry of the set exactly, and the dialogs enter resolved paths:
      // with /a/b in the set, "/a/b/" is dropped. The other settings are kept either way.
      const neu = freigegeben.has(alsText(exportOrdner)) ? { ...andere, exportOrdner } : andere;
      // Saving comes before the check of the folder at the end, so a refused folder still leaves
      // the rest of the settings stored although the request then throws.
      await settingsSchreiben(ordner, neu);
      // Compared with false itself, because a request that doesn't mention the setting has
      // undefined here and must not stop a download.
      if (andere.modelleAusDemNetz === false) nichtsMehrHolen();
      // A smaller limit applies now, not only at the next start.
      if ('cacheGrenzeGb' in andere) await cacheBegrenzen(cacheGrenzeBytes(andere)).catch(() => {});
      // Whoever sends all settings back as they were asks for nothing.
      if (exportOrdner !== undefined && exportOrdner !== (await readSettings(ordner)).exportOrdner)
        throw new Error('In diesen Ordner schreibt Velmo erst, wenn du ihn selbst ausgewählt hast.');
      return true;
    },

    clearCache: async () => {
      // What the open project plays stays, and so does a file that is being written.
      const { vorher, nachher } = await cacheAufraeumen(0, IM_BAU_MS);
      // What was freed, not what is left: 500 before and 120 after give 380.
      return vorher - nachher;
    },

    kopienSchonen: (_von, pfade) => {
      cacheSchonen(
        'projekt',
        alsListe(pfade).map((pfad) => alsText(pfad)),
      );
      return true;
    },

    cacheAufraeumen: (_von, grenzeGb) =>
      alsErgebnis(async () => {
        // A number is stored first and the limit is then read back, so one path serves both cases.
        // Without a number, the stored limit is applied again and nothing is written.
        if (typeof grenzeGb === 'number') await settingsSchreiben(ordner, { cacheGrenzeGb: grenzeGb });
        const grenze = cacheGrenzeBytes(await readSettings(ordner));
        return { ...(await cacheBegrenzen(grenze)), grenze };
      }),

    recentsList: () => zuletzt.lesen(),
    recentsAdd: (_von, eintrag) => zuletzt.aufnehmen(eintrag),
    recentsRemove: (_von, pfad) => zuletzt.entfernen(alsText(pfad)),
    // The path is converted inside the callback, so one that is refused gives an empty list like a
    // project without pictures.
    recentsThumb: (_von, pfad) => oder([], () => projektbilder(alsProjektpfad(pfad))),
    recentsSetThumb: async (_von, pfad, bild) => {
      await zuletzt.bildSetzen(alsText(pfad), alsText(bild));
      return true;
    },

    eigenfilterListe: () => eigenfilter.lesen(),
    eigenfilterSpeichern: (_von, eintrag) => eigenfilter.speichern(eintrag),
    eigenfilterLoeschen: (_von, id) => eigenfilter.loeschen(alsText(id)),
    eigenfilterUmbenennen: (_von, id, name) => eigenfilter.umbenennen(alsText(id), alsText(name)),
    textvorlageListe: () => textvorlagen.lesen(),
    textvorlageSpeichern: (_von, eintrag) => textvorlagen.speichern(eintrag),
    textvorlageLoeschen: (_von, id) => textvorlagen.loeschen(alsText(id)),
    textvorlageUmbenennen: (_von, id, name) => textvorlagen.umbenennen(alsText(id), alsText(name)),
  };
}

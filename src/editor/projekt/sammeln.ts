/*
 * Asks for a folder, has the host pack the project in its saved form, then reports the result and
 * offers to open the folder. The packing happens inside a run, which takes its progress and gives
 * back its result, while the status line names the file at hand. Without a host or a chosen folder
 * it ends silently.
 */
import { velmo } from '../../bruecke/zugang.ts';
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import { dateienText } from '../../lib/medien/text.ts';
import { zumSpeichern } from '../../lib/projektdatei/speichern.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { jaFragen } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';

/** There is one collection at a time. */
const sammlung = laufplatz();

/** Copies the project with all its media into one folder; the open project stays where it is. */
export async function medienSammeln(): Promise<void> {
  const ziel = await velmo?.chooseFolder();
  if (!velmo || !ziel) return;
  const { project, setStatus, ...sicht } = editorStore.getState();
  // Asked only after the folder dialog, since another collection may have begun while that was
  // open.
  if (sammlung.getState().phase === 'laeuft') return setStatus('Es werden schon Medien gesammelt.');
  const { onPackenFortschritt, projektPacken } = velmo;
  const lauf = laufBeginnen({ was: 'Das Sammeln der Medien', ueberdauert: true, platz: sammlung });
  const packung = await lauf.tun(async ({ melden }) => {
    const abmelden = onPackenFortschritt(({ nr, von, name }) => {
      setStatus(`Sammle Medien ${nr}/${von}: ${name}`);
      // Counts the files before this one: the first of four gives 0, the fourth 75, so it stays
      // below 100 here.
      melden({ text: 'Medien sammeln', prozent: (100 * (nr - 1)) / von });
    });
    // Unsubscribes after a failure too, or old listeners would go on writing to the status line.
    const antwort = await projektPacken(zumSpeichern(project, sicht), ziel).finally(abmelden);
    if (!antwort.ok) throw new Error(`Sammeln fehlgeschlagen: ${antwort.fehler}`);
    return antwort;
  });
  if (!packung) return;
  const { ordner, dateien, fehlt, bytes } = packung;
  const mb = Math.round(bytes / 1048576);
  setStatus(`Projekt gesammelt: ${dateienText(dateien)} (${mb} MB) in ${ordner}`);
  const text = [
    `${mitWort(dateien, 'Mediendatei', 'Mediendateien')} (${mb} MB) und die Projektdatei liegen jetzt zusammen in\n${ordner}`,
    ...(fehlt > 0 ? [`${fehlt} Datei(en) wurden nicht gefunden und fehlen.`] : []),
    'Den Ordner kannst du auf einen anderen Rechner kopieren oder in Dropbox/OneDrive/NAS legen – beim Öffnen findet Velmo die Medien dort wieder.',
  ].join('\n\n');
  if (await jaFragen('Projekt gesammelt', { text, jaWort: 'Ordner öffnen', neinWort: 'OK' }))
    await velmo.oeffneOrdner(ordner);
}

import { velmo } from '../../bruecke/zugang.ts';
import { zumSpeichern } from '../../lib/projektdatei/speichern.ts';
import { laufBeginnen } from '../lauf/lauf.ts';
import { jaFragen } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';

/** Copies the project with all its media into one folder; the open project stays where it is. */
export async function medienSammeln(): Promise<void> {
  const ziel = await velmo?.chooseFolder();
  if (!velmo || !ziel) return;
  const { project, bereichStand, setStatus } = editorStore.getState();
  const lauf = laufBeginnen({ was: 'Das Sammeln der Medien', jedeZeitachse: true, ueberdauert: true });
  const packung = await lauf.tun(async () => {
    const abmelden = velmo!.onPackenFortschritt(({ nr, von, name }) =>
      setStatus(`Sammle Medien ${nr}/${von}: ${name}`),
    );
    const antwort = await velmo!.projektPacken(zumSpeichern(project, bereichStand), ziel).finally(abmelden);
    if (!antwort.ok) throw new Error(`Sammeln fehlgeschlagen: ${antwort.fehler}`);
    return antwort;
  });
  if (!packung) return;
  const { ordner, dateien, fehlt, bytes } = packung;
  const mb = Math.round(bytes / 1048576);
  setStatus(`Projekt gesammelt: ${dateien} Dateien (${mb} MB) in ${ordner}`);
  const text = [
    `${dateien} Mediendateien (${mb} MB) und die Projektdatei liegen jetzt zusammen in\n${ordner}`,
    ...(fehlt > 0 ? [`${fehlt} Datei(en) wurden nicht gefunden und fehlen.`] : []),
    'Den Ordner kannst du auf einen anderen Rechner kopieren oder in Dropbox/OneDrive/NAS legen – beim Öffnen findet Velmo die Medien dort wieder.',
  ].join('\n\n');
  if (await jaFragen('Projekt gesammelt', { text, jaWort: 'Ordner öffnen', neinWort: 'OK' }))
    await velmo.oeffneOrdner(ordner);
}

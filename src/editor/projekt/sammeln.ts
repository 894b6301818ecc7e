import { velmo } from '../../bruecke/zugang.ts';
import { zumSpeichern } from '../../lib/projektdatei/speichern.ts';
import { jaFragen } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';

/** Copies the project with all its media into one folder; the open project stays where it is. */
export async function medienSammeln(): Promise<void> {
  const ziel = await velmo?.chooseFolder();
  if (!velmo || !ziel) return;
  const { project, bereichStand, setStatus, setFehler } = editorStore.getState();
  const abmelden = velmo.onPackenFortschritt(({ nr, von, name }) =>
    setStatus(`Sammle Medien ${nr}/${von}: ${name}`),
  );
  const packung = await velmo.projektPacken(zumSpeichern(project, bereichStand), ziel).finally(abmelden);
  if (!packung.ok) {
    setFehler(`Sammeln fehlgeschlagen: ${packung.fehler}`);
    return;
  }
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

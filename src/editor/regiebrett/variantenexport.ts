import { velmo } from '../../bruecke/zugang.ts';
import { stehtAus } from '../../lib/export/plan.ts';
import { ersteWahl, exportausgabe, imOrdner } from '../../lib/export/wahl.ts';
import { minutenText, schwarzAb } from '../../lib/export/worte.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import type { AdsPlan } from '../../lib/projekt/anzeigentypen.ts';
import { exportBericht, variantenDateinamen } from '../../lib/regie/variantendateien.ts';
import { sequenzWechseln } from '../../lib/zeitachse/sequenzen.ts';
import { exportplanStore } from '../export/plan.ts';
import { exportEinreihen } from '../export/starten.ts';
import { ordnerPruefen } from '../export/ziel.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';
import { materialAuffrischen } from './stand.ts';

/** Quality of the films; the speed that the export dialog begins with. */
const GUETE = { codec: 'h264', preset: 'medium', mode: 'crf', crf: 20 } as const;

export const exportplatz = laufplatz<null>();

/** Finds free names: one that lies there, or that waits to be written, is taken. */
async function freieNamen(ordner: string, ads: readonly { ansatz: string }[], projekt: string) {
  const belegt = new Set(
    exportplanStore
      .getState()
      .filter(stehtAus)
      .map(({ pfad }) => nameAusPfad(pfad)),
  );
  for (;;) {
    await ordnerPruefen(ordner);
    const namen = variantenDateinamen(ads, projekt, 'mp4', belegt);
    const da = await Promise.all(namen.map((name) => velmo?.gibtEs(imOrdner(ordner, name))));
    const neue = namen.filter((_, i) => da[i]);
    if (!neue.length) return namen;
    for (const name of neue) belegt.add(name);
  }
}

/** Puts ads into the list of exports, each as a timeline of its own. The open one stays open. */
export async function variantenExportieren(ads: readonly AdsPlan[]): Promise<void> {
  const { setStatus, setFehler, regieAdsAnlegen } = editorStore.getState();
  if (!ads.length || exportplatz.getState().phase === 'laeuft') return;
  const ordner = await velmo?.chooseFolder();
  if (!ordner || exportplatz.getState().phase === 'laeuft') return;
  const vorbereitet =
    ads.length === 1 ? 'Die Variante wird vorbereitet…' : `${ads.length} Varianten werden vorbereitet…`;
  setStatus(vorbereitet);
  const { projektMarke } = editorStore.getState();
  await materialAuffrischen(ads);
  if (editorStore.getState().projektMarke !== projektMarke) return;
  const { gebaute, abgelehnte } = regieAdsAnlegen(ads);
  const gescheitert: { ansatz: string; grund: string }[] = [...abgelehnte];
  const eingereiht: { datei: string }[] = [];
  const schwarze: string[] = [];
  // What is in the timelines now is what gets exported, whatever happens to them meanwhile.
  const { project } = editorStore.getState();
  const lauf = laufBeginnen<null>({
    was: 'Der Export der Varianten',
    jedeZeitachse: true,
    ueberdauert: true,
    hostFragt: true,
    platz: exportplatz,
  });
  await lauf.tun(async ({ signal, melden }) => {
    melden({ text: vorbereitet, prozent: null });
    const namen = await freieNamen(ordner, gebaute, project.name || 'Projekt');
    for (const [i, { id, ansatz }] of gebaute.entries()) {
      const projekt = sequenzWechseln(project, id);
      const datei = namen[i]!;
      if (!projekt) continue;
      try {
        const wahl = { ...ersteWahl(projekt.settings), ...GUETE };
        const output = exportausgabe(wahl, projekt.settings, imOrdner(ordner, datei));
        await exportEinreihen({ projekt, output }, datei, { signal, melden });
        eingereiht.push({ datei });
        const schwarz = schwarzAb(projekt);
        if (schwarz !== null) schwarze.push(`„${ansatz}" ab ${minutenText(schwarz)}`);
      } catch (fehler) {
        signal.throwIfAborted();
        gescheitert.push({ ansatz, grund: fehlerworte(fehler) });
      }
    }
    return null;
  });
  // A folder that can't be reached has been told.
  if (exportplatz.getState().phase === 'fehler') return;
  const bericht = exportBericht(eingereiht, gescheitert);
  const neue = [...new Set(gebaute.flatMap(({ neueAufnahmen = [] }) => neueAufnahmen))];
  if (neue.length) {
    setFehler(
      `Seit dem Schnitt neu aufgenommen oder entfernt: ${neue.join(', ')}. Schnitte und Untertitel sind noch die alten — sieh dir den Film an. — ${bericht}`,
    );
    return;
  }
  if (schwarze.length)
    setFehler(
      `Schwarz, weil Ton oder Untertitel weitergehen: ${schwarze.join(', ')}. Kürze sie im Schnitt und exportiere noch einmal. — ${bericht}`,
    );
  else (gescheitert.length ? setFehler : setStatus)(bericht);
}

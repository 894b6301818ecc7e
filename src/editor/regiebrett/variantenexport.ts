/*
 * Exports chosen ads as films, each from a timeline built for it. `variantenExportieren` first has
 * `exportierbare` sort out ads whose recordings have changed, then asks for a folder and hands
 * over to `einreihen`. That one builds the timelines, takes a snapshot of them, finds free file
 * names and queues the films one after another. A film that fails does not stop the others;
 * successes and failures end up in one closing report.
 */
import { velmo } from '../../bruecke/zugang.ts';
import { aufgezaehlt } from '../../lib/anzeige/zahlen.ts';
import type { Arbeit } from '../../lib/arbeit.ts';
import { stehtAus } from '../../lib/export/plan.ts';
import { ersteWahl, exportausgabe, imOrdner } from '../../lib/export/wahl.ts';
import { minutenText, schwarzAb } from '../../lib/export/worte.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import type { AdsPlan } from '../../lib/projekt/anzeigentypen.ts';
import { zeitachseDerAd } from '../../lib/regie/adzeitachse.ts';
import { anzeigeVeraendert } from '../../lib/regie/materialstand.ts';
import { aenderungstext } from '../../lib/regie/planeingabe.ts';
import { exportBericht, variantenDateinamen } from '../../lib/regie/variantendateien.ts';
import { sequenzWechseln } from '../../lib/zeitachse/sequenzen.ts';
import { filmstaende } from '../export/filmstand.ts';
import { exportplanStore } from '../export/plan.ts';
import { exportEinreihen } from '../export/starten.ts';
import { ordnerPruefen } from '../export/ziel.ts';
import { type Laufschritt, laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { frageStellen } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import { materialAuffrischen, neuRechnen } from './stand.ts';

/** Quality of the films; the speed and the size are those that the export dialog begins with. */
const GUETE = { codec: 'h264', preset: 'medium', mode: 'crf', crf: 20 } as const;

export const exportplatz = laufplatz<null>();

/** Finds free names: one that lies there, or that waits to be written, is taken. */
async function freieNamen(ordner: string, ads: readonly { ansatz: string }[], projekt: string) {
  // Films that are still waiting have no file in the folder yet, so their names must come from the
  // export plan. Names are compared without their folder.
  const belegt = new Set(
    exportplanStore
      .getState()
      .filter(stehtAus)
      .map(({ pfad }) => nameAusPfad(pfad)),
  );
  // Proposes names until none of them exists. If one of three is found on disk, it joins `belegt`
  // and all three are proposed and looked up again, because a replacement may be taken as well.
  for (;;) {
    await ordnerPruefen(ordner);
    const namen = variantenDateinamen(ads, projekt, 'mp4', belegt);
    const da = await Promise.all(namen.map((name) => velmo?.gibtEs(imOrdner(ordner, name))));
    const neue = namen.filter((_, i) => da[i]);
    if (!neue.length) return namen;
    for (const name of neue) belegt.add(name);
  }
}

/** Those of some ads that are to be exported: whoever has recorded material anew since may rather plan them once more. */
async function exportierbare(ads: readonly AdsPlan[]): Promise<readonly AdsPlan[]> {
  await materialAuffrischen(ads);
  const { project } = editorStore.getState();
  // Keeps only ads with at least one changed recording, together with what changed; the empty
  // array drops the others.
  const veraltete = ads.flatMap((ad) => {
    const veraendert = anzeigeVeraendert(ad, project.assets);
    return veraendert.length ? { ad, veraendert } : [];
  });
  if (!veraltete.length) return ads;
  // The user may have cut it anew in its own timeline; any other one would be cut at times that mean nothing by now.
  const unmoeglich = veraltete.flatMap(({ ad }) => (zeitachseDerAd(project, ad) ? [] : ad));
  // Ads that are up to date and outdated ones that still have a timeline of their own. These are
  // what remains if the user declines to plan anew.
  const moegliche = ads.filter((ad) => !unmoeglich.includes(ad));
  const namen = aufgezaehlt(veraltete.map(({ ad }) => `„${ad.plan.ansatz}"`));
  // Keyed by recording, so one that several ads share is told only once in the question.
  const geaendert = new Map(
    veraltete.flatMap(({ veraendert }) => veraendert.map((eine) => [eine.assetId, eine])),
  );
  const neuePlanen = await frageStellen({
    art: 'ja',
    titel: veraltete.length === 1 ? 'Anzeige neu rechnen?' : 'Anzeigen neu rechnen?',
    text: `${aenderungstext([...geaendert.values()])}. Schnitte und Untertitel von ${namen} sind noch die alten.`,
    jaWort: 'Neu rechnen',
    neinWort: moegliche.length
      ? unmoeglich.length
        ? 'Nur die anderen exportieren'
        : 'Trotzdem exportieren'
      : 'Abbrechen',
  });
  // Not awaited: the planning goes on by itself while this export ends with an empty list. It
  // takes in all outdated ads, also those without a timeline.
  if (neuePlanen) void neuRechnen(veraltete.map(({ ad }) => ad));
  // Only a plain false goes on to the export. Any other answer exports nothing, and so does false
  // when `moegliche` is empty.
  return neuePlanen === false ? moegliche : [];
}

/** Puts ads into the list of exports, each as a timeline of its own. */
export async function variantenExportieren(gewaehlte: readonly AdsPlan[]): Promise<void> {
  // A running export blocks a second one, which could otherwise pick the same file names.
  if (!gewaehlte.length || exportplatz.getState().phase === 'laeuft') return;
  const { projektMarke } = editorStore.getState();
  const lauf = laufBeginnen<null>({
    was: 'Der Export der Varianten',
    jedeZeitachse: true,
    ueberdauert: true,
    hostFragt: true,
    platz: exportplatz,
  });
  await lauf.tun(async (arbeit) => {
    const ads = await exportierbare(gewaehlte);
    // With no ads left the length 0 ends the expression, and the folder dialog does not open.
    const ordner = ads.length && (await velmo?.chooseFolder());
    // The question and the folder dialog may stay open for long; if another project was opened
    // meanwhile, these ads no longer belong to it.
    if (ordner && editorStore.getState().projektMarke === projektMarke) await einreihen(ads, ordner, arbeit);
    return null;
  });
}

/** The open timeline stays open. */
async function einreihen(
  ads: readonly AdsPlan[],
  ordner: string,
  { signal, melden }: Arbeit<Laufschritt>,
): Promise<void> {
  const { setStatus, setFehler, regieAdsAnlegen } = editorStore.getState();
  const vorbereitet =
    ads.length === 1 ? 'Die Variante wird vorbereitet…' : `${ads.length} Varianten werden vorbereitet…`;
  setStatus(vorbereitet);
  melden({ text: vorbereitet, prozent: null });
  const { gebaute, abgelehnte } = regieAdsAnlegen(ads);
  // Ads refused while building start the list of failures, so the report names them beside those
  // that fail later.
  const gescheitert: { ansatz: string; grund: string }[] = [...abgelehnte];
  const eingereiht: { datei: string }[] = [];
  const schwarze: string[] = [];
  // What is in the timelines now is what gets exported, whatever happens to them meanwhile.
  const staende = await filmstaende(() => {
    const { project } = editorStore.getState();
    return gebaute.flatMap(({ id }) => sequenzWechseln(project, id) ?? []);
  });
  if (!staende) {
    setStatus('');
    return;
  }
  // The names come in the order of `gebaute`, which is why the loop may take them by index.
  const namen = await freieNamen(ordner, gebaute, editorStore.getState().project.name || 'Projekt');
  for (const [i, { id, ansatz }] of gebaute.entries()) {
    // Looked up by id and not by index, since a timeline that could not be switched to is missing
    // from `staende` and would shift the rest.
    const projekt = staende.find(({ aktiveSequenz }) => aktiveSequenz === id);
    const datei = namen[i]!;
    if (!projekt) continue;
    try {
      // Later entries win: the fixed quality replaces that of the first choice, and the frame rate
      // is always the project's.
      const wahl = { ...ersteWahl(projekt.settings), ...GUETE, fps: projekt.settings.fps };
      const output = exportausgabe(wahl, projekt.settings, imOrdner(ordner, datei));
      await exportEinreihen({ projekt, output }, datei, { signal, melden });
      eingereiht.push({ datei });
      const schwarz = schwarzAb(projekt);
      if (schwarz !== null) schwarze.push(`„${ansatz}" ab ${minutenText(schwarz)}`);
    } catch (fehler) {
      // An abort has to leave the loop here, or it would be listed as a failed film and the next
      // one would start.
      signal.throwIfAborted();
      gescheitert.push({ ansatz, grund: fehlerworte(fehler) });
    }
  }
  const bericht = exportBericht(eingereiht, gescheitert);
  if (schwarze.length)
    setFehler(
      `Schwarz, weil Ton oder Untertitel weitergehen: ${schwarze.join(', ')}. Kürze sie im Schnitt und exportiere noch einmal. — ${bericht}`,
    );
  else (gescheitert.length ? setFehler : setStatus)(bericht);
}

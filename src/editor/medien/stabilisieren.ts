import { velmo } from '../../bruecke/zugang.ts';
import type { Arbeit } from '../../lib/arbeit.ts';
import { maskenAktiv } from '../../lib/bild/masken.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { hatFenster } from '../../lib/farbe/fensterbezug.ts';
import type { Clip, Medium, Projekt } from '../../lib/projekt/typen.ts';
import { bleibenText } from '../aktionen/freieauswahl.ts';
import { cliplaufBeginnen } from '../lauf/cliplauf.ts';
import { laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';
import { einlesen } from './einlesen.ts';

/** There is one stabilisation at a time; it goes on wherever the user looks meanwhile. */
export const stabilisierung = laufplatz<string>();

const ZU_SPAET = 'Die stabilisierte Datei liegt im Ordner und lässt sich von Hand einfügen.';

/** The file as it was shot, for a clip that plays a stabilised one. */
export const unstabil = ({ assets }: Projekt, { stabilOriginal }: Clip): Medium | undefined =>
  assets[stabilOriginal ?? ''];

/** Has a clip's video stabilised and lets the clip play the new file, with all that was cut from it by then. */
export async function clipStabilisieren(clipId: string, staerke: number): Promise<void> {
  const { project } = editorStore.getState();
  const clip = clipMitId(project.clips, clipId);
  const quelle = clip && (unstabil(project, clip) ?? project.assets[clip.assetId ?? '']);
  if (!velmo || !quelle || stabilisierung.getState().phase === 'laeuft') return;
  const lauf = cliplaufBeginnen<string>(clip, {
    was: 'Die Stabilisierung',
    ueberdauert: true,
    imFilm: true,
    platz: stabilisierung,
  });
  let groesser = 0;
  const assetId = await lauf.tun(async (arbeit) => {
    const ruhige = await beruhigteDatei(quelle, staerke, arbeit);
    const { pfad } = ruhige;
    groesser = ruhige.groesser;
    const vorhanden = Object.values(editorStore.getState().project.assets).find(({ path }) => path === pfad);
    // A project that came in between must not even get the file.
    if (vorhanden || !lauf.gilt()) return vorhanden?.id ?? '';
    const dateien = [{ pfad, ordner: () => quelle.folderId }];
    const [id] = await einlesen({ dateien }, lauf);
    if (!id) throw new Error('Die stabilisierte Datei konnte nicht geladen werden.');
    return id;
  });
  if (assetId === null) return;
  lauf.schreiben(() => wissenMitnehmen(quelle, assetId));
  const gesetzt = lauf.anpassen(() => ({
    assetId,
    stabilOriginal: quelle.id,
    stabilGroesser: groesser || undefined,
  }));
  if (!gesetzt.ok) {
    stabilisierung.setState({ fehler: `${gesetzt.fehler} ${ZU_SPAET}` });
    return;
  }
  const { setStatus, setFehler } = editorStore.getState();
  const rest = bleibenText(gesetzt.gesperrte);
  // They lie on the picture as it shook, and what somebody has covered may peep out.
  if (gesetzt.geaendert.some((einer) => hatFenster(einer) || maskenAktiv(einer.masken)))
    setFehler('Stabilisiert – das Bild liegt jetzt anders. Sieh nach, ob Fenster und Masken noch decken.');
  else if (rest) setFehler(`Stabilisiert – ${rest} verwackelt.`);
  else setStatus('Stabilisiert – die neue Datei liegt unter Videos › Velmo › Stabilisiert.');
}

/** Nothing in a stabilised file tells of a reading that the user has chosen, nor of what was recorded with the old one. */
function wissenMitnehmen(quelle: Medium, neueId: string): void {
  const { updateAsset, project } = editorStore.getState();
  const { farbe, aufnahme } = project.assets[quelle.id] ?? quelle;
  if (aufnahme) updateAsset(neueId, { aufnahme });
  if (!farbe?.vonHand) return;
  const { transfer, gamut } = farbe;
  updateAsset(neueId, {
    farbe: { ...(project.assets[neueId]?.farbe ?? farbe), transfer, gamut, vonHand: true },
  });
}

/** The path of a file's stabilised version, and by how many per cent its picture is larger. */
async function beruhigteDatei(quelle: Medium, staerke: number, { signal, melden }: Arbeit) {
  const { stabilisieren, stabilisierenAbbrechen, onStabFortschritt } = velmo!;
  const abmelden = onStabFortschritt((prozent) => melden({ text: 'Stabilisieren', prozent }));
  signal.addEventListener('abort', () => void stabilisierenAbbrechen());
  try {
    const antwort = await stabilisieren(quelle.path, staerke, quelle.duration);
    if (!antwort.ok) throw new Error(antwort.fehler || 'Stabilisieren ist fehlgeschlagen.');
    return antwort;
  } finally {
    abmelden();
  }
}

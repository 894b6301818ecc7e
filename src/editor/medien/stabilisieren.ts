import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { Clip, Medium, Projekt } from '../../lib/projekt/typen.ts';
import { laufAnwenden, laufStand, verwerfGrund } from '../laufstand.ts';
import { editorStore } from '../store/store.ts';
import { einlesen } from './einlesen.ts';

interface Stabilstand {
  /** The clip whose video is being stabilised, and how far that is in percent. */
  laeuft: { clipId: string; prozent: number } | null;
  /** Why the last one failed. */
  fehler: { clipId: string; text: string } | null;
}

/** There is one stabilisation at a time; it goes on wherever the user looks meanwhile. */
export const stabilStore = createStore<Stabilstand>()(() => ({ laeuft: null, fehler: null }));

const WAS = 'Das stabilisierte Video';
const ZU_SPAET =
  'Der Clip hat sich inzwischen geändert. Die stabilisierte Datei liegt im Ordner und lässt sich von Hand einfügen.';

/** The file as it was shot, for a clip that plays a stabilised one. */
export const unstabil = ({ assets }: Projekt, { stabilOriginal }: Clip): Medium | undefined =>
  assets[stabilOriginal ?? ''];

/** Has a clip's video stabilised and lets the clip play the new file, unless it has changed by then. */
export async function clipStabilisieren(clipId: string, staerke: number): Promise<void> {
  const { project } = editorStore.getState();
  const clip = clipMitId(project.clips, clipId);
  const quelle = clip && (unstabil(project, clip) ?? project.assets[clip.assetId ?? '']);
  if (!velmo || !quelle || stabilStore.getState().laeuft) return;

  const stand = laufStand(clipId);
  const melden = (prozent: number) => stabilStore.setState({ laeuft: { clipId, prozent } });
  const abmelden = velmo.onStabFortschritt(melden);
  stabilStore.setState({ fehler: null });
  melden(0);
  const antwort = await velmo
    .stabilisieren(quelle.path, staerke, quelle.duration)
    .catch((fehler) => ({ ok: false as const, fehler: fehlerworte(fehler) }));
  abmelden();
  const fehler = antwort.ok ? await einsetzen(stand, antwort.pfad, quelle) : fehlertext(antwort.fehler);
  stabilStore.setState({ laeuft: null, fehler: fehler ? { clipId, text: fehler } : null });
}

/** Nothing to tell when the user has stopped it. */
const fehlertext = (fehler: string) =>
  fehler.includes('abgebrochen') ? '' : fehler || 'Stabilisieren ist fehlgeschlagen.';

/** Gives a clip its stabilised file; tells what went wrong, if anything did. */
async function einsetzen(stand: ReturnType<typeof laufStand>, pfad: string, quelle: Medium): Promise<string> {
  const { project, befehlBeginnen, patchClip, setStatus } = editorStore.getState();
  let gesetzt = false;
  const setze = (assetId: string) => {
    gesetzt = laufAnwenden(stand, WAS, () => {
      patchClip(stand.clipId!, { assetId, stabilOriginal: quelle.id });
      setStatus('Stabilisiert – die neue Datei liegt unter Videos › Velmo › Stabilisiert.');
    });
  };

  const vorhanden = Object.values(project.assets).find(({ path }) => path === pfad);
  // A project that came in between must not even get the file.
  if (vorhanden || verwerfGrund(stand)) setze(vorhanden?.id ?? '');
  else {
    const dateien = [{ pfad, ordner: () => quelle.folderId }];
    const danach = ({ ids: [id] }: { ids: string[] }) => id && setze(id);
    const ids = await einlesen({ dateien, lauf: befehlBeginnen(), danach });
    if (!ids.length) return 'Die stabilisierte Datei konnte nicht geladen werden.';
  }
  return gesetzt ? '' : ZU_SPAET;
}

import { velmo } from '../../bruecke/zugang.ts';
import type { Arbeit, Fortschritt } from '../../lib/arbeit.ts';
import type {
  ExportErgebnis,
  ExportFortschritt,
  ExportNutzlast,
  Phasenzeiten,
} from '../../lib/export/nutzlast.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { fehlendeSuchen } from '../medien/fehlende.ts';
import { schriftenLaden } from '../schriften/titel.ts';
import type { Exportauftrag } from './schritt.ts';
import { beilagenZeichnen } from './vorbereitung.ts';

/** How far an export is: first the page draws, then the host makes the film. */
export interface Exportverlauf extends Fortschritt {
  /** Missing while the page draws. */
  phase?: ExportFortschritt['phase'];
  zeiten?: Phasenzeiten;
}

const OHNE_HOST =
  'FFmpeg ist nicht erreichbar. Starte Velmo mit „npm start", statt nur die Seite im Browser zu öffnen.';

/** What the host needs of a file; its previews are megabytes. */
const ohneBilder = (medium: Medium): Medium => ({
  ...medium,
  thumb: null,
  strip: undefined,
  peaks: undefined,
  beats: undefined,
});

/** Prepares an order and hands it to `senden`; whatever goes wrong or is cancelled on the way leaves nothing behind. */
async function beauftragen<T>(
  auftrag: Exportauftrag,
  { signal, melden }: Arbeit<Exportverlauf>,
  senden: (nutzlast: ExportNutzlast) => Promise<T>,
): Promise<T> {
  if (!velmo) throw new Error(OHNE_HOST);
  const bruecke = velmo;
  const ordner = await bruecke.exportVorbereiten();
  const beenden = () => void bruecke.cancelExport(ordner).catch(() => {});
  signal.addEventListener('abort', beenden);
  try {
    signal.throwIfAborted();
    const { settings, assets, tracks, clips, transitions } = auftrag.projekt;
    await schriftenLaden(clips);
    const beilagen = await beilagenZeichnen({ ...auftrag, velmo: bruecke, ordner }, { signal, melden });
    signal.throwIfAborted();
    return await senden({
      settings,
      tracks,
      clips,
      transitions,
      output: auftrag.output,
      ordner,
      beilagen,
      assets: Object.fromEntries(Object.entries(assets).map(([id, medium]) => [id, ohneBilder(medium)])),
    });
  } catch (fehler) {
    beenden();
    signal.throwIfAborted();
    // Perhaps a file has only now gone: then its clips show it.
    void fehlendeSuchen();
    throw fehler;
  } finally {
    signal.removeEventListener('abort', beenden);
  }
}

/** Exports a timeline at once; fulfils when the film is there. Other parts of the program start theirs here too. */
export function exportStarten(
  auftrag: Exportauftrag,
  begleitung: Arbeit<Exportverlauf>,
): Promise<ExportErgebnis> {
  return beauftragen(auftrag, begleitung, async (nutzlast) => {
    let satz = '';
    const abmelden = velmo!.onExportProgress(({ phase, text = satz, percent: prozent, zeiten }, ordner) => {
      if (ordner !== nutzlast.ordner) return;
      satz = text;
      begleitung.melden({ phase, text, prozent, zeiten });
    });
    try {
      const antwort = await velmo!.startExport(nutzlast);
      if (!antwort.ok) throw new Error(antwort.fehler || 'Unbekannter Fehler.');
      return antwort;
    } finally {
      abmelden();
    }
  });
}

/** Puts a timeline at the end of the host's list of exports; fulfils when it is there, and it runs on its own. */
export const exportEinreihen = (
  auftrag: Exportauftrag,
  name: string,
  begleitung: Arbeit<Exportverlauf>,
): Promise<string> => beauftragen(auftrag, begleitung, (nutzlast) => velmo!.exportEinreihen(nutzlast, name));

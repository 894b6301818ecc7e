import { gleicheAufnahme, istSchnittstueck } from '../../lib/clip/abkunft.ts';
import { assetAbdruck, spieltDasselbe } from '../../lib/clip/signatur.ts';
import type { Ergebnis } from '../../lib/ergebnis.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { jetzigeZeitachsen } from '../../lib/zeitachse/sequenzen.ts';
import { sperrgrund } from '../../lib/zeitachse/sperre.ts';
import { editorStore } from '../store/store.ts';
import { type Lauf, type Laufwunsch, laufBeginnen } from './lauf.ts';

/** What a result has changed on all timelines, and how many clips have stayed since their tracks are locked. */
interface Anpassung {
  geaendert: readonly Clip[];
  gesperrte: number;
}

/** What to write into a clip; null leaves it as it is. */
type Aenderung = (clip: Clip) => Partial<Clip> | null;

/** A run over one clip whose result is fitted to whatever has become of that: cut, trimmed or at another tempo. */
export interface Cliplauf<E = unknown> extends Lauf<E> {
  /**
   * Writes what a rule makes of the clip and of each of its pieces. Where none changes the result is refused, with `sonst`
   * as the reason if the clips alone don't tell one.
   */
  anpassen(aendern: Aenderung, sonst?: string): Ergebnis<Anpassung>;
}

/** Why no clip has got a result; empty when nothing about them forbids it. */
function hindernis(ids: ReadonlySet<string>, damals: Clip): string {
  const da = jetzigeZeitachsen(editorStore.getState().project).flatMap(({ clips, tracks }) =>
    clips.flatMap((clip) => (ids.has(clip.id) ? { clip, gesperrt: sperrgrund(tracks, clip) } : [])),
  );
  if (!da.length) return 'Der Clip, auf den sich der Lauf bezog, ist nicht mehr da.';
  if (!da.some(({ clip }) => gleicheAufnahme(clip, damals)))
    return 'Der Clip zeigt inzwischen eine andere Datei.';
  return da.find(({ gesperrt }) => gesperrt)?.gesperrt ?? '';
}

/** Begins something that takes long and that the user goes on cutting meanwhile, also on another timeline. */
export function cliplaufBeginnen<E = unknown>(
  clip: Clip,
  wunsch: Omit<Laufwunsch<E>, 'clipIds' | 'jedeZeitachse'>,
): Cliplauf<E> {
  const { id, assetId } = clip;
  const abdruck = () => assetAbdruck(editorStore.getState().project, assetId);
  const datei = abdruck();
  const lauf = laufBeginnen<E>({
    istStueck: istSchnittstueck,
    ...wunsch,
    clipIds: [id],
    jedeZeitachse: true,
  });
  return Object.assign(lauf, {
    anpassen(aendern: Aenderung, sonst = 'Daran ist nichts mehr zu ändern.'): Ergebnis<Anpassung> {
      const { project, clipsUeberall } = editorStore.getState();
      if (lauf.gilt() && !spieltDasselbe(datei, abdruck()))
        return lauf.verwerfen(`„${project.assets[assetId ?? '']?.name}" ist inzwischen eine andere Datei.`);
      const geschrieben = lauf.schreiben(() =>
        clipsUeberall(lauf.clips, (jetzt) => (gleicheAufnahme(jetzt, clip) ? aendern(jetzt) : null)),
      );
      if (!geschrieben.ok) return geschrieben;
      const { geaendert, gesperrte } = geschrieben.wert;
      if (!geaendert.length) return lauf.verwerfen(hindernis(lauf.clips, clip) || sonst);
      return { ok: true, geaendert, gesperrte };
    },
  });
}

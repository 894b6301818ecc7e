import { neueId } from '../../lib/projekt/id.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { standGrund } from '../../lib/shorts/abschnitte.ts';
import { gruppeAufloesen } from '../../lib/shorts/gruppe.ts';
import { layoutVon } from '../../lib/shorts/layouts.ts';
import { shortsClips } from '../../lib/shorts/zonenclips.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';
import { fehlerMelden } from './auswertung.ts';
import { fensterBahnenRechnen } from './bahnen.ts';
import { setShortsEntwurf, shortsStore } from './entwurf.ts';
import { laufQuelle, type Studioquelle, shortIstOffen, studioquelle, studiozonen } from './quelle.ts';

/** For one piece the path of each of its zones. */
type Bahnen = Awaited<ReturnType<typeof fensterBahnenRechnen>>;

/** Where the paths of windows are computed that follow what moves. */
export const bahnensuche = laufplatz<Bahnen[]>();

/** Counts the pieces anew: what begins together is one. */
export const stueckeZaehlen = (clips: readonly Clip[]): Clip[] => {
  const anfaenge = [...new Set(clips.map(({ start }) => start))].sort((a, b) => a - b);
  return clips.map((clip) => ({ ...clip, shortsStueck: anfaenge.indexOf(clip.start) }));
};

/** Ids for new clips: those of the old ones first, so that a slider's many writes change the same clips. */
function idsAus(alte: readonly Clip[]): () => string {
  const frei = alte.map(({ id }) => id);
  return () => frei.shift() ?? neueId('clip');
}

/**
 * Lays the recording out as the studio is set. In an open short its clips come in the place of the old ones; from any
 * other timeline a new short is made, which leaves that as it is.
 */
export async function layoutAnwenden(): Promise<void> {
  const quelle = studioquelle();
  const { layout } = shortsStore.getState();
  if (!quelle || !layout) return;
  if (!shortsStore.getState().folgen) {
    anwenden(quelle, []);
    return;
  }
  const stuecke = stueckeVon(quelle);
  const zonen = studiozonen(shortsStore.getState(), quelle);
  const lauf = laufBeginnen<Bahnen[]>({
    was: 'Das Layout',
    clipIds: [quelle.clip.id],
    stelle: 'framing',
    platz: bahnensuche,
  });
  const bahnen = await lauf.tun(async ({ signal, melden }) => {
    melden({ text: 'Berechne, wohin die Fenster laufen…', prozent: null });
    const alle: Bahnen[] = [];
    for (const stueck of layout === 'wechsel' ? [] : stuecke)
      alle.push(await fensterBahnenRechnen(quelle.medium.path, stueck, zonen, signal));
    return alle;
  });
  if (bahnen) lauf.schreiben(() => anwenden(quelle, bahnen));
}

const stueckeVon = ({ clip, gruppe }: Pick<Studioquelle, 'clip' | 'gruppe'>): Clip[] =>
  gruppe.length ? gruppeAufloesen(gruppe) : [clip];

function anwenden(quelle: Studioquelle, bahnen: readonly Bahnen[]): void {
  const { layout, abstand, fuellen, rahmenArt, kacheln, abschnitte, abschnittsStand, maxDauer } =
    shortsStore.getState();
  if (!layout) return;
  const { clip, gruppe, rahmen } = quelle;
  const stuecke = stueckeVon(quelle);
  const einzeln = stuecke.length === 1;
  const veraltet = abschnitte && einzeln && standGrund(abschnittsStand, stuecke[0]!);
  const ablehnen = (grund: string) => {
    setShortsEntwurf({ abschnitte: null, abschnittsStand: null });
    fehlerMelden('leer', 'szenen', grund);
  };
  if (veraltet) {
    ablehnen(veraltet);
    return;
  }

  const anzahl = layout === 'wechsel' ? 1 : layoutVon(layout).zonen;
  const inShort = shortIstOffen();
  const alte = gruppe.length ? gruppe : [clip];
  const id = idsAus(inShort ? alte : []);
  const gruppenId = (inShort && gruppe[0]?.shortsGruppe) || neueId('sg');
  const neue = stuecke.map((stueck, i) =>
    shortsClips(
      { ...stueck, id: id() },
      {
        ...{ layout, abstand, fuellen, rahmenArt, kacheln, gruppe: gruppenId },
        zonen: studiozonen(shortsStore.getState(), quelle),
        abschnitte: einzeln ? abschnitte : null,
        bahnen: bahnen[i],
        // What is a short already keeps its length.
        maxDauer: inShort || gruppe.length ? 0 : maxDauer,
      },
      id,
    ),
  );
  if (neue.some(({ length }) => !length)) {
    ablehnen('Die gefundenen Abschnitte liegen nicht in diesem Ausschnitt. Bitte neu suchen.');
    return;
  }
  const clips = stueckeZaehlen(neue.flat());
  const { shortsErsetzen, shortsInSequenz, setStatus } = editorStore.getState();
  if (inShort) {
    const ids = alte.map((alter) => alter.id);
    if (!shortsErsetzen(ids, clips, anzahl)) return;
    setStatus(`Shorts: ${clips.length} Clip(s) – weiter wie immer: Musik, Texte, Untertitel, Effekte.`);
  } else {
    const format = { width: rahmen.b, height: rahmen.h };
    if (!shortsInSequenz('Short', format, clips, anzahl, laufQuelle(quelle))) return;
    setStatus('Short in eigener Zeitachse „Short" – dein langes Projekt ist unverändert. Oben umschalten.');
  }
  setShortsEntwurf({ ansicht: 'ergebnis' });
}

import { clipKopien } from '../../lib/clip/kopieren.ts';
import { neueId } from '../../lib/projekt/id.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { standGrund } from '../../lib/shorts/abschnitte.ts';
import { toeneIn } from '../../lib/shorts/begleitton.ts';
import { layoutVon } from '../../lib/shorts/layouts.ts';
import { gruppeNeuLegen } from '../../lib/shorts/neulegen.ts';
import { shortsClips, type Zonenwunsch } from '../../lib/shorts/zonenclips.ts';
import { letztesEnde } from '../../lib/tempo/dauer.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';
import { fehlerMelden } from './auswertung.ts';
import { fensterBahnenRechnen } from './bahnen.ts';
import { setShortsEntwurf, shortsStore } from './entwurf.ts';
import { gruppeLesen } from './gruppelesen.ts';
import { mitBegleitung } from './hoeren.ts';
import {
  laufQuelle,
  type Studioquelle,
  shortIstOffen,
  studiokacheln,
  studioquelle,
  studiozonen,
} from './quelle.ts';
import { offenerShort } from './zeitachsen.ts';

/** The path of each window. */
type Bahnen = Awaited<ReturnType<typeof fensterBahnenRechnen>>;

/** Where the paths of windows are computed that follow what moves. */
export const bahnensuche = laufplatz<Bahnen>();

/**
 * Lays the recording out as the studio is set. In an open short its clips come in the place of the old ones; from any
 * other timeline a new short is made, which leaves that as it is.
 */
export async function layoutAnwenden(): Promise<void> {
  const quelle = studioquelle();
  const entwurf = shortsStore.getState();
  if (!quelle) return;
  if (!entwurf.folgen || entwurf.layout === 'wechsel') {
    anwenden(quelle, []);
    return;
  }
  const lauf = laufBeginnen<Bahnen>({
    was: 'Das Layout',
    clipIds: [quelle.clip.id],
    stelle: 'framing',
    imFilm: true,
    platz: bahnensuche,
  });
  const bahnen = await lauf.tun(({ signal, melden }) => {
    melden({ text: 'Berechne, wohin die Fenster laufen…', prozent: null });
    return fensterBahnenRechnen(quelle.medium.path, quelle.ganze, studiozonen(entwurf, quelle), signal);
  });
  if (!bahnen) return;
  lauf.schreiben(() => {
    // What was changed about its pieces meanwhile stays.
    const jetzige = studioquelle(undefined, { ...shortsStore.getState(), quelleClipId: quelle.clip.id });
    if (jetzige) anwenden(jetzige, bahnen);
  });
}

/** What a new layout takes the place of, also after the windows of a short were dissolved; nothing of a plain film. */
function bisherige({ clip, gruppe }: Studioquelle): readonly Clip[] {
  if (gruppe.length || !shortIstOffen()) return gruppe;
  const stand = editorStore.getState();
  if (!offenerShort(stand)) return [clip];
  return stand.project.clips.filter(
    ({ trackId, assetId, shortsGruppe }) =>
      trackId === clip.trackId && assetId === clip.assetId && !shortsGruppe,
  );
}

function anwenden(quelle: Studioquelle, bahnen: Bahnen): void {
  const entwurf = shortsStore.getState();
  const { layout, abstand, fuellen, rahmenArt, abschnitte, abschnittsStand, maxDauer } = entwurf;
  const { ganze, rahmen } = quelle;
  const ablehnen = (grund: string) => {
    setShortsEntwurf({ abschnitte: null, abschnittsStand: null });
    fehlerMelden('leer', 'szenen', grund);
  };
  const wechsel = layout === 'wechsel';
  const veraltet = wechsel && abschnitte && standGrund(abschnittsStand, ganze);
  if (veraltet) {
    ablehnen(veraltet);
    return;
  }

  const inShort = shortIstOffen();
  const alte = bisherige(quelle);
  const wunsch: Zonenwunsch = {
    layout,
    abstand,
    fuellen,
    rahmenArt,
    bahnen,
    abschnitte: wechsel ? abschnitte : null,
    zonen: studiozonen(entwurf, quelle),
    kacheln: studiokacheln(entwurf, quelle),
    gruppe: (inShort && alte[0]?.shortsGruppe) || neueId('sg'),
  };
  const anzahl = wechsel ? 1 : layoutVon(layout).zonen;
  const { shortsErsetzen, shortsInSequenz, setStatus } = editorStore.getState();
  if (inShort) {
    const ids = alte.map((alter) => alter.id);
    const neue = shortsErsetzen(ids, (vorherige) => gruppeNeuLegen(vorherige, wunsch), anzahl);
    if (!neue) {
      // A locked track refuses it: the studio is set as the short is built.
      gruppeLesen(quelle);
      return;
    }
    setStatus(`Shorts: ${neue.length} Clip(s) – weiter wie immer: Musik, Texte, Untertitel, Effekte.`);
  } else {
    // What shows in zones already keeps its length.
    const begleitet = mitBegleitung(quelle);
    const gelegt = alte.length
      ? gruppeNeuLegen(alte, wunsch)
      : shortsClips(begleitet.quelle.ganze, { ...wunsch, maxDauer });
    if (!gelegt.length) {
      ablehnen('Die gefundenen Abschnitte liegen nicht in diesem Ausschnitt. Bitte neu suchen.');
      return;
    }
    const format = { width: rahmen.b, height: rahmen.h };
    const dauer = { start: Math.min(...gelegt.map(({ start }) => start)), ende: letztesEnde(gelegt) };
    const toene = toeneIn(begleitet.toene, dauer);
    if (!shortsInSequenz('Short', format, clipKopien(gelegt), anzahl, laufQuelle(quelle), [], toene)) return;
    setStatus('Short in eigener Zeitachse „Short" – dein langes Projekt ist unverändert. Oben umschalten.');
  }
  setShortsEntwurf({ ansicht: 'ergebnis' });
}

import { mitWort } from '../../lib/anzeige/zahlen.ts';
import type { Arbeit } from '../../lib/arbeit.ts';
import { aufkleberPruefen } from '../../lib/bild/deckel.ts';
import { textSicherheitPruefen, textWarnung } from '../../lib/bild/textlage.ts';
import type { Ergebnis } from '../../lib/ergebnis.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { bildclips } from '../../lib/formatwechsel/einfach.ts';
import { istGross } from '../../lib/formatwechsel/einpassen.ts';
import type { Formatwahl, Motivfund } from '../../lib/formatwechsel/typen.ts';
import { type Formatergebnis, formatWechseln } from '../../lib/formatwechsel/wechseln.ts';
import type { AUSGABEFORMATE } from '../../lib/projekt/ausgabeformate.ts';
import type { Clip, Medium, Projekt } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { quellZeitBei } from '../../lib/tempo/zeiten.ts';
import { ladeModell } from '../../modelle/hintergrund.ts';
import { bleibenText } from '../aktionen/freieauswahl.ts';
import { type Lauf, type Laufschritt, laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { motivBei } from '../medien/motiv.ts';
import { editorStore } from '../store/store.ts';

export interface Formatwunsch extends Pick<Formatwahl, 'fuellen' | 'folgen'> {
  format: (typeof AUSGABEFORMATE)[number];
  /** The crop is laid on the subject of each clip. */
  ausrichten: boolean;
  /** A timeline of its own in place of the open one. */
  variante: boolean;
}

interface Motivsuche {
  funde: Motivfund[];
  /** Why nobody could look for subjects; empty when somebody has. */
  hindernis: string;
}

export const formatlauf = laufplatz<Motivsuche>();

/** Where in a clip its subject is looked for, in shares of its length. */
const STELLEN = [0.15, 0.5, 0.85];

const stellenVon = (clip: Clip, { kind }: Medium): Sekunden<'datei'>[] =>
  kind === 'image' ? [0] : STELLEN.map((anteil) => quellZeitBei(clip, anteil * clipDauer(clip)));

/** Looks for the subjects of all clips that may fill the frame. Without a model there are none. */
async function motiveSuchen(projekt: Projekt, { signal, melden }: Arbeit<Laufschritt>): Promise<Motivsuche> {
  const clips = bildclips(projekt).filter(istGross);
  if (!clips.length) return { funde: [], hindernis: '' };
  try {
    await ladeModell({ signal, melden });
  } catch (grund) {
    signal.throwIfAborted();
    return { funde: [], hindernis: fehlerworte(grund) };
  }
  const funde = new Map<string, Motivfund>();
  // A drive that is gone lets each question wait.
  const unlesbar = new Set<string>();
  for (const [i, clip] of clips.entries()) {
    const medium = projekt.assets[clip.assetId!]!;
    melden({ text: `Motiv suchen: ${medium.name}`, prozent: (100 * i) / clips.length });
    for (const zeit of stellenVon(clip, medium)) {
      const schluessel = `${medium.id}|${zeit.toFixed(2)}`;
      if (funde.has(schluessel) || unlesbar.has(medium.id)) continue;
      const fund = await motivBei(medium, zeit, { signal });
      signal.throwIfAborted();
      if (fund) funde.set(schluessel, fund);
      else unlesbar.add(medium.id);
    }
  }
  return { funde: [...funde.values()], hindernis: '' };
}

/** What a change of format has done. */
export interface Formatbefund extends Pick<Formatergebnis, 'bearbeitet' | 'mitMotiv' | 'gesperrt'> {
  /** What the user has to look at now. */
  hinweise: string[];
}

/** Looks for the subjects, where the clips are to be laid by them. */
export const formatVorbereiten = async (
  { fuellen, ausrichten }: Formatwunsch,
  arbeit: Arbeit<Laufschritt>,
): Promise<Motivsuche> =>
  fuellen && ausrichten ? motiveSuchen(editorStore.getState().project, arbeit) : { funde: [], hindernis: '' };

/** Lays the clips of the timeline as they are by then. Null when the run refused it. */
export function formatAnwenden(
  lauf: Lauf,
  { format, variante, ausrichten, fuellen, folgen }: Formatwunsch,
  suche: Motivsuche,
): Ergebnis<Formatbefund> {
  const wahl = { breite: format.w, hoehe: format.h, fuellen, folgen: fuellen && ausrichten && folgen };
  const geschrieben = lauf.schreiben((): Formatergebnis => {
    const stand = editorStore.getState();
    const { tracks, transitions, name } = stand.project;
    // The copy of a locked track is as new as the timeline that it lies in.
    const offene = tracks.map((spur) => ({ ...spur, locked: variante ? false : spur.locked }));
    const ergebnis = formatWechseln({ ...stand.project, tracks: offene }, wahl, suche.funde);
    const groesse = { width: format.w, height: format.h };
    if (variante)
      stand.formatVariante(`${name} · ${format.name}`, groesse, tracks, ergebnis.clips, transitions);
    else stand.formatWechseln(wahl, suche.funde);
    return ergebnis;
  });
  if (!geschrieben.ok) return geschrieben;
  const { bearbeitet, mitMotiv, gesperrt } = geschrieben.wert;
  // Only a phone lays its buttons over the picture.
  const { project } = editorStore.getState();
  const warnung = format.h > format.w && textWarnung(textSicherheitPruefen(project));
  const hinweise = [
    warnung && `ACHTUNG: ${warnung}.`,
    aufkleberPruefen(project),
    suche.hindernis && `Ohne Freistellmodell bleibt der Ausschnitt mittig: ${suche.hindernis}`,
    gesperrt > 0 && `${bleibenText(gesperrt)} unverändert.`,
  ];
  return {
    ok: true,
    bearbeitet,
    mitMotiv,
    gesperrt,
    hinweise: hinweise.flatMap((text) => text || []),
  };
}

/** Changes the format as the dialog wants it. Tells whether it did; if not, `formatlauf` says why. */
export async function formatwechselStarten(wunsch: Formatwunsch): Promise<boolean> {
  const lauf = laufBeginnen({
    was: 'Der Formatwechsel',
    still: true,
    verworfen: (grund) => `Verworfen: ${grund} Es wurde nichts geändert. Bitte noch einmal starten.`,
    platz: formatlauf,
  });
  const suche = await lauf.tun((arbeit) => formatVorbereiten(wunsch, arbeit));
  const befund = suche && formatAnwenden(lauf, wunsch, suche);
  if (!befund?.ok) return false;
  const { format, fuellen, ausrichten, variante } = wunsch;
  const motive = fuellen && ausrichten ? `, Motiv in ${befund.mitMotiv} gefunden.` : '.';
  const { setStatus, setFehler } = editorStore.getState();
  // What has to be looked at comes first, and stands out: the line may be short.
  (befund.hinweise.length ? setFehler : setStatus)(
    [
      ...befund.hinweise,
      `Format ${format.name} · ${mitWort(befund.bearbeitet, 'Clip', 'Clips')} angepasst${motive}`,
      variante
        ? 'Als neue Zeitachse angelegt; die bisherige ist unverändert.'
        : 'Strg+Z macht es rückgängig.',
    ].join(' '),
  );
  return true;
}

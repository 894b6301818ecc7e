import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import type { Arbeit } from '../../lib/arbeit.ts';
import { sichtbareClips } from '../../lib/bild/filmclips.ts';
import { clipsMitIds } from '../../lib/clip/patchen.ts';
import { nurFilm } from '../../lib/clip/schnittziel.ts';
import { lookSetzen } from '../../lib/farbe/schritte.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { Befehlsschritt } from '../../lib/kibefehl/planen.ts';
import type { Clip, Medium } from '../../lib/projekt/typen.ts';
import { mitsprecherSuche } from '../../lib/zeitachse/gespraech.ts';
import { dauerSek } from '../../lib/zeitachse/zeittext.ts';
import { type Lauf, type Laufschritt, laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { beatsErkennen, taktworte } from '../medien/beats.ts';
import { editorStore } from '../store/store.ts';
import { formatAnwenden, formatVorbereiten } from './formatwechsel.ts';
import { behaltenesVon, clipsDurchsuchen, SCHNITTWAHL, type Schnittziel } from './schnittsuche.ts';

/** What a typed command has done so far. */
export interface Protokollzeile {
  name: string;
  gelungen: boolean;
  text: string;
  /** It only led to where the user goes on. */
  offen?: boolean;
}

export const befehlslauf = laufplatz();
export const befehlsprotokoll = createStore<readonly Protokollzeile[]>()(() => []);

/** Dialogs in which a command goes on. */
export type Befehlsdialog = 'untertitel' | 'export';

/** Steps that only lead to where the user goes on. */
const WEITER: readonly Befehlsschritt['art'][] = ['untertitel', 'export', 'regie', 'shorts'];

/** The work areas among them, and what comes first there. */
const STUDIOS = {
  regie: 'Hier entstehen Anzeigen: Leg deine Aufnahmen in die vier Rollen.',
  shorts: 'Hier entstehen Shorts: Stell rechts Länge und Anzahl ein und drück „Shorts erstellen".',
};

/** Seconds from the ends of a clip within which a change of scene doesn't count. */
const SZENENRAND = 0.2;

const projekt = () => editorStore.getState().project;

/** The clips that a command is about: the selected ones, else all that the film shows. */
function befehlZiele(): string[] {
  const { project, selectedClipIds } = editorStore.getState();
  const gewaehlte = clipsMitIds(project, selectedClipIds).filter(({ type }) => type === 'media');
  const ziele = gewaehlte.length ? gewaehlte : sichtbareClips(project).filter(({ type }) => type === 'media');
  return ziele.map(({ id }) => id);
}

/**
 * The clips of a command, through all its steps. They are chosen once: each cut changes the selection and puts new
 * pieces in a clip's place.
 */
class Ziele {
  private ids = befehlZiele();

  passend(gilt: (medium: Medium) => boolean): Schnittziel[] {
    const { assets } = projekt();
    return clipsMitIds(projekt(), this.ids).flatMap((clip) => {
      const medium = assets[clip.assetId ?? ''];
      return medium && gilt(medium) ? [{ clip, medium }] : [];
    });
  }

  /** Does one write for all of them, which is one undo step; fails with the reason why it doesn't fit any more. */
  schreiben(lauf: Lauf, tun: (clipIds: readonly string[]) => void): void {
    const vorher = new Set(projekt().clips.map(({ id }) => id));
    const ort = ({ trackId, assetId }: Clip) => `${trackId}|${assetId}`;
    const orte = new Set(clipsMitIds(projekt(), this.ids).map(ort));
    const geschrieben = lauf.schreiben(tun);
    if (!geschrieben.ok) throw new Error(geschrieben.fehler);
    // What was cut along on other tracks isn't meant.
    const neue = projekt().clips.filter((clip) => !vorher.has(clip.id) && orte.has(ort(clip)));
    if (neue.length) {
      this.ids = [...this.ids, ...neue.map(({ id }) => id)];
      editorStore.getState().select(clipsMitIds(projekt(), this.ids).map(({ id }) => id));
    }
  }
}

const lauf = (was: string, ziele: readonly Schnittziel[] = []): Lauf =>
  laufBeginnen({ was, clipIds: ziele.map(({ clip }) => clip.id), still: true, verworfen: (grund) => grund });

const sucheIn = (was: string, anzahl: number) => (name: string, nummer: number) =>
  `${was} suchen in ${name} (${nummer}/${anzahl})…`;

async function pausenEntfernen(alle: Ziele, arbeit: Arbeit<Laufschritt>): Promise<string> {
  const laufende = alle.passend(({ kind }) => kind !== 'image');
  const film = nurFilm(
    projekt(),
    laufende.map(({ clip }) => clip),
  );
  // A camera without sound has that of the recorder beside it.
  const mitsprecher = mitsprecherSuche(projekt(), film);
  const ziele = laufende.filter(
    ({ clip, medium }) => film.includes(clip) && (medium.hasAudio || mitsprecher(clip).length > 0),
  );
  if (!ziele.length) throw new Error('Kein Clip mit Ton gefunden.');
  const schritt = lauf('Das Entfernen der Pausen', ziele);
  const { funde, ungelesen } = await clipsDurchsuchen(
    ziele,
    SCHNITTWAHL,
    arbeit,
    sucheIn('Pausen', ziele.length),
  );
  if (!behaltenesVon(funde).size) return ['Keine Pausen gefunden.', ...ungelesen].join(' ');
  let entfernt = 0;
  alle.schreiben(schritt, (clipIds) => {
    const behaltenes = behaltenesVon([...funde].filter(([id]) => clipIds.includes(id)));
    for (const id of behaltenes.keys()) entfernt += funde.get(id)!.alt - funde.get(id)!.neu;
    editorStore.getState().autoStueckeFuerAlle(behaltenes);
  });
  return [`${dauerSek(entfernt)} Pausen entfernt.`, ...ungelesen].join(' ');
}

async function szenenTrennen(alle: Ziele, arbeit: Arbeit<Laufschritt>): Promise<string> {
  const ziele = alle.passend(({ kind }) => kind === 'video');
  const schritt = lauf('Das Trennen der Szenen', ziele);
  const wahl = { ...SCHNITTWAHL, pausen: false, szenen: true };
  const { funde, ungelesen } = await clipsDurchsuchen(ziele, wahl, arbeit, sucheIn('Szenen', ziele.length));
  const szenen = new Map(
    ziele.map(({ clip }) => [
      clip.id,
      (funde.get(clip.id)?.szenen ?? []).filter(
        (zeit) => zeit > clip.in + SZENENRAND && zeit < clip.out - SZENENRAND,
      ),
    ]),
  );
  if (![...szenen.values()].some(({ length }) => length))
    return ['Keine Szenenwechsel gefunden.', ...ungelesen].join(' ');
  let schnitte = 0;
  alle.schreiben(schritt, (clipIds) => {
    for (const id of clipIds) {
      const zeiten = szenen.get(id)!;
      if (zeiten.length) schnitte += editorStore.getState().autoSzenenTrennen(id, zeiten) ?? 0;
    }
  });
  return [`${schnitte} Szenenwechsel geschnitten.`, ...ungelesen].join(' ');
}

async function formatUmstellen(
  { format }: Extract<Befehlsschritt, { art: 'format' }>,
  arbeit: Arbeit<Laufschritt>,
): Promise<string> {
  const wunsch = { format, variante: false, fuellen: true, ausrichten: true, folgen: true };
  const schritt = lauf('Der Formatwechsel');
  const suche = await formatVorbereiten(wunsch, arbeit);
  arbeit.signal.throwIfAborted();
  const befund = formatAnwenden(schritt, wunsch, suche);
  if (!befund.ok) throw new Error(befund.fehler);
  const { bearbeitet, mitMotiv, hinweise } = befund;
  return [
    `Auf ${format.name} umgestellt, Motiv in ${mitMotiv} von ${mitWort(bearbeitet, 'Clip', 'Clips')} gefunden.`,
    ...hinweise,
  ].join(' ');
}

function lookLegen(alle: Ziele, { look }: Extract<Befehlsschritt, { art: 'look' }>): string {
  const ziele = alle.passend(({ kind }) => kind !== 'audio');
  if (!ziele.length) throw new Error('Kein Clip mit Bild gefunden.');
  let anzahl = 0;
  alle.schreiben(lauf('Der Look', ziele), (clipIds) => {
    anzahl = clipIds.length;
    editorStore.getState().clipsAendern(clipIds, (clip) => lookSetzen(clip, look.id));
  });
  return `Look „${look.name}" auf ${mitWort(anzahl, 'Clip', 'Clips')} gelegt.`;
}

async function beatsSuchen({ signal, melden }: Arbeit<Laufschritt>): Promise<string> {
  const { clips, tracks, assets } = projekt();
  const spuren = new Set(tracks.filter(({ kind }) => kind === 'audio').map(({ id }) => id));
  const clip = clips.find(({ trackId, assetId }) => spuren.has(trackId) && assets[assetId ?? '']);
  const medium = assets[clip?.assetId ?? ''];
  if (!medium) throw new Error('Keine Musik auf einer Tonspur gefunden.');
  melden({ text: `Beats in ${medium.name}…`, prozent: null });
  const schritt = lauf('Die Beat-Erkennung');
  const takt = await beatsErkennen(medium.path, medium.duration);
  signal.throwIfAborted();
  if (!takt.beats.length) return taktworte(takt);
  const { id, path } = medium;
  const geschrieben = schritt.schreiben(() => editorStore.getState().updateAsset(id, takt, path));
  if (!geschrieben.ok) throw new Error(geschrieben.fehler);
  return taktworte(takt);
}

/**
 * Does the steps of a command one after another. One that fails doesn't keep the later ones from theirs. `zeigen` puts
 * a dialog in the place of its own, or nothing where a work area goes on.
 */
export async function befehlAusfuehren(
  schritte: readonly Befehlsschritt[],
  zeigen: (dialog: Befehlsdialog | null) => void,
): Promise<void> {
  const ziele = new Ziele();
  const tun = (schritt: Befehlsschritt, arbeit: Arbeit<Laufschritt>): string | Promise<string> => {
    if (schritt.art === 'untertitel' || schritt.art === 'export') {
      zeigen(schritt.art);
      return `${schritt.name}-Fenster geöffnet.`;
    }
    if (schritt.art === 'regie' || schritt.art === 'shorts') {
      zeigen(null);
      editorStore.getState().setBereich(schritt.art);
      return STUDIOS[schritt.art];
    }
    if (schritt.art === 'format') return formatUmstellen(schritt, arbeit);
    if (schritt.art === 'look') return lookLegen(ziele, schritt);
    if (!velmo) throw new Error('Keine Verbindung zu FFmpeg.');
    if (schritt.art === 'pausen') return pausenEntfernen(ziele, arbeit);
    return schritt.art === 'szenen' ? szenenTrennen(ziele, arbeit) : beatsSuchen(arbeit);
  };

  befehlsprotokoll.setState([], true);
  const protokoll = (zeile: Protokollzeile) => befehlsprotokoll.setState((alle) => [...alle, zeile], true);
  const gesamt = laufBeginnen({ was: 'Der KI-Befehl', still: true, platz: befehlslauf });
  await gesamt.tun(async (arbeit) => {
    for (const schritt of schritte) {
      const { name } = schritt;
      // An older copy of the film has the same clips: the next step would take them for its own.
      if (!gesamt.gilt()) return gesamt.verwerfen('Es ist eine andere Zeitachse offen.');
      arbeit.melden({ text: `${name}…`, prozent: null });
      try {
        const text = await tun(schritt, arbeit);
        protokoll({ name, gelungen: true, offen: WEITER.includes(schritt.art), text });
      } catch (grund) {
        arbeit.signal.throwIfAborted();
        protokoll({ name, gelungen: false, text: fehlerworte(grund) });
      }
    }
  });
  if (befehlslauf.getState().phase !== 'fehler') ergebnisMelden(befehlsprotokoll.getState());
}

function ergebnisMelden(zeilen: readonly Protokollzeile[]): void {
  const namen = (welche: (zeile: Protokollzeile) => boolean | undefined) =>
    zeilen
      .filter(welche)
      .map(({ name }) => name)
      .join(', ');
  const getan = namen(({ gelungen, offen }) => gelungen && !offen);
  const gescheitert = namen(({ gelungen }) => !gelungen);
  // Where the user goes on, nothing is done yet.
  const weiter = zeilen.findLast(({ gelungen, offen }) => gelungen && offen);
  const teile = [
    getan && `KI-Befehl erledigt: ${getan}`,
    gescheitert && `Nicht gelungen: ${gescheitert}`,
    weiter?.text,
  ];
  editorStore.getState().setStatus(teile.filter(Boolean).join(' · ') || 'KI-Befehl abgebrochen.');
}

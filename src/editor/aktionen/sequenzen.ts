import { kopfAuf } from '../../lib/bild/unterkopf.ts';
import { zeigtDatei } from '../../lib/clip/finden.ts';
import { clipsMitIds } from '../../lib/clip/patchen.ts';
import { farbziel } from '../../lib/farbe/farbziel.ts';
import type {
  Ansicht,
  Arbeitsbereich,
  Bereichsansicht,
  Clip,
  Projekteinstellungen,
  Spur,
  Uebergang,
} from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import {
  hauptSequenzSichern,
  istHauptzeitachse,
  neueSequenzAnlegen,
  offenerEintrag,
  sequenzEntfernen,
  sequenzSichern,
  sequenzUmbenannt,
  sequenzWechseln,
} from '../../lib/zeitachse/sequenzen.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** The left tab that a work area opens with on its first visit. */
export function ersterReiter(bereich: Arbeitsbereich, bisher: string): string {
  if (bereich === 'audio') return 'audio';
  if (bereich === 'titel') return 'text';
  return bereich === 'schnitt' && (bisher === 'audio' || bisher === 'text') ? 'medien' : bisher;
}

/** Pixels of its length that every window shows of a timeline. */
const IMMER_SICHTBAR = 600;

/** Where a timeline is scrolled to so that the playhead is in view: where it was, if that will do. */
function scrollZu(
  playhead: Sekunden<'film'>,
  { zoom, scrollX }: Pick<Bereichsansicht, 'zoom' | 'scrollX'>,
): number {
  const x = playhead * zoom;
  return scrollX <= x && x < scrollX + IMMER_SICHTBAR ? scrollX : Math.max(0, x - IMMER_SICHTBAR / 2);
}

/** The timelines of the project, and the work areas with the view that each had when it was left. */
export function sequenzAktionen({ lesen, setzen, melden, commitRegel, zeitachseZeigen }: Schreibweg) {
  function jetzigeAnsicht(): Ansicht {
    const { playhead, selectedClipIds, zoom, scrollX } = lesen();
    return { playhead, auswahl: selectedClipIds, zoom, scrollX };
  }

  /** Opens a timeline where it was left; the one that is open stays as it is. */
  function sequenzOeffnen(id: string) {
    zeitachseZeigen(id);
    const offene = offenerEintrag(lesen().project);
    if (offene?.id === id) melden(`Zeitachse „${offene.name}" ist offen.`);
  }

  /** Shows a work area as it was left, with the timeline that was open there. */
  function setBereich(bereich: Arbeitsbereich) {
    const vorher = lesen();
    if (bereich === vorher.bereich) return;
    const ziel = vorher.bereichStand[bereich];
    const verlassen = {
      zoom: vorher.zoom,
      scrollX: vorher.scrollX,
      playhead: vorher.playhead,
      auswahl: vorher.selectedClipIds,
      seqId: vorher.project.aktiveSequenz ?? null,
      leftTab: vorher.leftTab,
    };
    setzen({
      bereich,
      uebernahme: null,
      bereichStand: { ...vorher.bereichStand, [vorher.bereich]: verlassen },
      leftTab: ersterReiter(bereich, vorher.leftTab),
    });
    if (bereich === 'farbe') {
      // It shows what the user comes from, not what it had when it was left.
      const { project, playhead, selectedClipIds } = vorher;
      const gezeigter = farbziel(vorher);
      const gewaehlte = clipsMitIds(project, selectedClipIds).filter((clip) => zeigtDatei(project, clip));
      const clip = gewaehlte.find((einer) => einer === gezeigter) ?? gewaehlte[0];
      if (clip) setzen({ playhead: kopfAuf(clip, playhead) });
      return;
    }
    if (vorher.bereich === 'farbe' && bereich !== 'shorts' && bereich !== 'regie') {
      // Who comes back from grading stands where he worked, with the clip that he worked on.
      const clip = farbziel(vorher);
      if (clip) setzen({ selectedClipIds: [clip.id], selectedTransitionId: null });
      if (ziel) setzen({ zoom: ziel.zoom, scrollX: scrollZu(vorher.playhead, ziel), leftTab: ziel.leftTab });
      return;
    }
    if (!ziel) return;

    const { sequenzen = [], aktiveSequenz } = vorher.project;
    const sequenz = sequenzen.find((eine) => (ziel.seqId ? eine.id === ziel.seqId : eine.art !== 'short'));
    if (sequenz && sequenz.id !== aktiveSequenz) sequenzOeffnen(sequenz.id);
    const vorhandene = new Set(lesen().project.clips.map((clip) => clip.id));
    setzen({
      playhead: ziel.playhead,
      selectedClipIds: ziel.auswahl.filter((id) => vorhandene.has(id)),
      selectedTransitionId: null,
      zoom: ziel.zoom,
      scrollX: ziel.scrollX,
      leftTab: ziel.leftTab,
    });
  }

  return {
    sequenzOeffnen,
    setBereich,

    /** Shows the editing area, with a timeline and a time of it if they are given. */
    inSchnittZeigen(seqId?: string, playhead?: Sekunden<'film'>) {
      setBereich('schnitt');
      if (seqId && seqId !== lesen().project.aktiveSequenz) sequenzOeffnen(seqId);
      if (playhead !== undefined) setzen({ playhead, scrollX: scrollZu(playhead, lesen()) });
    },

    /** Renames a timeline; a taken name gets a number, an empty one changes nothing. */
    sequenzUmbenennen(id: string, name: string) {
      commitRegel((projekt) => ({ projekt: sequenzUmbenannt(projekt, id, name) ?? projekt }));
    },

    /** Deletes a timeline; the open one gives way to another. Only the main timeline stays. */
    sequenzLoeschen(id: string) {
      const { sequenzen = [], aktiveSequenz } = lesen().project;
      const sequenz = sequenzen.find((eine) => eine.id === id);
      const andere = sequenzen.filter((eine) => eine !== sequenz);
      const ziel = andere.find(istHauptzeitachse) ?? andere[0];
      if (!ziel || !sequenz || istHauptzeitachse(sequenz)) {
        const was = ziel ? 'Diese Zeitachse' : 'Die letzte Zeitachse';
        melden(`${was} lässt sich nicht löschen.`);
        return;
      }
      const warOffen = aktiveSequenz === id;
      commitRegel((projekt) => {
        const offen = projekt.aktiveSequenz === id ? sequenzWechseln(projekt, ziel.id) : projekt;
        return { projekt: (offen && sequenzEntfernen(offen, id)) ?? projekt };
      });
      const was = sequenz.art === 'short' && warOffen ? 'Short' : 'Zeitachse';
      melden(warOffen ? `${was} gelöscht – zurück auf der Hauptzeitachse.` : `${was} gelöscht.`);
    },

    /** Adds a variant of the open timeline in another format and opens it; gives its id. */
    formatVariante(
      name: string,
      settings: Partial<Projekteinstellungen>,
      tracks: readonly Spur[],
      clips: readonly Clip[],
      transitions: readonly Uebergang[],
    ): string {
      const { scrollX: _, ...ansicht } = jetzigeAnsicht();
      const kopien = <T extends object>(liste: readonly T[]): T[] => liste.map((eintrag) => ({ ...eintrag }));
      const { id } = commitRegel((vorher) => {
        const projekt = hauptSequenzSichern(vorher);
        const { aktiveSequenz: quelleSeqId } = projekt;
        const angelegt = neueSequenzAnlegen(
          projekt,
          {
            name,
            settings: { ...projekt.settings, ...settings },
            art: 'haupt',
            quelleSeqId,
            quelleName: projekt.sequenzen.find((sequenz) => sequenz.id === quelleSeqId)?.name,
          },
          ansicht,
        );
        const inhalt = { tracks: kopien(tracks), clips: kopien(clips), transitions: kopien(transitions) };
        return { projekt: sequenzSichern({ ...angelegt, ...inhalt }), id: angelegt.aktiveSequenz };
      });
      setzen({ selectedClipIds: [], selectedTransitionId: null, playhead: 0 });
      return id;
    },
  };
}

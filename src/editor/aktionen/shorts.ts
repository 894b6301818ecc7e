import { clipMitId } from '../../lib/clip/finden.ts';
import { clipsHinzufuegen } from '../../lib/clip/patchen.ts';
import type { TextStil } from '../../lib/projekt/stile.ts';
import type { Clip, Untertitelzeile } from '../../lib/projekt/typen.ts';
import { gruppeAufloesen, gruppeVon } from '../../lib/shorts/gruppe.ts';
import { shortUebernommen, type Uebernahmeart } from '../../lib/shorts/uebernahme.ts';
import { type Shortwunsch, shortSequenz, zonenErsetzt } from '../../lib/shorts/zeitachse.ts';
import { untertitelLegen } from '../../lib/untertitel/einsetzen.ts';
import {
  alleSequenzen,
  hauptSequenzSichern,
  inSequenz,
  zeitachseMit,
} from '../../lib/zeitachse/sequenzen.ts';
import type { Schreibweg } from '../store/schreibweg.ts';
import { mitNeuerOeffnen } from './neuezeitachsen.ts';

/** Recordings that are laid out in zones, and timelines made of them. */
export function shortsAktionen(weg: Schreibweg) {
  const { lesen, waehlen, commit, commitRegel } = weg;

  return {
    /** Makes a timeline of clips and leaves the open one open. Gives its id. */
    shortAnlegen(wunsch: Shortwunsch): string {
      const mitListe = hauptSequenzSichern(lesen().project);
      const neue = shortSequenz(mitListe, wunsch);
      commit((projekt) => {
        projekt.aktiveSequenz ??= mitListe.aktiveSequenz;
        projekt.sequenzen = [...(projekt.sequenzen ?? mitListe.sequenzen), neue];
      });
      return neue.id;
    },

    /** Gives a short its subtitles, without opening it; gives their number. */
    shortUntertiteln(id: string, zeilen: readonly Untertitelzeile[], stil: Partial<TextStil>): number {
      const { project } = lesen();
      const short = zeitachseMit(project, id);
      if (!short || !zeilen.length) return 0;
      const { tracks, neue } = untertitelLegen(short, zeilen, stil);
      commit((projekt) => clipsHinzufuegen(projekt, neue, { tracks, aktiveSequenz: id }));
      return neue.length;
    },

    /** Moves texts of a short, without opening it. */
    shortTexteSetzen(id: string, orte: readonly { clipId: string; x: number; y: number }[]) {
      commit((projekt) => {
        inSequenz(projekt, id, ({ clips }) => {
          for (const { clipId, x, y } of orte) {
            const text = clipMitId(clips, clipId)?.text;
            if (text) Object.assign(text, { x, y });
          }
        });
      });
    },

    /** Makes a timeline of clips and opens it, in one step. Gives its id. */
    shortsInSequenz(
      name: string,
      rahmen: Shortwunsch['rahmen'],
      clips: readonly Clip[],
      zonen = 1,
      quelle?: Shortwunsch['quelle'],
      uebergaenge?: Shortwunsch['uebergaenge'],
    ): string {
      const wunsch = { name, rahmen, clips, zonen, quelle, uebergaenge };
      return mitNeuerOeffnen(weg, (projekt) => {
        const neue = shortSequenz(projekt, wunsch);
        return { projekt: { ...projekt, sequenzen: [...projekt.sequenzen, neue] }, id: neue.id };
      });
    },

    /** Lays a recording out anew: the clips of other zones come in the place of those with these ids. */
    shortsErsetzen(clipIds: readonly string[], clips: readonly Clip[], zonen = 1): string[] {
      commitRegel(
        (projekt) => ({ projekt: { ...projekt, ...zonenErsetzt(projekt, clipIds, clips, zonen) } }),
        `shorts:${clipIds.join(',')}`,
      );
      const ids = clips.map(({ id }) => id);
      waehlen(ids.slice(0, 1));
      return ids;
    },

    /** Copies a short into the open timeline. Whatever lies there stays as it is. */
    shortUebernehmen(id: string, art: Uebernahmeart): { ok: boolean; text: string; warnungen: string[] } {
      const { project, playhead } = lesen();
      const short = alleSequenzen(project).find((sequenz) => sequenz.id === id);
      if (!short) return { ok: false, text: 'Diesen Short gibt es nicht mehr.', warnungen: [] };
      const uebernommen = shortUebernommen(project, short, art, playhead);
      if (!uebernommen)
        return { ok: false, text: 'Nichts zu übernehmen.', warnungen: ['Dieser Short ist leer.'] };
      commitRegel(() => uebernommen);
      return { ok: true, text: uebernommen.text, warnungen: [] };
    },

    /** Puts the whole picture back in the place of all clips that show zones of it together with this one. */
    shortsAufloesen(clipId: string) {
      const { project } = lesen();
      const gruppe = gruppeVon(project.clips, clipId);
      if (!gruppe.length) return;
      const ganze = gruppeAufloesen(gruppe);
      const ids = new Set(gruppe.map(({ id }) => id));
      commitRegel((projekt) => ({
        projekt: { ...projekt, clips: [...projekt.clips.filter(({ id }) => !ids.has(id)), ...ganze] },
      }));
      waehlen(ganze.map(({ id }) => id));
    },
  };
}

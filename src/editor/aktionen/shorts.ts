import type { TextStil } from '../../lib/projekt/stile.ts';
import type { Clip, Untertitelzeile } from '../../lib/projekt/typen.ts';
import { gruppeAufloesen, gruppeVon, mitGruppen } from '../../lib/shorts/gruppe.ts';
import { shortUebernommen, type Uebernahmeart } from '../../lib/shorts/uebernahme.ts';
import { mitShort, type Shortwunsch, zonenErsetzt } from '../../lib/shorts/zeitachse.ts';
import { untertitelLegen } from '../../lib/untertitel/einsetzen.ts';
import { alleSequenzen, beiOffener } from '../../lib/zeitachse/sequenzen.ts';
import type { Schreibweg } from '../store/schreibweg.ts';
import { mitNeuerOeffnen } from './neuezeitachsen.ts';

/** Recordings that are laid out in zones, and timelines made of them. */
export function shortsAktionen(weg: Schreibweg) {
  const { lesen, waehlen, commitRegel } = weg;

  return {
    /** Makes a timeline of clips and leaves the open one open. Gives its id. */
    shortAnlegen(wunsch: Shortwunsch): string {
      return commitRegel((projekt) => mitShort(projekt, wunsch)).id;
    },

    /** Gives a short its subtitles, which a rule reads from its clips, without opening it; gives their number. */
    shortUntertiteln(
      id: string,
      gesagt: (clips: readonly Clip[]) => readonly Untertitelzeile[],
      stil: Partial<TextStil>,
    ): number {
      return commitRegel((vorher) => {
        let anzahl = 0;
        const danach = beiOffener(vorher, id, (short) => {
          const zeilen = gesagt(short.clips);
          anzahl = zeilen.length;
          return anzahl ? untertitelLegen(short, zeilen, stil).projekt : short;
        });
        return { projekt: danach ?? vorher, anzahl };
      }).anzahl;
    },

    /** Moves texts of a short, without opening it. */
    shortTexteSetzen(id: string, orte: readonly { clipId: string; x: number; y: number }[]) {
      const neue = new Map(orte.map(({ clipId, ...ort }) => [clipId, ort]));
      const gesetzt = (clip: Clip): Clip => {
        const ort = neue.get(clip.id);
        return ort && clip.text ? { ...clip, text: { ...clip.text, ...ort } } : clip;
      };
      commitRegel((vorher) => {
        const danach = beiOffener(vorher, id, (short) => ({ ...short, clips: short.clips.map(gesetzt) }));
        return { projekt: danach ?? vorher };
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
      toene?: Shortwunsch['toene'],
    ): string {
      const wunsch = { name, rahmen, clips, zonen, quelle, uebergaenge, toene };
      return mitNeuerOeffnen(weg, (projekt) => mitShort(projekt, wunsch)).id;
    },

    /**
     * Lays a recording out anew: the clips of other zones come in the place of those with these ids. A rule makes them of
     * what shows the recording, and gives their ids.
     */
    shortsErsetzen(
      clipIds: readonly string[],
      clips: readonly Clip[] | ((alte: readonly Clip[]) => readonly Clip[]),
      zonen = 1,
    ): string[] {
      const { ids } = commitRegel(
        (projekt) => {
          const alte = mitGruppen(projekt.clips, clipIds);
          const neue = typeof clips === 'function' ? clips(alte) : clips;
          const alteIds = alte.map(({ id }) => id);
          return {
            projekt: alte.length ? { ...projekt, ...zonenErsetzt(projekt, alteIds, neue, zonen) } : projekt,
            ids: neue.map(({ id }) => id),
          };
        },
        `shorts:${clipIds.join(',')}`,
      );
      waehlen(ids.slice(0, 1));
      return ids;
    },

    /** Copies a short into the open timeline. Whatever lies there stays as it is. */
    shortUebernehmen(id: string, art: Uebernahmeart): { ok: boolean; text: string; warnungen: string[] } {
      const { playhead } = lesen();
      const uebernommen = commitRegel((projekt) => {
        const short = alleSequenzen(projekt).find((sequenz) => sequenz.id === id);
        if (!short) return { projekt, ok: false, text: 'Diesen Short gibt es nicht mehr.', warnungen: [] };
        const danach = shortUebernommen(projekt, short, art, playhead);
        return danach
          ? { ...danach, ok: true, warnungen: [] }
          : { projekt, ok: false, text: 'Nichts zu übernehmen.', warnungen: ['Dieser Short ist leer.'] };
      });
      const { ok, text, warnungen } = uebernommen;
      return { ok, text, warnungen };
    },

    /** Puts the whole picture back in the place of all clips that show zones of it together with this one. */
    shortsAufloesen(clipId: string) {
      const { ganze } = commitRegel((projekt) => {
        const gruppe = new Set(gruppeVon(projekt.clips, clipId));
        const ganze = gruppeAufloesen([...gruppe]);
        const andere = projekt.clips.filter((clip) => !gruppe.has(clip));
        return { projekt: { ...projekt, clips: [...andere, ...ganze] }, ganze };
      });
      if (ganze.length) waehlen(ganze.map(({ id }) => id));
    },
  };
}

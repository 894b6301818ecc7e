import { inSichererFlaeche } from '../../lib/bild/sichereflaeche.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { clipsErsetzen } from '../../lib/clip/patchen.ts';
import { STANDARD_UNTERTITELSTIL } from '../../lib/projekt/standard.ts';
import type { ClipAnimation, TextStil } from '../../lib/projekt/stile.ts';
import type { Projekt, Untertitelzeile } from '../../lib/projekt/typen.ts';
import { neuerTitelstil } from '../../lib/text/rahmen.ts';
import { untertitelLegen } from '../../lib/untertitel/einsetzen.ts';
import { untertitelLesen } from '../../lib/untertitel/lesen.ts';
import { textZuZeilen } from '../../lib/untertitel/zeilen.ts';
import { istGesperrt } from '../../lib/zeitachse/sperre.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Subtitles: text clips that know what they are, all on one track. */
export function untertitelAktionen({ lesen, setzen, melden, commit, commitRegel }: Schreibweg) {
  /**
   * Inserts cues, with `ersetzen` in the place of all subtitles there are; gives their number. Cues that follow their
   * clips are told by a rule.
   */
  function untertitelEinsetzen(
    zeilen: readonly Untertitelzeile[] | ((projekt: Projekt) => readonly Untertitelzeile[]),
    stil: Partial<TextStil> = {},
    ersetzen = false,
    animation?: Partial<ClipAnimation>,
  ): number {
    const { anzahl } = commitRegel((projekt) => {
      const gesagt = typeof zeilen === 'function' ? zeilen(projekt) : zeilen;
      if (!gesagt.length) return { projekt, anzahl: 0 };
      const { settings } = projekt;
      const clips = ersetzen ? projekt.clips.filter((clip) => !clip.istUntertitel) : projekt.clips;
      const aussehen = { ...neuerTitelstil(STANDARD_UNTERTITELSTIL, settings), ...stil };
      const gelegt = untertitelLegen({ ...projekt, clips }, gesagt, aussehen, animation);
      const sichere = gelegt.neue.map((clip) => ({ ...clip, text: inSichererFlaeche(clip.text!, settings) }));
      return { projekt: clipsErsetzen(gelegt.projekt, sichere), anzahl: sichere.length };
    });
    melden(anzahl ? `${anzahl} Untertitel eingesetzt.` : 'Keine Untertitel gefunden.');
    return anzahl;
  }

  return {
    untertitelEinsetzen,

    /** Inserts the cues of an SRT or WebVTT file. */
    untertitelAusSrt: (text: string): number => untertitelEinsetzen(untertitelLesen(text)),

    /** Inserts one subtitle a line, from the playhead on. */
    untertitelAusText: (text: string): number => untertitelEinsetzen(textZuZeilen(text, lesen().playhead)),

    /** Gives all subtitles the look and the place of one of them; their words stay. */
    untertitelAngleichen(clipId: string) {
      const { clips, tracks } = lesen().project;
      const vorbild = clipMitId(clips, clipId);
      if (!vorbild?.text) return;
      const gesperrt = istGesperrt(tracks);
      const andere = clips.filter((clip) => clip.istUntertitel && clip !== vorbild && !gesperrt(clip));
      if (!andere.length) {
        melden('Es gibt keine anderen Untertitel, die sich ändern lassen.');
        return;
      }
      const { content: _, worte: __, ...stil } = vorbild.text;
      const { scale, posX, posY, rotation, opacity } = vorbild;
      const ids = new Set(andere.map(({ id }) => id));
      commit((projekt) => {
        for (const clip of projekt.clips) {
          if (!ids.has(clip.id)) continue;
          const { content = '', worte } = clip.text ?? {};
          clip.text = { ...stil, content, ...(worte && { worte }) };
          Object.assign(clip, { scale, posX, posY, rotation, opacity });
        }
      });
      melden(`${andere.length + 1} Untertitel sehen jetzt gleich aus.`);
    },

    /** Deletes all subtitles of the open timeline; gives their number. */
    untertitelLoeschen(): number {
      const { clips, tracks } = lesen().project;
      const gesperrt = istGesperrt(tracks);
      const geloeschte = clips.filter((clip) => clip.istUntertitel && !gesperrt(clip));
      const anzahl = geloeschte.length;
      if (!anzahl) {
        const gibtEs = clips.some(({ istUntertitel }) => istUntertitel);
        melden(gibtEs ? 'Alle Untertitel liegen auf gesperrten Spuren.' : 'Es gibt keine Untertitel.');
        return 0;
      }
      const weg = new Set(geloeschte.map(({ id }) => id));
      commit((projekt) => {
        projekt.clips = projekt.clips.filter((clip) => !weg.has(clip.id));
      });
      setzen({ selectedClipIds: [], statusMessage: `${anzahl} Untertitel gelöscht.` });
      return anzahl;
    },
  };
}

import { clipMitId } from '../../lib/clip/finden.ts';
import type { Zeitraum } from '../../lib/projekt/plantypen.ts';
import { STANDARD_UNTERTITELSTIL } from '../../lib/projekt/standard.ts';
import type { ClipAnimation, TextStil } from '../../lib/projekt/stile.ts';
import type { Projekt, Untertitelzeile } from '../../lib/projekt/typen.ts';
import { neuerTitelstil } from '../../lib/text/rahmen.ts';
import { untertitelLegen } from '../../lib/untertitel/einsetzen.ts';
import { untertitelLesen } from '../../lib/untertitel/lesen.ts';
import {
  inZeiten,
  sichtbareUntertitel,
  untertitelInSprache,
  untertiteltexte,
} from '../../lib/untertitel/sprachen.ts';
import { textZuZeilen } from '../../lib/untertitel/zeilen.ts';
import { istGesperrt } from '../../lib/zeitachse/sperre.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Subtitles: text clips that know what they are, all on one track. */
export function untertitelAktionen({ lesen, setzen, melden, commit, commitRegel }: Schreibweg) {
  /**
   * Inserts cues, with `ersetzen` in the place of those in their language, of all or of those in some stretches of the
   * film; gives their number. What follows its clips is told by a rule.
   */
  function untertitelEinsetzen(
    zeilen: readonly Untertitelzeile[] | ((projekt: Projekt) => readonly Untertitelzeile[]),
    stil: Partial<TextStil> = {},
    ersetzen: boolean | ((projekt: Projekt) => readonly Zeitraum<'film'>[]) = false,
    animation?: Partial<ClipAnimation>,
  ): number {
    const { anzahl } = commitRegel((projekt) => {
      const gesagt = typeof zeilen === 'function' ? zeilen(projekt) : zeilen;
      if (!gesagt.length) return { projekt, anzahl: 0 };
      const texte = gesagt.map(({ text }) => text);
      const gleiche = ersetzen ? untertitelInSprache(projekt, texte, gesagt[0]!.sprache) : [];
      const alte = new Set(typeof ersetzen === 'function' ? inZeiten(gleiche, ersetzen(projekt)) : gleiche);
      const clips = projekt.clips.filter((clip) => !alte.has(clip));
      const aussehen = { ...neuerTitelstil(STANDARD_UNTERTITELSTIL, projekt.settings), ...stil };
      const spur = gleiche.find((clip) => !alte.has(clip))?.trackId;
      const gelegt = untertitelLegen({ ...projekt, clips }, gesagt, aussehen, animation, spur);
      return { projekt: gelegt.projekt, anzahl: gelegt.neue.length };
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

    /** Gives all subtitles of a track the look and the place of one of them; their words stay. */
    untertitelAngleichen(clipId: string) {
      const { clips, tracks } = lesen().project;
      const vorbild = clipMitId(clips, clipId);
      if (!vorbild?.text) return;
      const gesperrt = istGesperrt(tracks);
      const andere = clips.filter(
        (clip) =>
          clip.istUntertitel && clip !== vorbild && clip.trackId === vorbild.trackId && !gesperrt(clip),
      );
      if (!andere.length) {
        melden('Auf dieser Spur gibt es keine anderen Untertitel, die sich ändern lassen.');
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

    /**
     * Deletes the subtitles in sight; gives their number. Of several languages only that of the selected line goes, which
     * somebody has to choose.
     */
    untertitelLoeschen(): number {
      const { project, selectedClipIds } = lesen();
      const { clips, tracks } = project;
      const gesperrt = istGesperrt(tracks);
      const sichtbare = sichtbareUntertitel(project);
      const freie = sichtbare.filter((clip) => !gesperrt(clip));
      const gewaehlter = freie.find(({ id }) => selectedClipIds.includes(id));
      const { trackId } = gewaehlter ?? freie[0] ?? {};
      if (!trackId) {
        const wo = sichtbare.length ? 'gesperrten' : 'ausgeblendeten';
        const gibtEs = clips.some(({ istUntertitel }) => istUntertitel);
        melden(gibtEs ? `Alle Untertitel liegen auf ${wo} Spuren.` : 'Es gibt keine Untertitel.');
        return 0;
      }
      const dort = freie.filter((clip) => clip.trackId === trackId);
      const sprache = dort.find((clip) => clip.sprache)?.sprache;
      const gleiche = untertitelInSprache({ tracks, clips: freie }, untertiteltexte(dort), sprache);
      const weg = new Set(gleiche.map(({ id }) => id));
      const anzahl = weg.size;
      if (!gewaehlter && anzahl < freie.length) {
        melden('Es gibt Untertitel in mehreren Sprachen. Wähle erst eine Zeile der Sprache, die weg soll.');
        return 0;
      }
      commit((projekt) => {
        projekt.clips = projekt.clips.filter((clip) => !weg.has(clip.id));
      });
      setzen({ selectedClipIds: [], statusMessage: `${anzahl} Untertitel gelöscht.` });
      return anzahl;
    },
  };
}

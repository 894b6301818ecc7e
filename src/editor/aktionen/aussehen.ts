import { animationMit } from '../../lib/animation/ausschnitt.ts';
import { umgeschaltet } from '../../lib/clip/auswahl.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { clipsMitIds, mitGeaendertenClips } from '../../lib/clip/patchen.ts';
import { farbziel } from '../../lib/farbe/farbziel.ts';
import { handarbeitMerken } from '../../lib/farbe/herkunft.ts';
import { nimmtFarbe, uebergangenText } from '../../lib/farbe/uebertragen.ts';
import { clipVariante, type Variante, varianteWechseln } from '../../lib/farbe/varianten.ts';
import { FREISTELLEN_STANDARD } from '../../lib/freistellen/standard.ts';
import { eigenfilterFelder, lookFelder } from '../../lib/looks/anwenden.ts';
import { reglerSetzen } from '../../lib/looks/einfachlook.ts';
import type { Einfachlook, GradeWerte } from '../../lib/projekt/farbtypen.ts';
import { felderSetzen, nurVorhandene } from '../../lib/projekt/felder.ts';
import type { ClipAnimation, Freistellung } from '../../lib/projekt/stile.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { aufAllenZeitachsen } from '../../lib/zeitachse/sequenzen.ts';
import { istGesperrt, sperrgrund } from '../../lib/zeitachse/sperre.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Looks, colours, effects and animations of clips. */
export function aussehenAktionen({ lesen, setzen, melden, commit, clipAendern, commitRegel }: Schreibweg) {
  const medienclips = (projekt: Projekt, ids: readonly string[]) =>
    clipsMitIds(projekt, ids).filter((clip) => clip.type === 'media');

  return {
    /** Gives a clip a ready-made look; without a strength it keeps the one that it has. */
    setzeFilter(clipId: string, filterId: string, staerke?: number) {
      const { eigeneFilter } = lesen();
      clipAendern(
        clipId,
        (clip) => lookFelder(clip, filterId, staerke, eigeneFilter) ?? {},
        `filter:${clipId}:${filterId}`,
      );
    },

    /** Sets sliders of the simple look on all selected media clips. */
    setzeFarbeAlle(felder: Partial<Einfachlook>) {
      const { selectedClipIds } = lesen();
      commitRegel(
        (projekt) => {
          const gesperrt = istGesperrt(projekt.tracks);
          const clips = medienclips(projekt, selectedClipIds).filter((clip) => !gesperrt(clip));
          const patches = clips.map((clip) => ({ id: clip.id, patch: reglerSetzen(clip, felder) }));
          return { projekt: mitGeaendertenClips(projekt, patches) };
        },
        `farbe:${selectedClipIds.join(',')}:${Object.keys(felder).join(',')}`,
      );
    },

    /** Gives media clips a filter that the user saved; gives their number. */
    eigenenFilterAnwenden(clipIds: readonly string[], filterId: string): number {
      const { project, eigeneFilter } = lesen();
      const filter = eigeneFilter.find((einer) => einer.id === filterId);
      if (!filter) return 0;
      const gewaehlte = medienclips(project, clipIds);
      const clips = gewaehlte.filter((clip) => nimmtFarbe(project, clip));
      if (!clips.length) {
        melden(
          sperrgrund(project.tracks, gewaehlte[0]) ||
            (gewaehlte.length
              ? 'Hier bestimmen Farb-Keyframes die Farben. Schalte sie erst ab, dann lässt sich der Filter anwenden.'
              : 'Erst einen Videoclip auswählen.'),
        );
        return 0;
      }
      const ids = clips.map(({ id }) => id);
      commitRegel((projekt) => {
        const patches = clipsMitIds(projekt, ids).map((clip) => ({
          id: clip.id,
          patch: eigenfilterFelder(clip, filter),
        }));
        return { projekt: mitGeaendertenClips(projekt, patches) };
      });
      const rest = uebergangenText(gewaehlte.length - clips.length);
      melden(`Eigener Filter „${filter.name}" auf ${clips.length} Clip(s). ${rest}`.trim());
      return clips.length;
    },

    /** Writes values into a correction step of a clip: 0 is its own grade, then its further steps follow. */
    knotenAendern(clipId: string, nummer: number, werte: GradeWerte, schluessel?: string) {
      const felder = Object.keys(werte).join(',');
      const gesetzt = (bisher: GradeWerte | null | undefined) => nurVorhandene({ ...bisher, ...werte });
      clipAendern(
        clipId,
        ({ grade, gradeKnoten }) => {
          if (nummer === 0) return { grade: gesetzt(grade) };
          const knoten = gradeKnoten?.[nummer - 1];
          return knoten
            ? { gradeKnoten: gradeKnoten!.with(nummer - 1, { ...knoten, werte: gesetzt(knoten.werte) }) }
            : {};
        },
        schluessel || `knoten:${clipId}:${nummer}:${felder}`,
      );
    },

    /**
     * Changes clips by a rule, on whatever timeline they lie; one on a locked track stays as it is. Gives the changed ones,
     * and how many stayed. The rule gets the clip of each state that the change goes to: a result that arrives late also
     * belongs in those that can be undone and repeated.
     */
    clipsUeberall(clipIds: ReadonlySet<string>, aendern: (clip: Clip) => Partial<Clip> | null) {
      // Hundreds of states share their clips, and go on doing so.
      const neue = new WeakMap<Clip, Clip>();
      const neuer = (clip: Clip): Clip => {
        const felder = neue.has(clip) ? null : aendern(clip);
        if (felder) {
          const neu = { ...clip };
          felderSetzen(neu, handarbeitMerken(felder, clip.gradeKnoten ?? []));
          neue.set(clip, neu);
        }
        return neue.get(clip) ?? clip;
      };
      return commitRegel((projekt) => {
        const geaendert: Clip[] = [];
        let gesperrte = 0;
        const neues = aufAllenZeitachsen(projekt, ({ clips, tracks }) => {
          const gesperrt = istGesperrt(tracks);
          return clips.map((clip) => {
            if (!clipIds.has(clip.id)) return clip;
            if (gesperrt(clip)) {
              gesperrte++;
              return clip;
            }
            const anderer = neuer(clip);
            if (anderer !== clip) geaendert.push(anderer);
            return anderer;
          });
        });
        return { projekt: neues, geaendert, gesperrte };
      });
    },

    /** Changes how a clip loses its background. */
    freistellungSetzen(clipId: string, felder: Partial<Freistellung>) {
      commit(
        (projekt) => {
          const clip = clipMitId(projekt.clips, clipId);
          if (clip) clip.kiMaske = { ...FREISTELLEN_STANDARD, ...clip.kiMaske, ...felder };
        },
        `freistellung:${clipId}:${Object.keys(felder)}`,
      );
    },

    /** Switches the clip that is graded between its two grades. */
    setFarbVariante(variante: Variante) {
      const { farbVariante } = lesen();
      const clip = farbziel(lesen());
      // Another clip may have been switched since: this one changes only if it shows the other variant.
      if (clip && clipVariante(clip, farbVariante) !== variante) {
        clipAendern(clip.id, varianteWechseln(clip, variante));
      }
      setzen({ farbVariante: variante });
      if (clip) melden(`Variante ${variante.toUpperCase()}`);
    },

    /** Switches a quick effect of a clip on or off. */
    schalteEffekt(clipId: string, effektId: string) {
      clipAendern(clipId, ({ effekte }) => ({ effekte: umgeschaltet(effekte ?? [], effektId) }));
    },

    /** Sets the in, out or combined animation of a clip. */
    setzeAnimation(clipId: string, felder: Partial<ClipAnimation>) {
      clipAendern(
        clipId,
        ({ animation }) => ({ animation: animationMit(animation, felder) }),
        `anim:${clipId}:${Object.keys(felder).join(',')}`,
      );
    },
  };
}

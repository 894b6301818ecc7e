import { geltendeUebergaenge, stossenAneinander } from '../../lib/bild/uebergang.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { clipsErsetzen } from '../../lib/clip/patchen.ts';
import { type Clipkante, trimmen } from '../../lib/clip/trimmen.ts';
import { felderSetzen } from '../../lib/projekt/felder.ts';
import { neueId } from '../../lib/projekt/id.ts';
import type { Clip, Projekt, Spurart, Uebergang } from '../../lib/projekt/typen.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { neueUebergangsDauer, uebergangsDauerBegrenzen } from '../../lib/uebergaenge/dauer.ts';
import { type Naht, nahtDesClips } from '../../lib/uebergaenge/naht.ts';
import { ersetzen, type Nachgerueckt } from '../../lib/zeitachse/nachruecken.ts';
import { dauerSek } from '../../lib/zeitachse/zeittext.ts';
import type { Schreibweg } from '../store/schreibweg.ts';
import { angewandt } from '../store/verlauf.ts';
import type { Editorzustand } from '../store/zustand.ts';
import { nachrueckenMelden } from './nachrueckmeldung.ts';

/** Puts a transition in the place of the one that its clips may have. */
function einfuegen(projekt: Projekt, neu: Uebergang): void {
  const andere = projekt.transitions.filter((u) => u.aClipId !== neu.aClipId || u.bClipId !== neu.bClipId);
  projekt.transitions = [...andere, neu];
}

/** The other cuts between chosen clips of a track, if this one is among them. */
function weitereNaehte({ project, selectedClipIds }: Editorzustand, a: Clip, b: Clip): [Clip, Clip][] {
  const gewaehlte = project.clips
    .filter(({ id, trackId }) => trackId === a.trackId && selectedClipIds.includes(id))
    .sort((eins, zwei) => eins.start - zwei.start);
  if (!gewaehlte.includes(a) || !gewaehlte.includes(b)) return [];
  return gewaehlte
    .slice(1)
    .map((rechts, i): [Clip, Clip] => [gewaehlte[i]!, rechts])
    .filter(([links, rechts]) => links !== a && stossenAneinander(links, rechts));
}

/** Seconds of a gap that nobody can see. */
const UNMERKLICH = 0.001;

/** The film after something as long as a gap was taken out there, as if a clip had gone. */
function lueckeSchliessen(projekt: Projekt, a: Clip, b: Clip): Nachgerueckt {
  const { tempoKurve: _, ...wieA } = a;
  const fuellung = {
    ...wieA,
    id: neueId('clip'),
    start: clipEnde(a),
    in: a.out,
    out: a.out + b.start - clipEnde(a),
    speed: 1,
  };
  return ersetzen({ ...projekt, clips: [...projekt.clips, fuellung] }, new Map([[fuellung.id, []]]), true);
}

/** The film in which two clips of a track touch, and what else had to move for that; null where they can't. */
function aneinander(
  projekt: Projekt,
  a: Clip,
  b: Clip,
): { projekt: Projekt; nachgerueckt?: Nachgerueckt } | null {
  const luecke = b.start - clipEnde(a);
  const ziehen = (clip: Clip, kante: Clipkante, um: number) =>
    trimmen(clip, projekt.assets[clip.assetId ?? ''], kante, um);
  // Where they overlap, the right one covers the left one already: nothing is lost that was seen.
  if (luecke < -UNMERKLICH) return { projekt: clipsErsetzen(projekt, [ziehen(a, 'right', luecke)]) };
  if (luecke <= UNMERKLICH) return { projekt };
  const nachgerueckt = lueckeSchliessen(projekt, a, b);
  if (!nachgerueckt.offen.some(({ id }) => id === a.trackId))
    return { projekt: nachgerueckt.projekt, nachgerueckt };
  // What has to stay with the film beside it shows more of its files instead.
  const frueher = ziehen(b, 'left', -luecke);
  const laenger = ziehen(a, 'right', frueher.start - clipEnde(a));
  return frueher.start - clipEnde(laenger) > UNMERKLICH
    ? null
    : { projekt: clipsErsetzen(projekt, [laenger, frueher]) };
}

/** Transitions between neighbouring clips. */
export function uebergangsAktionen({ lesen, setzen, melden, warnen, commit, commitRegel }: Schreibweg) {
  /**
   * Puts a transition on a seam, and closes the gap or overlap that its clips have there. Between chosen clips it goes on all
   * of their cuts.
   */
  function uebergangSetzen(
    art: Spurart,
    naht: Naht | null,
    type: string,
    assetId: string | null = null,
  ): void {
    if (art !== 'video') {
      melden('Übergänge gehen nur auf Video und Bilder.');
      return;
    }
    const { clips } = lesen().project;
    const [a, b] = [naht?.a, naht?.b].map((clip) => clipMitId(clips, clip?.id ?? ''));
    if (!a || !b) {
      melden(
        'Ein Übergang braucht zwei Clips, die direkt aneinander liegen. Schieb sie zusammen und lass den Übergang auf die Nahtstelle fallen.',
      );
      return;
    }
    const naehte = [...weitereNaehte(lesen(), a, b), [a, b] as const];
    const { neue, nachgerueckt } = commitRegel((projekt) => {
      const zusammen = aneinander(projekt, a, b);
      if (!zusammen) return { projekt, neue: [] };
      const neue = naehte.map((naht): Uebergang => {
        const [links, rechts] = naht.map(({ id }) => clipMitId(zusammen.projekt.clips, id)!) as [Clip, Clip];
        return {
          id: neueId('tr'),
          trackId: a.trackId,
          aClipId: links.id,
          bClipId: rechts.id,
          type,
          assetId,
          duration: neueUebergangsDauer(links, rechts),
        };
      });
      const mitNaht = angewandt(zusammen.projekt, (entwurf) => {
        for (const neuer of neue) einfuegen(entwurf, neuer);
      });
      return { ...zusammen, projekt: mitNaht, neue };
    });
    const neuer = neue.at(-1);
    if (!neuer) {
      melden(
        'Diese Clips bleiben beim Film daneben, und ihre Dateien füllen die Lücke nicht. Ein Übergang braucht zwei Clips, die direkt aneinander liegen.',
      );
      return;
    }
    setzen({ selectedTransitionId: neuer.id, selectedClipIds: [] });
    const gesetzt =
      neue.length > 1
        ? `${neue.length} Übergänge zwischen den gewählten Clips gesetzt.`
        : `Übergang gesetzt (${dauerSek(neuer.duration, 2)}). Dauer änderst du rechts im Inspector.`;
    if (nachgerueckt) nachrueckenMelden({ melden, warnen }, nachgerueckt, gesetzt);
    else melden(gesetzt);
  }

  return {
    uebergangSetzen,

    /**
     * Puts a transition on that cut of the selected clip which is nearest to the playhead, or in the place of the selected
     * one.
     */
    uebergangAmKopf(type: string, assetId: string | null = null): void {
      const { project, playhead, selectedTransitionId, selectedClipIds } = lesen();
      const alter = geltendeUebergaenge(project).find(
        ({ uebergang }) => uebergang.id === selectedTransitionId,
      );
      const clip = alter?.b ?? clipMitId(project.clips, selectedClipIds[0] ?? '');
      const spur = project.tracks.find(({ id }) => id === clip?.trackId);
      if (!clip || !spur) return;
      const daneben = project.clips.filter(({ trackId }) => trackId === spur.id);
      const naht = nahtDesClips(daneben, clip.id, alter?.bis ?? playhead);
      uebergangSetzen(spur.kind, naht, type, assetId);
    },

    /** Adds a transition in the place of the one that the two clips may have. */
    addTransition(
      trackId: string,
      aClipId: string,
      bClipId: string,
      type: string,
      duration: number,
      assetId: string | null = null,
    ): string {
      const neu: Uebergang = { id: neueId('tr'), trackId, aClipId, bClipId, type, duration, assetId };
      commit((projekt) => einfuegen(projekt, neu));
      return neu.id;
    },

    /** Changes a transition; its duration stays within what its clips allow. */
    patchTransition(id: string, felder: Partial<Uebergang>) {
      commit(
        ({ clips, transitions }) => {
          const uebergang = transitions.find((einer) => einer.id === id);
          if (!uebergang) return;
          felderSetzen(uebergang, felder);
          const a = clipMitId(clips, uebergang.aClipId);
          const b = clipMitId(clips, uebergang.bClipId);
          if (a && b) uebergang.duration = uebergangsDauerBegrenzen(uebergang.duration, a, b);
        },
        `uebergang:${id}:${Object.keys(felder).join(',')}`,
      );
    },

    removeTransition(id: string) {
      commit((projekt) => {
        projekt.transitions = projekt.transitions.filter((uebergang) => uebergang.id !== id);
      });
    },
  };
}

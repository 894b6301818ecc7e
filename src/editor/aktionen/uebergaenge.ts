import { geltendeUebergaenge, stossenAneinander } from '../../lib/bild/uebergang.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { trimmen } from '../../lib/clip/trimmen.ts';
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

/** Brings the clip behind a gap up to the one before it, and the whole film closes up as if a clip had gone from there. */
function lueckeSchliessen(projekt: Projekt, a: Clip, b: Clip, luecke: number): Nachgerueckt {
  const { id: _, tempoKurve: __, ...wieA } = a;
  const fuellung = {
    ...wieA,
    id: neueId('clip'),
    start: clipEnde(a),
    in: a.out,
    out: a.out + luecke,
    speed: 1,
  };
  const zu = ersetzen(
    { ...projekt, clips: [...projekt.clips, fuellung] },
    new Map([[fuellung.id, []]]),
    true,
  );
  // Where pictures over a film have to stay with it, only this one closes up.
  const clips = zu.projekt.clips.map((clip) => (clip.id === b.id ? { ...clip, start: clipEnde(a) } : clip));
  const offen = zu.offen.filter(({ id }) => id !== a.trackId);
  return { ...zu, offen, projekt: { ...zu.projekt, clips } };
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
    const { clips, assets } = lesen().project;
    const [a, b] = [naht?.a, naht?.b].map((clip) => clipMitId(clips, clip?.id ?? ''));
    if (!a || !b) {
      melden(
        'Ein Übergang braucht zwei Clips, die direkt aneinander liegen. Schieb sie zusammen und lass den Übergang auf die Nahtstelle fallen.',
      );
      return;
    }
    const luecke = b.start - clipEnde(a);
    // Where they overlap, the right one covers the left one already: nothing is lost that was seen.
    const kurz = luecke < 0 ? trimmen(a, assets[a.assetId ?? ''], 'right', luecke) : a;
    // Where the right one moves to close a gap, it leaves the clip behind it.
    const weitere = weitereNaehte(lesen(), a, b).filter(([links]) => links !== b || luecke <= 0.001);
    const neue = [...weitere, [kurz, b] as const].map(
      ([links, rechts]): Uebergang => ({
        ...{ id: neueId('tr'), trackId: a.trackId, aClipId: links.id, bClipId: rechts.id, type, assetId },
        duration: neueUebergangsDauer(links, rechts),
      }),
    );
    const { nachgerueckt } = commitRegel((projekt) => {
      const nachgerueckt = luecke > 0.001 ? lueckeSchliessen(projekt, a, b, luecke) : null;
      const mitNaht = angewandt(nachgerueckt?.projekt ?? projekt, (entwurf) => {
        for (const clip of entwurf.clips) if (luecke < -0.001 && clip.id === a.id) clip.out = kurz.out;
        for (const neuer of neue) einfuegen(entwurf, neuer);
      });
      return { projekt: mitNaht, nachgerueckt };
    });
    const { id, duration } = neue.at(-1)!;
    setzen({ selectedTransitionId: id, selectedClipIds: [] });
    const gesetzt = weitere.length
      ? `${neue.length} Übergänge zwischen den gewählten Clips gesetzt.`
      : `Übergang gesetzt (${dauerSek(duration, 2)}). Dauer änderst du rechts im Inspector.`;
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

import { prozentText } from '../../lib/anzeige/werte.ts';
import { hatBild } from '../../lib/clip/bauen.ts';
import { eingefasst } from '../../lib/clip/eingefasst.ts';
import { mitClip } from '../../lib/clip/einsetzen.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { type Clippatch, clipsMitIds, mitFeldern, mitGeaendertenClips } from '../../lib/clip/patchen.ts';
import { ohneTon, tonKopie } from '../../lib/clip/ton.ts';
import { handarbeitMerken } from '../../lib/farbe/herkunft.ts';
import { gleich } from '../../lib/projekt/gleich.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { keyframesLauterText, lauter } from '../../lib/ton/lautstaerke.ts';
import { spurKuerzel } from '../../lib/zeitachse/masse.ts';
import { ersetzen } from '../../lib/zeitachse/nachruecken.ts';
import { geformt, type Tempofelder, tempoWechseln } from '../../lib/zeitachse/tempowechsel.ts';
import type { Schreibweg } from '../store/schreibweg.ts';
import { freieAuswahl } from './freieauswahl.ts';
import { nachrueckenMelden } from './nachrueckmeldung.ts';

type Zeitachse = Pick<Projekt, 'tracks' | 'clips' | 'transitions' | 'markers'>;

const zeitachse = ({ tracks, clips, transitions, markers }: Projekt): Zeitachse => ({
  tracks,
  clips,
  transitions,
  markers,
});

const nurTempo = (felder: Partial<Clip>): boolean =>
  Object.keys(felder).length > 0 &&
  Object.keys(felder).every((feld) => feld === 'speed' || feld === 'tempoKurve');

/** Changing the fields of clips. */
export function aenderungsAktionen(weg: Schreibweg) {
  const { lesen, melden, waehlen, clipAendern, commitRegel } = weg;

  /** What a timeline was before somebody began to try tempos of a clip in it, and what the last one has made of it. */
  const vorProbe = new WeakMap<readonly Clip[], { clipId: string; anfang: Zeitachse; danach: Zeitachse }>();

  /** Another tempo makes a clip longer or shorter, which concerns its neighbours. */
  function tempoAendern(clipId: string, felder: Tempofelder) {
    const { project, rippleEdit } = lesen();
    const gemeinter = clipMitId(project.clips, clipId);
    if (!gemeinter) return;
    const ergebnis = weg.commitVonVorn(
      (projekt) => {
        const jetzt = clipMitId(projekt.clips, clipId);
        if (!jetzt) return { ...ersetzen(projekt, new Map(), false), gekuerzt: false, abgehaengt: [] };
        // Who tries one tempo after another loses nothing by that, here or on other tracks.
        const probe = vorProbe.get(projekt.clips);
        const offen = probe?.clipId === clipId && gleich(probe.danach, zeitachse(projekt));
        const anfang = offen ? { ...projekt, ...probe.anfang } : projekt;
        const vorher = geformt(jetzt, felder) ? projekt : anfang;
        const clip = clipMitId(vorher.clips, clipId)!;
        const { speed, tempoKurve } = jetzt;
        const neu = tempoWechseln(vorher, clip, { speed, tempoKurve, ...felder }, rippleEdit);
        vorProbe.set(neu.projekt.clips, {
          clipId,
          anfang: zeitachse(anfang),
          danach: zeitachse(neu.projekt),
        });
        return neu;
      },
      `clip:${clipId}:${Object.keys(felder).join(',')}`,
    );
    const { speed, tempoKurve } = { ...gemeinter, ...felder };
    nachrueckenMelden(
      weg,
      ergebnis,
      tempoKurve ? 'Tempo nach Kurve.' : `Tempo ${String(speed).replace('.', ',')}×.`,
      ergebnis.gekuerzt &&
        `Der Clip endet jetzt am nächsten${rippleEdit ? '' : '; mit „Nachrücken" macht der Rest des Films Platz'}.`,
      ergebnis.abgehaengt.length > 0 &&
        `Nicht im selben Tempo: ${ergebnis.abgehaengt.map(spurKuerzel).join(', ')}.`,
    );
  }

  /** Writes into each selected clip in one step, and tells what that did to the last one. Locked clips stay. */
  function auswahlPatchen(
    felder: (clip: Clip) => Partial<Clip>,
    wirkung: (letzter: Partial<Clip>) => string,
    leer = '',
  ) {
    const { ziele, rest } = freieAuswahl(lesen());
    const ids = ziele.map(({ id }) => id);
    const { letzter } = commitRegel((projekt) => {
      const patches = clipsMitIds(projekt, ids).map((clip) => ({
        id: clip.id,
        patch: felder(eingefasst(clip)),
      }));
      return { projekt: mitGeaendertenClips(projekt, patches), letzter: patches.at(-1) };
    });
    const text = [letzter && wirkung(letzter.patch), rest && `${rest}.`].filter(Boolean).join(' ') || leer;
    if (text) melden(text);
  }

  return {
    /** Writes fields into a clip; one given as undefined is removed. */
    patchClip(clipId: string, felder: Partial<Clip>) {
      if (nurTempo(felder)) {
        tempoAendern(clipId, felder);
        return;
      }
      clipAendern(
        clipId,
        ({ gradeKnoten }) =>
          felder.gradeKnoten && gradeKnoten ? handarbeitMerken(felder, gradeKnoten) : felder,
        `clip:${clipId}:${Object.keys(felder).join(',')}`,
      );
    },

    /** Writes fields into several clips in one step; what tools computed counts as their work. */
    patchClips(patches: readonly Clippatch[], schluessel?: string) {
      commitRegel((projekt) => ({ projekt: mitGeaendertenClips(projekt, patches) }), schluessel);
    },

    /**
     * Changes clips by a rule, in one step. It gets the clip of each state that the change goes to: a result that arrives
     * late also belongs in those that can be undone and repeated.
     */
    clipsAendern(clipIds: readonly string[], aendern: (clip: Clip) => Partial<Clip>) {
      const gemeint = new Set(clipIds);
      // States share most of their clips: each is changed once.
      const geaendert = new Map<Clip, Clip>();
      const neu = (clip: Clip): Clip => {
        const bekannt = geaendert.get(clip) ?? mitFeldern(clip, aendern(eingefasst(clip)));
        geaendert.set(clip, bekannt);
        return bekannt;
      };
      commitRegel((projekt) => ({
        projekt: {
          ...projekt,
          clips: projekt.clips.map((clip) => (gemeint.has(clip.id) ? neu(clip) : clip)),
        },
      }));
    },

    /** Switches the selected clips off or on again; without `aus` each to what it wasn't. */
    toggleDisabled(aus?: boolean) {
      auswahlPatchen(
        (clip) => ({ disabled: aus ?? !clip.disabled }),
        ({ disabled }) => (disabled ? 'Clip(s) abgeschaltet.' : 'Clip(s) wieder aktiv.'),
        'Nichts ausgewählt.',
      );
    },

    /** Mutes the selected clips, or lets them be heard again. */
    setStumm(muted: boolean) {
      auswahlPatchen(
        ({ type }) => (type === 'media' ? { muted } : {}),
        () => (muted ? 'Ton aus.' : 'Ton wieder an.'),
      );
    },

    /** Makes the selected clips louder or quieter. */
    nudgeVolume(schritt: number) {
      auswahlPatchen(
        (clip) => lauter(clip, schritt),
        ({ volume = 1, kf }) => (kf ? keyframesLauterText(schritt) : `Lautstärke ${prozentText(volume)}`),
      );
    },

    /** Puts the sound of video clips on tracks of its own. Tells whether there was any. */
    audioTrennen(...clipIds: string[]): boolean {
      const { project } = lesen();
      const { ziele, rest } = freieAuswahl({ project, selectedClipIds: clipIds });
      const hindernisse = ziele.map((clip) => ohneTrennbarenTon(project, clip));
      const ids = ziele.filter((_, i) => !hindernisse[i]).map(({ id }) => id);
      if (!ids.length) {
        melden(hindernisse[0] ?? KEIN_VIDEOCLIP);
        return false;
      }
      const { neue } = commitRegel((projekt) => {
        const neue: string[] = [];
        for (const quelle of clipsMitIds(projekt, ids)) {
          const anfrage = { art: 'audio', start: quelle.start, dauer: clipDauer(quelle) } as const;
          const stumm = mitGeaendertenClips(projekt, [{ id: quelle.id, patch: ohneTon(quelle) }]);
          const gelegt = mitClip(stumm, anfrage, (ort) => ({ ...tonKopie(quelle), ...ort }));
          projekt = gelegt.projekt;
          neue.push(gelegt.id);
        }
        return { projekt, neue };
      });
      waehlen(neue);
      const was =
        neue.length === 1
          ? 'Ton auf eine eigene Spur gelegt — der Videoclip ist jetzt stumm.'
          : `Ton von ${neue.length} Clips auf eigene Spuren gelegt — die Videoclips sind jetzt stumm.`;
      melden(rest ? `${was} ${rest}.` : was);
      return true;
    },
  };
}

const KEIN_VIDEOCLIP = 'Dafür braucht es einen Videoclip.';

/** Why a clip has no sound that could go to a track of its own; null when it has. */
function ohneTrennbarenTon({ assets }: Pick<Projekt, 'assets'>, clip: Clip): string | null {
  const medium = clip.type === 'media' ? assets[clip.assetId ?? ''] : undefined;
  if (!medium || !hatBild(medium)) return KEIN_VIDEOCLIP;
  if (!medium.hasAudio) return 'Dieser Clip hat keinen Ton.';
  return clip.muted ? 'Dieser Clip ist stumm. Schalte seinen Ton erst wieder an.' : null;
}

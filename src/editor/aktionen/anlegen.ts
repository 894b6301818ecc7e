import { ersetztLabel } from '../../lib/aftereffects/begleit.ts';
import { aeLage } from '../../lib/aftereffects/nutzlast.ts';
import { inSichererFlaeche } from '../../lib/bild/sichereflaeche.ts';
import { ausweichText } from '../../lib/clip/ausweichtext.ts';
import {
  hatBild,
  medienClip,
  neuerClip,
  STICKER_DAUER,
  spurartFuer,
  stickerClip,
  TEXT_DAUER,
  textClip,
} from '../../lib/clip/bauen.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { clipFelderSetzen, clipsHinzufuegen } from '../../lib/clip/patchen.ts';
import { CLIPFARBE } from '../../lib/clip/standard.ts';
import { ohneTon, tonKopie } from '../../lib/clip/ton.ts';
import { mgClips } from '../../lib/mgvorlagen/clips.ts';
import { AKZENTFARBE, mgVorlage } from '../../lib/mgvorlagen/tabelle.ts';
import { felderSetzen } from '../../lib/projekt/felder.ts';
import { STANDARD_TEXTSTIL } from '../../lib/projekt/standard.ts';
import type { StickerStil, TextStil } from '../../lib/projekt/stile.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { clipDauer, letztesEnde } from '../../lib/tempo/dauer.ts';
import { neuerTitelstil } from '../../lib/text/rahmen.ts';
import { belegungVon, obersteBelegte, spurFinden, spurNutzbar } from '../../lib/zeitachse/platzierung.ts';
import type { Schreibweg } from '../store/schreibweg.ts';
import { clipEinsetzen } from './einsetzen.ts';

/** New clips on the timeline. Each goes to the wished track or, where that is taken, to one above it. */
export function anlegeAktionen(weg: Schreibweg) {
  const { lesen, melden, commit } = weg;

  /** The wished track, else the highest one that is taken: a new title must not disappear behind a film. */
  const wunschOderOben = (trackId: string | null, start: number, dauer: number) =>
    trackId ?? obersteBelegte(belegungVon(lesen().project), 'video', start, start + dauer);

  /** Adds a file, or a part of it, and gives the clip's id; null when it doesn't fit on that kind of track. */
  function addClip(
    assetId: string,
    trackId: string | null,
    start: number,
    teil?: Pick<Clip, 'in' | 'out'>,
  ): string | null {
    const { assets, tracks } = lesen().project;
    const medium = assets[assetId];
    if (!medium) return null;
    const spur = tracks.find((eine) => eine.id === trackId);
    const art = spur?.kind ?? spurartFuer(medium);
    if (art === 'video' ? !hatBild(medium) : !medium.hasAudio) return null;

    const dauer = teil ? teil.out - teil.in : medium.duration;
    const anfrage = { art, wunschSpur: spur?.id, start, dauer, film: true };
    const { id, platz } = clipEinsetzen(weg, anfrage, (ort) => ({
      ...medienClip(assets, medium, ort),
      ...teil,
    }));
    const meldung = ausweichText(platz);
    if (meldung) melden(meldung);
    return id;
  }

  return {
    addClip,

    addTextClip(trackId: string | null, start: Sekunden<'film'>, stil?: Partial<TextStil>): string {
      const wunschSpur = wunschOderOben(trackId, start, TEXT_DAUER);
      const anfrage = { art: 'video', wunschSpur, start, dauer: TEXT_DAUER } as const;
      return clipEinsetzen(weg, anfrage, (ort) => {
        const { settings } = lesen().project;
        const clip = textClip(ort, { ...neuerTitelstil(STANDARD_TEXTSTIL, settings), ...stil });
        return { ...clip, text: inSichererFlaeche(clip.text!, settings) };
      }).id;
    },

    addStickerClip(trackId: string | null, start: Sekunden<'film'>, werte?: Partial<StickerStil>): string {
      const wunschSpur = wunschOderOben(trackId, start, STICKER_DAUER);
      const anfrage = { art: 'video', wunschSpur, start, dauer: STICKER_DAUER } as const;
      return clipEinsetzen(weg, anfrage, (ort) => stickerClip(ort, werte)).id;
    },

    /**
     * Adds the titles and shapes of a motion graphics template, each layer on a track over the one below it and over
     * all that is to be seen then; gives their ids.
     */
    vorlageEinsetzen(
      vorlagenId: string,
      start: number,
      texte: Readonly<Record<string, string>> = {},
      farbe: string = AKZENTFARBE,
    ): string[] {
      const vorlage = mgVorlage(vorlagenId);
      if (!vorlage) return [];
      const { project } = lesen();
      const belegung = belegungVon(project);
      const spuren = new Map<number, string>();
      let darunter = obersteBelegte(belegung, 'video', start, start + vorlage.dauer);
      const teile = mgClips(vorlage, { start, texte, farbe, rahmen: project.settings });
      const clips = teile.map(({ ebene, clip }) => {
        const anfrage = { art: 'video', wunschSpur: darunter, start: clip.start, dauer: clip.out } as const;
        darunter = spuren.get(ebene) ?? spurFinden(belegung, anfrage).spurId;
        spuren.set(ebene, darunter);
        return { ...clip, trackId: darunter };
      });
      commit((projekt) => clipsHinzufuegen(projekt, clips, { ...project, ...belegung }));
      melden(`Vorlage eingesetzt: ${vorlage.name} (${clips.length} Teile)`);
      return clips.map(({ id }) => id);
    },

    /**
     * Adds a file on the lowest track that can take it: a picture behind the whole film, a sound behind those of its
     * track. Gives the new clip.
     */
    appendToTimeline(assetId: string): string | null {
      const { assets, tracks, clips } = lesen().project;
      const medium = assets[assetId];
      if (!medium) return null;
      const art = spurartFuer(medium);
      const gleiche = tracks.filter(({ kind }) => kind === art).sort((a, b) => a.index - b.index);
      const spur = gleiche.find(spurNutzbar);
      const davor = new Set((art === 'video' ? gleiche : [spur]).map((eine) => eine?.id));
      // The last words may stand a little longer than their picture.
      const vorige = clips.filter(({ trackId, istUntertitel }) => davor.has(trackId) && !istUntertitel);
      return addClip(assetId, spur?.id ?? null, letztesEnde(vorige));
    },

    /**
     * Lays the rendered video over the clip that it replaces, in that one's place, and switches that clip off. Its sound,
     * which doesn't come back with the picture, goes on by itself.
     */
    aeErgebnisEinsetzen(
      ersetzt: { clipId: string; spurId: string; start: number; dauer: number },
      assetId: string,
    ): string | null {
      const { project } = lesen();
      const { assets, clips, tracks } = project;
      if (!assets[assetId]) return null;
      const alter = clipMitId(clips, ersetzt.clipId);
      const { start, dauer } = ersetzt;
      const belegung = belegungVon(project);
      const wunschSpur = alter?.trackId ?? ersetzt.spurId;
      const platz = spurFinden(belegung, { art: 'video', wunschSpur, start, dauer, film: true });
      const clip = neuerClip({
        trackId: platz.spurId,
        start: platz.start,
        type: 'media',
        assetId,
        out: dauer,
        muted: true,
        label: 'Aus After Effects',
        color: CLIPFARBE.afterEffects,
      });
      if (alter) felderSetzen(clip, aeLage(project, alter));

      // A second result finds the sound where the first one has left it.
      const klang = alter && !alter.disabled && !alter.muted && assets[alter.assetId ?? '']?.hasAudio;
      const stummeSpur = tracks.some(({ id, muted }) => muted && id === alter?.trackId);
      const neue = [clip];
      if (klang && !stummeSpur) {
        const ort = spurFinden(belegung, { art: 'audio', start: alter.start, dauer: clipDauer(alter) });
        neue.push({ ...tonKopie(alter), trackId: ort.spurId, start: ort.start });
      }
      commit((projekt) => {
        clipsHinzufuegen(projekt, neue, { ...project, ...belegung });
        clipFelderSetzen(projekt, ersetzt.clipId, {
          ...(alter && neue.length > 1 && ohneTon(alter)),
          disabled: true,
          label: ersetztLabel(alter?.label),
        });
      });
      return clip.id;
    },
  };
}

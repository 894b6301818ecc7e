import { type Ersetzt, mitAeErgebnis } from '../../lib/aftereffects/ergebnis.ts';
import { inSichererFlaeche } from '../../lib/bild/sichereflaeche.ts';
import { ausweichText } from '../../lib/clip/ausweichtext.ts';
import {
  type Clipplatz,
  hatBild,
  medienClip,
  STICKER_DAUER,
  spurartFuer,
  stickerClip,
  TEXT_DAUER,
  textClip,
} from '../../lib/clip/bauen.ts';
import { mitClip } from '../../lib/clip/einsetzen.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { mitNeuenClips } from '../../lib/clip/patchen.ts';
import { mgClips } from '../../lib/mgvorlagen/clips.ts';
import { namensdauer } from '../../lib/mgvorlagen/einstellung.ts';
import { AKZENTFARBE, mgVorlage } from '../../lib/mgvorlagen/tabelle.ts';
import { STANDARD_TEXTSTIL } from '../../lib/projekt/standard.ts';
import type { StickerStil, TextStil } from '../../lib/projekt/stile.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { letztesEnde } from '../../lib/tempo/dauer.ts';
import { neuerTitelstil } from '../../lib/text/rahmen.ts';
import { nameUeberUntertiteln } from '../../lib/untertitel/nebennamen.ts';
import { belegungVon, obersteBelegte, spurFinden, spurNutzbar } from '../../lib/zeitachse/platzierung.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** New clips on the timeline. Each goes to the wished track or, where that is taken, to one above it. */
export function anlegeAktionen({ lesen, melden, commitRegel }: Schreibweg) {
  /**
   * Adds a title or sticker on the wished track, else on the highest one that is taken: it must not disappear behind a
   * film.
   */
  function obenauf(
    wunsch: string | null,
    start: number,
    dauerIn: (projekt: Projekt) => number,
    bauen: (platz: Clipplatz, projekt: Projekt) => Clip,
  ): string {
    return commitRegel((projekt) => {
      const dauer = dauerIn(projekt);
      const wunschSpur = wunsch ?? obersteBelegte(belegungVon(projekt), 'video', start, start + dauer);
      return mitClip(projekt, { art: 'video', wunschSpur, start, dauer }, (platz) => ({
        ...bauen(platz, projekt),
        out: dauer,
      }));
    }).id;
  }

  /** Adds a file, or a part of it, and gives the clip's id; null when it doesn't fit on that kind of track. */
  function addClip(
    assetId: string,
    trackId: string | null,
    start: number,
    teil?: Pick<Clip, 'in' | 'out'>,
  ): string | null {
    const { assets, tracks } = lesen().project;
    const datei = assets[assetId];
    if (!datei) return null;
    const spur = tracks.find((eine) => eine.id === trackId);
    const art = spur?.kind ?? spurartFuer(datei);
    if (art === 'video' ? !hatBild(datei) : !datei.hasAudio) return null;

    const { id, platz } = commitRegel((projekt) => {
      const medium = projekt.assets[assetId] ?? datei;
      const dauer = teil ? teil.out - teil.in : medium.duration;
      const neu = mitClip(projekt, { art, wunschSpur: spur?.id, start, dauer, film: true }, (ort) => ({
        ...medienClip(projekt.assets, medium, ort),
        ...teil,
      }));
      // An import that comes late also reaches states from which somebody has taken the file.
      return projekt.assets[assetId] ? neu : { ...neu, projekt };
    });
    const meldung = ausweichText(platz);
    if (meldung) melden(meldung);
    return id;
  }

  return {
    addClip,

    /** Adds a title; a name stands no longer than its shot, and above the subtitles. */
    addTextClip: (
      trackId: string | null,
      start: Sekunden<'film'>,
      stil?: Partial<TextStil>,
      istName = false,
    ): string =>
      obenauf(
        trackId,
        start,
        (projekt) => (istName ? namensdauer(projekt, start, TEXT_DAUER) : TEXT_DAUER),
        (ort, projekt) => {
          const { settings } = projekt;
          const neu = { autoUmbruch: true, ...neuerTitelstil(STANDARD_TEXTSTIL, settings), ...stil };
          const clip = textClip(ort, inSichererFlaeche(neu, settings));
          return nameUeberUntertiteln(projekt, [clip])[0]!;
        },
      ),

    addStickerClip: (trackId: string | null, start: Sekunden<'film'>, werte?: Partial<StickerStil>): string =>
      obenauf(
        trackId,
        start,
        () => STICKER_DAUER,
        (ort) => stickerClip(ort, werte),
      ),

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
      const { clips } = commitRegel((projekt) => {
        const belegung = belegungVon(projekt);
        const spuren = new Map<number, string>();
        const istName = vorlage.gruppe === 'Bauchbinde';
        const dauer = istName ? namensdauer(projekt, start, vorlage.dauer) : vorlage.dauer;
        let darunter = obersteBelegte(belegung, 'video', start, start + dauer);
        const teile = mgClips(vorlage, { start, texte, farbe, rahmen: projekt.settings, dauer });
        const clips = teile.map(({ ebene, clip }) => {
          const anfrage = { art: 'video', wunschSpur: darunter, start: clip.start, dauer: clip.out } as const;
          darunter = spuren.get(ebene) ?? spurFinden(belegung, anfrage).spurId;
          spuren.set(ebene, darunter);
          return { ...clip, trackId: darunter };
        });
        const gelegte = istName ? nameUeberUntertiteln(projekt, clips) : clips;
        return { projekt: mitNeuenClips(projekt, gelegte, belegung.neue), clips: gelegte };
      });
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

    /** Lays a video that After Effects has rendered over the clip that it replaces; null when the file isn't there. */
    aeErgebnisEinsetzen(ersetzt: Ersetzt, assetId: string): string | null {
      const { assets, clips } = lesen().project;
      if (!assets[assetId]) return null;
      const versatz = ersetzt.start - (clipMitId(clips, ersetzt.clipId)?.start ?? 0);
      return commitRegel((projekt) => {
        const start = versatz + (clipMitId(projekt.clips, ersetzt.clipId)?.start ?? 0);
        return mitAeErgebnis(projekt, { ...ersetzt, start }, assetId);
      }).id;
    },
  };
}

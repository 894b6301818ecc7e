/*
 * Turns a planned ad into clips, zones and fades for a timeline. The speaker clips are built
 * first, since `deckend` reads their times and zooms to size the scenes above them, and `blenden`
 * needs their ids. Scenes and subtitles follow, the latter styled for the same frame. Speakers and
 * scenes then pass through `wieImProjekt` together with the project's own clips, while subtitles
 * skip that step.
 */
import { begrenzt } from '../begrenzt.ts';
import { inSichererFlaeche } from '../bild/sichereflaeche.ts';
import { einpassung, type Pixelmass } from '../bild/zelle.ts';
import { neuerClip } from '../clip/bauen.ts';
import { wieImProjekt } from '../farbe/abdeckung.ts';
import type {
  Kettenstueck,
  Kettenszene,
  Plankette,
  Planrolle,
  Schnittplan,
  Schnittvorgabe,
} from '../projekt/plantypen.ts';
import type { Clip, Projekt, Uebergang } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import type { Shortwunsch } from '../shorts/zeitachse.ts';
import { TEXT_VORLAGEN } from '../textvorlagen/tabelle.ts';
import { vorlageStil } from '../textvorlagen/vorlage.ts';
import { untertitelClip } from '../untertitel/clip.ts';
import { worteRelativ } from '../untertitel/zeilen.ts';
import { alleSequenzen } from '../zeitachse/sequenzen.ts';
import { anzeigenrahmen, type Bildform, imRahmen } from './anzeigenform.ts';
import { ROLLEN_FARBE } from './rollen.ts';

/** Tracks of an ad, the lowest first. */
const SPRECHER = 0;
const SZENE = 1;
const UNTERTITEL = 2;

/** An ad's time is that of the timeline which it becomes. */
const imFilm = (zeit: number): Sekunden<'film'> => zeit;

/**
 * The first entry of the group in the table wins; the `!` relies on there being one.
 */
const UNTERTITEL_VORLAGE = TEXT_VORLAGEN.find(({ gruppe }) => gruppe === 'Untertitel')!;

/** The timeline that an ad becomes: speakers, scenes over them and subtitles on top. */
export function planAlsZeitachse(
  projekt: Projekt,
  plan: Schnittplan,
  kette: Plankette,
  vorgabe: Schnittvorgabe,
  name: string,
): Shortwunsch {
  const { assets } = projekt;
  const rahmen = anzeigenrahmen(projekt, plan, kette);
  const { width, height } = rahmen;
  // `felder` is spread last and so overrides the defaults before it.
  const medium = (
    assetId: string,
    felder: Partial<Clip> & Pick<Clip, 'start' | 'out' | 'label'>,
    rolle: Planrolle,
  ) => neuerClip({ type: 'media', assetId, trackId: '', color: ROLLEN_FARBE[rolle], ...felder });

  const sprecher = kette.stuecke.map(({ assetId, start, von, bis, volume, name: label, rolle, kf }) => {
    const felder = { start: imFilm(start), in: von, out: bis, volume, label, shortsZone: SPRECHER };
    // `kf` is only added when the stretch has one, so the clip never gets an undefined key from
    // here.
    const clip = medium(assetId, { ...felder, ...(kf && { kf: { scale: kf } }) }, rolle);
    return imRahmen(clip, assets[assetId], rahmen);
  });
  const szenen = kette.szenen.map((szene) => {
    const { assetId, start, von, bis } = szene;
    const label = szene.name || (assets[assetId]?.name ?? '');
    // Takes the clips after `imRahmen`, so that the scale matches the speaker as it is finally
    // placed.
    const scale = deckend(szene, sprecher, assets, rahmen);
    return medium(
      assetId,
      { start: imFilm(start), in: von, out: bis, scale, volume: 0, muted: true, label, shortsZone: SZENE },
      'beleg',
    );
  });
  const untertitel = kette.untertitel.map((zeile) => {
    const { start, ende, text } = zeile;
    // When highlighting is off this is a falsy value, and spreading it below adds nothing.
    const hervor = vorgabe.untertitelHervor && { worte: worteRelativ(zeile), hervorArt: 'farbe' as const };
    const aussehen = vorlageStil(UNTERTITEL_VORLAGE, width, height, text);
    const stil = { ...inSichererFlaeche(aussehen, { width, height }), ...hervor };
    // `out` comes after the spread and sets the length on screen, ende minus start.
    return {
      ...untertitelClip({ start: imFilm(start), ende: imFilm(ende), text }, '', stil),
      out: ende - start,
      shortsZone: UNTERTITEL,
    };
  });

  const eigene = alleSequenzen(projekt).flatMap(({ clips }) => clips);
  // `zonen` is the highest zone in use plus one, not a count of filled ones: subtitles without
  // scenes still give 3. The fades take their ids from `sprecher`, so `wieImProjekt` has to keep
  // ids as they are.
  return {
    name,
    rahmen,
    clips: [...[...sprecher, ...szenen].map((clip) => wieImProjekt(clip, eigene)), ...untertitel],
    zonen: untertitel.length ? UNTERTITEL + 1 : szenen.length ? SZENE + 1 : 1,
    uebergaenge: vorgabe.uebergaenge === 'gezielt' ? blenden(sprecher, kette.stuecke) : [],
  };
}

/** The scale at which a scene hides the speaker below it, who may be zoomed or have another shape. */
function deckend(
  { assetId, start, dauer }: Kettenszene,
  sprecher: readonly Clip[],
  assets: Projekt['assets'],
  rahmen: Bildform,
): number {
  const ziel = { b: rahmen.width, h: rahmen.height };
  // The size that a recording has in the frame at scale 1, or null if its measures are missing or
  // zero.
  const groesse = (id: string): Pixelmass | null => {
    const { width: b, height: h } = assets[id] ?? {};
    if (!b || !h) return null;
    const faktor = einpassung({ b, h }, ziel);
    return { b: b * faktor, h: h * faktor };
  };
  const eigene = groesse(assetId);
  const verlangt = sprecher.map((clip) => {
    const darunter = groesse(clip.assetId!);
    // Spans that only touch don't overlap: a speaker ending at 2 asks nothing of a scene that
    // starts at 2.
    const zugleich = clip.start < start + dauer && start < clip.start + clip.out - clip.in;
    if (!eigene || !darunter || !zugleich) return 1;
    // The largest zoom counts, even if it is reached outside the scene's span, because the scene
    // keeps one scale throughout.
    const scale = Math.max(clip.scale, ...(clip.kf?.scale ?? []).map(({ v }) => v));
    // What reaches beyond the frame needs no cover.
    const hoechstens = (seite: 'b' | 'h') => Math.min(ziel[seite], darunter[seite] * scale) / eigene[seite];
    // The needier side decides, or a strip would stay open. A scene of 1080×608 over a speaker
    // that fills 1080×1920 needs 1 in width and 3.158 in height.
    return Math.max(hoechstens('b'), hoechstens('h'));
  });
  // Rounded up, since rounding down could uncover an edge. The 1 also serves when there are no
  // speakers.
  return Math.ceil(1000 * Math.max(1, ...verlangt)) / 1000;
}

/** Fades where the recording changes. Within one they would look like a mistake. */
function blenden(
  clips: readonly Clip[],
  stuecke: readonly Kettenstueck[],
): Pick<Uebergang, 'aClipId' | 'bClipId' | 'type' | 'duration'>[] {
  // After `slice(1)`, `i` is the index of the clip before `b`. Both lists must have the same order
  // and length.
  return clips.slice(1).flatMap((b, i) => {
    const a = clips[i]!;
    if (a.assetId === b.assetId) return [];
    const kuerzere = Math.min(stuecke[i]!.dauer, stuecke[i + 1]!.dauer);
    // A shorter neighbour of 0.2 s gives a fade of 0.18 s; from about 0.28 s on it stays at 0.25
    // s.
    return { aClipId: a.id, bClipId: b.id, type: 'fade', duration: begrenzt(0.9 * kuerzere, 0.08, 0.25) };
  });
}

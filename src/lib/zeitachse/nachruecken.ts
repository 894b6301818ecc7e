import { clipzeitAendern } from '../clip/clipzeit.ts';
import { clipAusschnitt } from '../clip/schneiden.ts';
import { clipStuecke, SCHNITT_RAND } from '../clip/stuecke.ts';
import type { Clip, Projekt, Spur } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { quellZeitBei } from '../tempo/zeiten.ts';
import { ausgewichene } from './ausweichen.ts';
import { type Begleitung, begleitungSuche } from './begleitung.ts';
import { type Ersatz, type Filmwechsel, filmwechsel } from './filmwechsel.ts';
import { jeSpur } from './jespur.ts';
import { istMusikspur, spurKuerzel } from './masse.ts';
import { anzahlVor, BERUEHRUNG, type Spanne } from './platzierung.ts';
import { istGesperrt } from './sperre.ts';
import { clipSpanne, spanneOhne, type Zeitkarte, zeitkarte } from './zeitkarte.ts';
import { dauerSek } from './zeittext.ts';
import { type Verbleib, type Zurueckgeblieben, zurueckgebliebene } from './zurueckgeblieben.ts';

/** The project after clips were replaced, and what the user must hear about it. */
export interface Nachgerueckt {
  projekt: Projekt;
  zurueck: Zurueckgeblieben[];
  /** Tracks whose recordings lost the same time, and those with sound that runs on without a cut. */
  mitgeschnitten: Spur[];
  weiterlaufend: Spur[];
  /** Titles and pictures over the film that went with it. */
  mitgegangen: number;
  /** What was deleted has left its gap, since the film goes on beside it. */
  offen: boolean;
}

/** Seconds that are left of a title or picture when it is still worth a look. */
const SEHBAR = 0.2;

/**
 * Replaces clips of the open timeline. With `aufruecken` the whole film runs by one clock then, for all who delete, cut out
 * or change a tempo: what it loses (`filmwechsel`), every unlocked track loses, so that all that is left still meets.
 *
 * - Recordings are cut for that.
 * - Titles, stickers and pictures that lie over the film begin and end with the same moments as before.
 * - Music and other sound of its own runs on, and what touches it stays with it.
 */
export function ersetzen(projekt: Projekt, ersatz: Ersatz, aufruecken: boolean): Nachgerueckt {
  const { tracks, clips } = projekt;
  const wechsel = filmwechsel(projekt, ersatz);
  const { luecken, musikluecken, tempowechsel } = wechsel;
  const film = zeitkarte(luecken, tempowechsel);
  const musik = new Map(Array.from(musikluecken, ([id, spannen]) => [id, zeitkarte(spannen, [])]));
  const gesperrt = istGesperrt(tracks);
  let suche: ReturnType<typeof begleitungSuche> | undefined;
  const begleitung = (clip: Clip): Begleitung => {
    suche ??= begleitungSuche(
      projekt,
      clips.filter(({ id }) => ersatz.has(id)),
    );
    return suche(clip);
  };

  const verbleib = clips.map((clip): Verbleib => {
    const karte = musik.get(clip.trackId) ?? film;
    const stuecke = ersatz.get(clip.id);
    if (stuecke) {
      const danach = aufruecken ? stuecke.map((stueck) => versetzt(stueck, karte)) : stuecke;
      return { clip, art: 'ersetzt', danach };
    }
    const imTempo = tempowechsel.some(({ vorher }) => trifft([clipSpanne(vorher)], clip));
    // Without closing, only words still follow their speaker into another tempo.
    const folgt = aufruecken || (clip.istUntertitel && imTempo);
    if (!folgt || gesperrt(clip)) return { clip, art: 'fest', danach: [clip] };
    const art = imTempo || trifft(luecken, clip) ? begleitung(clip) : 'ganz';
    return { clip, art, danach: BEGLEITEN[art](clip, karte, wechsel) };
  });
  if (aufruecken) platzLassen(verbleib);
  zonenVerbinden(verbleib);

  const { neue, clips: danach } = aufruecken
    ? { neue: [], clips: verbleib.flatMap((einer) => einer.danach) }
    : ausgewichene(tracks, verbleib);
  const spurenMit = (gesucht: Begleitung) => {
    const ids = new Set(verbleib.flatMap(({ clip, art }) => (art === gesucht ? [clip.trackId] : [])));
    return tracks.filter(({ id }) => ids.has(id));
  };
  return {
    projekt: {
      ...projekt,
      tracks: neue.length ? [...tracks, ...neue] : tracks,
      clips: danach,
      transitions: uebergaengeDanach(projekt, verbleib),
      markers: aufruecken ? markerDanach(projekt, film) : projekt.markers,
    },
    zurueck: aufruecken ? zurueckgebliebene(tracks, verbleib, film) : [],
    mitgeschnitten: spurenMit('geschnitten'),
    weiterlaufend: spurenMit('laeuftWeiter').filter((spur) => !istMusikspur(spur)),
    mitgegangen: verbleib.filter(
      ({ clip, art, danach }) => art === 'ganz' && !danach.length && !clip.istUntertitel,
    ).length,
    offen: aufruecken && wechsel.offen,
  };
}

/** Whether one of some stretches, which are in order, reaches into a clip. */
function trifft(spannen: readonly Spanne[], clip: Clip): boolean {
  const letzte = spannen[anzahlVor(spannen, clipEnde(clip) - BERUEHRUNG) - 1];
  return letzte !== undefined && letzte.ende > clip.start + BERUEHRUNG;
}

function versetzt(clip: Clip, karte: Zeitkarte): Clip {
  const start = karte(clip.start);
  return start === clip.start ? clip : { ...clip, start };
}

/** The beginning of a clip, which keeps its paths: its edge can be pulled out again. */
const gekuerzt = (clip: Clip, dauer: number): Clip =>
  dauer < clipDauer(clip) ? clipAusschnitt(clip, 0, dauer, Number.POSITIVE_INFINITY) : clip;

/** What becomes of a clip during which the time of the film changes. */
const BEGLEITEN: Record<Begleitung, (clip: Clip, karte: Zeitkarte, wechsel: Filmwechsel) => Clip[]> = {
  laeuftWeiter: (clip, karte) => [versetzt(clip, karte)],

  ganz(clip, karte) {
    const start = karte(clip.start);
    const dauer = karte(clipEnde(clip)) - start;
    if (Math.abs(dauer - clipDauer(clip)) < 0.001) return [versetzt(clip, karte)];
    if (dauer < SEHBAR) return [];
    if (clip.type === 'media') return [{ ...gekuerzt(clip, dauer), start }];
    const neu = clipzeitAendern(clip, (t) => karte(clip.start + t) - start);
    return [{ ...neu, start, out: clip.in + dauer * (clip.speed || 1) }];
  },

  geschnitten(clip, karte, { luecken, tempowechsel }) {
    const kanten = tempowechsel.flatMap(({ vorher }) =>
      [vorher.start, clipEnde(vorher)].map((zeit) => ({ start: zeit, ende: zeit })),
    );
    const teile = spanneOhne(clipSpanne(clip), luecken).flatMap((teil) => spanneOhne(teil, kanten));
    const quelle = (zeit: number) => quellZeitBei(clip, zeit - clip.start);
    const bereiche = teile.map(({ start, ende }) => ({ von: quelle(start), bis: quelle(ende) }));
    return clipStuecke(clip, bereiche).flatMap((stueck, i) => {
      const start = karte(stueck.start);
      const dauer = karte(clipEnde(stueck)) - start;
      const id = i ? stueck.id : clip.id;
      return dauer > SCHNITT_RAND ? [{ ...gekuerzt(stueck, dauer), id, start }] : [];
    });
  },
};

/**
 * Sound that runs on takes more of the film than before. What touched it, or finds no room behind it any more, keeps its
 * distance to it instead.
 */
function platzLassen(verbleib: readonly Verbleib[]): void {
  for (const reihe of jeSpur(verbleib, ({ clip }) => clip.trackId).values()) {
    let davor: Verbleib | undefined;
    for (const einer of reihe.toSorted((a, b) => a.clip.start - b.clip.start)) {
      const [erstes] = einer.danach;
      if (!erstes) continue;
      if (davor?.art === 'laeuftWeiter' && einer.art !== 'ersetzt') {
        const [alt, neu] = [clipEnde(davor.clip), clipEnde(davor.danach[0]!)];
        if (einer.clip.start < alt + BERUEHRUNG || erstes.start < neu - BERUEHRUNG) {
          einer.art = 'laeuftWeiter';
          einer.danach = [versetzt(einer.clip, (zeit) => zeit + neu - alt)];
        }
      }
      davor = einer;
    }
  }
}

/** The zones of a short share their sound piece by piece. */
function zonenVerbinden(verbleib: readonly Verbleib[]): void {
  const zonen = verbleib.filter(({ clip, danach }) => clip.teiltMit && danach.length > 1);
  if (!zonen.length) return;
  const nachId = new Map(verbleib.map(({ clip, danach }) => [clip.id, danach]));
  for (const zone of zonen) {
    const partner = nachId.get(zone.clip.teiltMit!);
    zone.danach = zone.danach.map((stueck, i) => ({
      ...stueck,
      teiltMit: partner?.[i]?.id ?? stueck.teiltMit,
    }));
  }
}

/** Transitions hold on to the outer pieces of their clips, and go with them. */
function uebergaengeDanach({ transitions }: Projekt, verbleib: readonly Verbleib[]): Projekt['transitions'] {
  if (!transitions.length) return transitions;
  const nachId = new Map(verbleib.map(({ clip, danach }) => [clip.id, danach]));
  return transitions.flatMap((uebergang) => {
    const aClipId = nachId.get(uebergang.aClipId)?.at(-1)?.id;
    const bClipId = nachId.get(uebergang.bClipId)?.[0]?.id;
    if (!aClipId || !bClipId) return [];
    const bleibt = aClipId === uebergang.aClipId && bClipId === uebergang.bClipId;
    return [bleibt ? uebergang : { ...uebergang, aClipId, bClipId }];
  });
}

/** What the user must hear about a change: which tracks no longer run with the film, and what else it took. */
export function nachrueckText(ergebnis: Nachgerueckt): string {
  const { zurueck, mitgeschnitten, weiterlaufend, mitgegangen, offen } = ergebnis;
  const spuren = zurueck.map(({ spur, sekunden }) => `${spurKuerzel(spur)} (${dauerSek(sekunden)})`);
  return [
    spuren.length && `Nicht mitgerückt, weil gesperrt: ${spuren.join(', ')}.`,
    offen && 'Die Lücke bleibt, weil der Film daneben weiterläuft.',
    mitgeschnitten.length && `Mitgeschnitten: ${mitgeschnitten.map(spurKuerzel).join(', ')}.`,
    weiterlaufend.length && `Ungeschnitten läuft weiter: ${weiterlaufend.map(spurKuerzel).join(', ')}.`,
    mitgegangen && `${mitgegangen} ${mitgegangen === 1 ? 'Clip' : 'Clips'} darüber gelöscht.`,
  ]
    .filter(Boolean)
    .join(' ');
}

/** Markers go along with the film, such as those of chapters; those on a beat stay with it: music runs on. */
function markerDanach({ markers, clips, assets }: Projekt, film: Zeitkarte): Projekt['markers'] {
  const aufBeat = (zeit: number) =>
    clips.some((clip) => {
      if (zeit < clip.start || zeit > clipEnde(clip)) return false;
      const quelle = quellZeitBei(clip, zeit - clip.start);
      return assets[clip.assetId ?? '']?.beats?.some((beat) => Math.abs(beat - quelle) < 0.001);
    });
  return markers.map((marker) => (aufBeat(marker.time) ? marker : { ...marker, time: film(marker.time) }));
}

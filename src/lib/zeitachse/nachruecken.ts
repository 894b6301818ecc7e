import { clipzeitAendern } from '../clip/clipzeit.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer, clipEnde, letztesEnde } from '../tempo/dauer.ts';
import { ausgewichene, type Gesetzt } from './ausweichen.ts';
import { filmspurSuche } from './filmspur.ts';
import { belegen, belegungVon, type Spanne } from './platzierung.ts';
import { istGesperrt } from './sperre.ts';
import { STILLSTAND, spannenOhne, type Wechsel, type Zeitkarte, zeitkarte } from './zeitkarte.ts';
import { dauerSek } from './zeittext.ts';
import { type Zurueckgeblieben, zurueckgebliebene } from './zurueckgeblieben.ts';

/** What takes the place of clips, by their ids: pieces in order, from where the clip began; none where it goes. */
export type Ersatz = ReadonlyMap<string, readonly Clip[]>;

/** The project after clips were replaced, and what the user must hear about it. */
export interface Nachgerueckt {
  projekt: Projekt;
  zurueck: Zurueckgeblieben[];
  /** Titles and stickers that went with the film under them. */
  mitgegangen: number;
}

/** Seconds that are left of a subtitle when it is still worth reading. */
const LESBAR = 0.2;

/**
 * Replaces clips of the open timeline. With `aufruecken` everything that follows keeps its place in the film, by one
 * rule for all who delete, cut out or change a tempo:
 *
 * - Time that a file gives free closes on every track that is part of the change, where no other clip lies in it.
 * - Titles, stickers and subtitles go along with the film under them, wherever they lie, and what belonged to a removed
 *   part goes with it. Where they would lie on another clip now, they go above it.
 * - All other tracks, and locked ones, stay.
 */
export function ersetzen(projekt: Projekt, ersatz: Ersatz, aufruecken: boolean): Nachgerueckt {
  const { tracks, clips } = projekt;
  const gesperrt = istGesperrt(tracks);
  const wechsel = clips.flatMap((clip): Wechsel[] => {
    const stuecke = ersatz.get(clip.id);
    return stuecke
      ? [{ clip, stuecke, ende: clipEnde(clip), neuesEnde: Math.max(clip.start, letztesEnde(stuecke)) }]
      : [];
  });
  const luecken = aufruecken ? freigegeben(wechsel) : [];
  const karten = kartenJeSpur(projekt, wechsel, luecken, aufruecken);

  const filmspur = filmspurSuche(projekt);
  const karteFuer = (clip: Clip): Zeitkarte => {
    if (clip.type === 'media') return karten.get(clip.trackId) ?? STILLSTAND;
    // Without closing, only words still follow their speaker into another tempo.
    if (!aufruecken && !clip.istUntertitel) return STILLSTAND;
    return karten.get(filmspur(clip.start) ?? '') ?? STILLSTAND;
  };

  let mitgegangen = 0;
  const gesetzte = clips.flatMap((clip): Gesetzt[] => {
    const stuecke = ersatz.get(clip.id);
    if (stuecke) {
      const karte = karten.get(clip.trackId)!;
      const versatz = karte.platz(clip.start) - clip.start;
      return stuecke.map((stueck) => ({ clip: versetzt(stueck, stueck.start + versatz), karte }));
    }
    const karte = karteFuer(clip);
    if (gesperrt(clip) || karte === STILLSTAND) return [{ clip, karte: STILLSTAND }];
    if (clip.type === 'media') return [{ clip: versetzt(clip, karte.platz(clip.start)), karte }];
    const neu = mitgenommen(clip, karte);
    if (!neu && !clip.istUntertitel) mitgegangen++;
    return neu ? [{ clip: neu, karte }] : [];
  });

  const { neue, clips: danach } = ausgewichene(tracks, gesetzte);
  return {
    projekt: {
      ...projekt,
      tracks: neue.length ? [...tracks, ...neue] : tracks,
      clips: danach,
      transitions: uebergaengeDanach(projekt, ersatz),
    },
    zurueck: aufruecken ? zurueckgebliebene(projekt, ersatz, zeitkarte(wechsel, luecken, true), danach) : [],
    mitgegangen,
  };
}

const versetzt = (clip: Clip, start: number): Clip => (start === clip.start ? clip : { ...clip, start });

/** The stretches that files no longer take. Titles, stickers and subtitles leave no gap in the film. */
function freigegeben(wechsel: readonly Wechsel[]): readonly Spanne[] {
  const belegung = belegungVon({ tracks: [], clips: [] });
  for (const { clip, ende, neuesEnde } of wechsel)
    if (clip.type === 'media' && neuesEnde < ende) belegen(belegung, '', neuesEnde, ende);
  return belegung.belegt.get('') ?? [];
}

function kartenJeSpur(
  { tracks, clips }: Projekt,
  wechsel: readonly Wechsel[],
  luecken: readonly Spanne[],
  aufruecken: boolean,
): ReadonlyMap<string, Zeitkarte> {
  const ersetzte = new Set(wechsel.map(({ clip }) => clip));
  const bleibende = [
    ...clips.filter((clip) => !ersetzte.has(clip)),
    ...wechsel.flatMap(({ stuecke }) => stuecke),
  ];
  const { belegt } = belegungVon({ tracks, clips: bleibende });
  const spuren = new Set(wechsel.map(({ clip }) => clip.trackId));
  return new Map(
    Array.from(spuren, (id) => [
      id,
      zeitkarte(
        wechsel.filter(({ clip }) => clip.trackId === id && clip.type === 'media'),
        spannenOhne(luecken, belegt.get(id) ?? []),
        aufruecken,
      ),
    ]),
  );
}

/** A title, sticker or subtitle where the film under it is now, as long as that lasts; null when that is gone. */
function mitgenommen(clip: Clip, { moment }: Zeitkarte): Clip | null {
  const start = moment(clip.start);
  const dauer = moment(clipEnde(clip)) - start;
  if (Math.abs(dauer - clipDauer(clip)) < 0.001) return versetzt(clip, start);
  if (dauer < LESBAR) return null;
  const neu = clipzeitAendern(clip, (t) => moment(clip.start + t) - start);
  return { ...neu, start, out: clip.in + dauer * (clip.speed || 1) };
}

/** Transitions hold on to the outer pieces of their clips, and go with them. */
function uebergaengeDanach({ transitions }: Projekt, ersatz: Ersatz): Projekt['transitions'] {
  return transitions.flatMap((uebergang) => {
    const a = ersatz.get(uebergang.aClipId);
    const b = ersatz.get(uebergang.bClipId);
    if (a?.length === 0 || b?.length === 0) return [];
    const aClipId = a?.at(-1)?.id ?? uebergang.aClipId;
    const bClipId = b?.[0]?.id ?? uebergang.bClipId;
    return [a || b ? { ...uebergang, aClipId, bClipId } : uebergang];
  });
}

/** What the user must hear about a change: what went with the film, and which tracks no longer run with it. */
export function nachrueckText({ zurueck, mitgegangen }: Nachgerueckt): string {
  const spuren = zurueck.map(({ spur, sekunden }) => `${spur.name} (${dauerSek(sekunden)})`);
  return [
    mitgegangen &&
      `${mitgegangen} ${mitgegangen === 1 ? 'Titel oder Aufkleber' : 'Titel und Aufkleber'} darüber gelöscht.`,
    spuren.length && `Nicht mitgerückt: ${spuren.join(', ')}.`,
  ]
    .filter(Boolean)
    .join(' ');
}

import { SCHNITT_RAND } from '../clip/stuecke.ts';
import { trimmen } from '../clip/trimmen.ts';
import type { Clip, Projekt, Spur } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { gleichesTempo, hatTempoKurve } from '../tempo/zeiten.ts';
import { klingtNachRede } from '../ton/rede.ts';
import { ausgewichene } from './ausweichen.ts';
import { type Begleitung, begleitungSuche } from './begleitung.ts';
import { gespielteAufnahme } from './bezug.ts';
import { type Ersatz, filmwechsel } from './filmwechsel.ts';
import { jeSpur } from './jespur.ts';
import { markerDanach } from './marker.ts';
import { spurKuerzel } from './masse.ts';
import { anKante, imSchwung, MITGEHEN, trifft, versetzt } from './mitgehen.ts';
import { musikspuren } from './musikspuren.ts';
import { BERUEHRUNG, mitNeuenSpuren } from './platzierung.ts';
import { schnittversaetze } from './schnittversatz.ts';
import { istGesperrt } from './sperre.ts';
import { tonversatzText } from './tonversatz.ts';
import { weiterlaufen } from './weiterlaufen.ts';
import { clipSpanne, zeitkarte } from './zeitkarte.ts';
import { dauerSek } from './zeittext.ts';
import { type Verbleib, type Zurueckgeblieben, zurueckgebliebene } from './zurueckgeblieben.ts';

/** What recordings did beside a film that got shorter, longer, or another tempo. */
const MITGEMACHT = { schnitt: 'Mitgeschnitten', raum: 'Mitverlängert', tempo: 'Im selben Tempo' };

/** The project after clips were replaced, and what the user must hear about it. */
export interface Nachgerueckt {
  projekt: Projekt;
  zurueck: Zurueckgeblieben[];
  /** What has become of the film, and the tracks whose recordings did the same. */
  wechsel: keyof typeof MITGEMACHT;
  mitgeschnitten: Spur[];
  /** Tracks with sound that runs on without a cut, and those of them on which somebody speaks. */
  weiterlaufend: Spur[];
  redend: Spur[];
  /** Titles and pictures over the film that went with it. */
  mitgegangen: number;
  /** Names split sound that lies beside its picture now; empty when none does. */
  tonversatz: string;
  /** Tracks with a gap that stays, since what follows there runs with the film. */
  offen: Spur[];
}

const verschoben = (clip: Clip, um: number): Clip => (um ? { ...clip, start: clip.start + um } : clip);

/**
 * Replaces clips of the open timeline. With `aufruecken` the whole film runs by one clock then, for all who delete, cut out,
 * trim or change a tempo: what it loses or gains (`filmwechsel`), every unlocked track does, so that all that is left still
 * meets.
 *
 * - Recordings are cut for that, play more of their files, or at the same new tempo.
 * - Titles, stickers and pictures that lie over the film begin and end with the same moments as before.
 * - Music and other sound of its own runs on, and what touches it stays with it.
 * - Where only pictures over a film go, the film stays, and the pictures behind them close up.
 */
export function ersetzen(
  projekt: Projekt,
  ersatz: Ersatz,
  aufruecken: boolean,
  abstand?: number,
): Nachgerueckt {
  const { tracks, clips } = projekt;
  const wechsel = filmwechsel(projekt, ersatz, abstand);
  const { luecken, spurluecken, tempowechsel, zuwachs } = wechsel;
  const film = zeitkarte(luecken, tempowechsel, zuwachs);
  const gesperrt = istGesperrt(tracks);
  let suche: ReturnType<typeof begleitungSuche> | undefined;
  const begleitung = (clip: Clip): Begleitung => {
    suche ??= begleitungSuche(
      projekt,
      clips.filter(({ id }) => ersatz.has(id)),
    );
    return suche(clip);
  };

  const musik = musikspuren(projekt);
  // A camera or recorder that begins later still plays with the film beside it.
  const haelt = (id: string) =>
    !musik.has(id) &&
    clips.some((clip) => {
      const [erstes] = (clip.trackId === id && ersatz.get(clip.id)) || [];
      return erstes && erstes.start > clip.start && begleitung(clip) === 'geschnitten';
    });
  const bildspuren = aufruecken ? tracks.filter(({ id }) => spurluecken.has(id) && !musik.has(id)) : [];
  const folgen = new Map(
    bildspuren.map(({ id }) => {
      const gekuerzte = clips.filter((clip) => clip.trackId === id && ersatz.get(clip.id)?.length);
      const kante = gekuerzte.length ? Math.min(...gekuerzte.map(clipEnde)) : null;
      const ab = kante ?? spurluecken.get(id)![0]!.ende;
      const danach = clips.filter((clip) => clip.trackId === id && clip.start >= ab - BERUEHRUNG);
      return [id, folgendeBilder(danach, (clip) => begleitung(clip) === 'geschnitten', kante)];
    }),
  );

  // Where the next one stays a clip that moved would only take its gap to the other end.
  const eigene = new Map(
    Array.from(spurluecken, ([id, spannen]) => [
      id,
      aufruecken && (haelt(id) || folgen.get(id)?.gehalten) ? film : zeitkarte(spannen, []),
    ]),
  );

  const versaetze = aufruecken ? schnittversaetze(projekt, ersatz, wechsel, begleitung) : null;
  // Words belong to what is heard.
  const tonspur = tracks.find(({ id, kind }) => kind === 'audio' && versaetze?.has(id));
  const versatzVon = ({ trackId, istUntertitel }: Clip): number =>
    versaetze?.get((istUntertitel && tonspur?.id) || trackId) ?? 0;

  const verbleib = clips.map((clip): Verbleib => {
    const karte = eigene.get(clip.trackId) ?? film;
    const stuecke = ersatz.get(clip.id);
    if (stuecke) {
      // One that begins earlier in its file does so where it began before.
      const anfang = zuwachs?.clip === clip ? clip : undefined;
      const danach = aufruecken ? stuecke.map((stueck) => versetzt(stueck, karte, anfang)) : stuecke;
      return { clip, art: 'ersetzt', danach };
    }
    const neuesTempo = tempowechsel.find(({ vorher }) => trifft([clipSpanne(vorher)], clip));
    const imTempo = neuesTempo !== undefined;
    // Without closing, only words still follow their speaker into another tempo.
    const folgt = aufruecken || (clip.istUntertitel && imTempo);
    if (!folgt || gesperrt(clip)) return { clip, art: 'fest', danach: [clip] };
    const folgende = folgen.get(clip.trackId);
    if (folgende?.bilder.has(clip)) return { clip, art: 'rueckt', danach: [versetzt(clip, karte)] };
    const versatz = versatzVon(clip);
    const amSchnitt = verschoben(clip, -versatz);
    const betroffen = imTempo || trifft(luecken, amSchnitt) || (zuwachs && anKante(zuwachs, amSchnitt));
    const beimFilm = betroffen ? begleitung(clip) : 'ganz';
    // A recording that never followed the ramp of its film knows nothing of the time that this takes or gives.
    const eigenerGang =
      beimFilm === 'geschnitten' &&
      neuesTempo &&
      hatTempoKurve(neuesTempo.vorher) &&
      !gleichesTempo(neuesTempo.vorher, clip);
    const art = eigenerGang ? 'laeuftWeiter' : beimFilm;
    const medium = projekt.assets[clip.assetId ?? ''];
    const zeiten = folgende ? film : karte;
    // What only touches the change goes along as it is, however short.
    const danach = betroffen
      ? MITGEHEN[art](amSchnitt, zeiten, wechsel, medium)
      : [versetzt(amSchnitt, zeiten)];
    const bleibt = danach[0] === amSchnitt;
    return { clip, art, danach: bleibt ? [clip] : danach.map((stueck) => verschoben(stueck, versatz)) };
  });
  if (aufruecken) {
    weiterlaufen(projekt, verbleib, begleitung);
    naehteSchliessen(projekt, verbleib);
  }
  zonenVerbinden(verbleib);
  for (const einer of verbleib) einer.danach = imSchwung(einer.danach);

  // Titles may stand in the way of pictures that close up, and words in that of others when their speaker gets slower.
  const schriftWeicht = !aufruecken || bildspuren.length > 0;
  const { neue, clips: danach } = ausgewichene(
    tracks,
    verbleib,
    ({ art }) => art === 'weicht' || (schriftWeicht && art === 'ganz'),
  );
  const spurenDanach = neue.length ? mitNeuenSpuren(tracks, neue) : tracks;
  const anfaenge = new Map(verbleib.map((einer) => [einer.clip, (einer.danach[0] ?? einer.clip).start]));
  const spurenMit = (gilt: (einer: Verbleib) => boolean) => {
    const ids = new Set(verbleib.filter(gilt).map(({ clip }) => clip.trackId));
    return tracks.filter(({ id }) => ids.has(id));
  };
  const laeuftWeiter = ({ art }: Verbleib) => art === 'laeuftWeiter' || art === 'weicht';
  const geschnittene = new Set(
    verbleib.flatMap(({ clip, art }) =>
      art === 'geschnitten' || art === 'ersetzt' ? (gespielteAufnahme(projekt, clip) ?? []) : [],
    ),
  );
  /** Music may run on, but not unnoticed what was recorded with the film and only lies on the track for it. */
  const sollteMit = ({ clip }: Verbleib) =>
    musik.has(clip.trackId)
      ? geschnittene.has(gespielteAufnahme(projekt, clip)!)
      : klingtNachRede(projekt.assets[clip.assetId ?? '']) !== false;
  return {
    projekt: {
      ...projekt,
      tracks: spurenDanach,
      clips: danach,
      transitions: uebergaengeDanach(projekt, verbleib),
      markers: aufruecken
        ? markerDanach(projekt, film, (clip) => anfaenge.get(clip)! - clip.start)
        : projekt.markers,
    },
    zurueck: aufruecken ? zurueckgebliebene(projekt, verbleib, film, tempowechsel.length > 0) : [],
    mitgeschnitten: spurenMit(({ art }) => art === 'geschnitten'),
    wechsel: tempowechsel.length ? 'tempo' : zuwachs ? 'raum' : 'schnitt',
    weiterlaufend: spurenMit(laeuftWeiter),
    redend: spurenMit((einer) => laeuftWeiter(einer) && sollteMit(einer)),
    mitgegangen: verbleib.filter(
      ({ clip, art, danach }) => art === 'ganz' && !danach.length && !clip.istUntertitel,
    ).length,
    tonversatz: bildspuren.length ? tonversatzText(projekt, { tracks: spurenDanach, clips: danach }) : '',
    offen: bildspuren.filter(({ id }) => folgen.get(id)!.gehalten),
  };
}

/**
 * The pictures over a film that close up with each other, up to the first one that runs in step with it. Behind one that was
 * only trimmed at `kante` those do that touch it, and each other.
 */
function folgendeBilder(
  clips: readonly Clip[],
  imTakt: (clip: Clip) => boolean,
  kante: number | null,
): { bilder: ReadonlySet<Clip>; gehalten: boolean } {
  const bilder = clips.filter(({ type }) => type === 'media').sort((a, b) => a.start - b.start);
  const anliegend = (clip: Clip, i: number) =>
    kante === null || clip.start <= (i ? clipEnde(bilder[i - 1]!) : kante) + BERUEHRUNG;
  const halt = bilder.findIndex((clip, i) => !anliegend(clip, i) || imTakt(clip));
  const folgende = halt < 0 ? bilder : bilder.slice(0, halt);
  return { bilder: new Set(folgende), gehalten: halt === 0 && anliegend(bilder[0]!, 0) };
}

/**
 * What was left of a clip beside a cut may have been too short to stand there. The one before it takes that moment, or the one
 * behind it, so that it isn't black.
 */
function naehteSchliessen({ assets }: Projekt, verbleib: readonly Verbleib[]): void {
  const orte = verbleib.flatMap((einer) =>
    einer.clip.type === 'media' ? einer.danach.map((stueck, i) => ({ einer, i, stueck })) : [],
  );
  for (const reihe of jeSpur(orte, ({ stueck }) => stueck.trackId).values()) {
    const folge = reihe.toSorted((a, b) => a.stueck.start - b.stueck.start);
    for (const [n, b] of folge.entries()) {
      const a = folge[n - 1];
      if (!a || [a, b].every(({ einer, stueck }) => stueck === einer.clip)) continue;
      for (const ort of [a, b]) {
        const luecke = b.stueck.start - clipEnde(a.stueck);
        if (luecke < BERUEHRUNG || luecke > SCHNITT_RAND || ort.einer.art === 'fest') continue;
        const medium = assets[ort.stueck.assetId ?? ''];
        ort.stueck =
          ort === a ? trimmen(a.stueck, medium, 'right', luecke) : trimmen(b.stueck, medium, 'left', -luecke);
        ort.einer.danach = ort.einer.danach.with(ort.i, ort.stueck);
      }
      const rest = b.stueck.start - clipEnde(a.stueck);
      // Their files have no more, but a picture over the film is in step with nothing.
      if (b.einer.art !== 'ganz' || rest < BERUEHRUNG || rest > SCHNITT_RAND) continue;
      b.stueck = { ...b.stueck, start: b.stueck.start - rest };
      b.einer.danach = b.einer.danach.with(b.i, b.stueck);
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

const kuerzel = (spuren: readonly Spur[]): string => spuren.map(spurKuerzel).join(', ');

/** Tracks that stayed behind, and by how much. */
export const zurueckText = (zurueck: readonly Zurueckgeblieben[]): string =>
  zurueck.map(({ spur, sekunden }) => `${spurKuerzel(spur)} (${dauerSek(sekunden)})`).join(', ');

/** What the user must hear about a change: which tracks no longer run with the film, and what else it took. */
export function nachrueckText(ergebnis: Nachgerueckt): string {
  const { zurueck, mitgeschnitten, wechsel, redend, mitgegangen, tonversatz, offen } = ergebnis;
  return [
    zurueck.length && `Nicht mitgerückt, weil gesperrt: ${zurueckText(zurueck)}.`,
    offen.length &&
      `Die Lücke auf ${kuerzel(offen)} bleibt, weil dort alles Weitere zum Film daneben gehört.`,
    mitgeschnitten.length && `${MITGEMACHT[wechsel]}: ${kuerzel(mitgeschnitten)}.`,
    tonversatz,
    // That music runs on goes without saying.
    redend.length && `Ungeschnitten läuft weiter: ${kuerzel(redend)}.`,
    mitgegangen && `${mitgegangen} ${mitgegangen === 1 ? 'Clip' : 'Clips'} darüber gelöscht.`,
  ]
    .filter(Boolean)
    .join(' ');
}

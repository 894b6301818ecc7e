import { bereicheOhne } from '../medien/stuecke.ts';
import type { Zeitraum } from '../projekt/plantypen.ts';
import type { Clip, Projekt, Untertitelzeile } from '../projekt/typen.ts';
import type { Hoerbereich } from '../sprache/hoerbereiche.ts';
import { ohneWiederholung, type Sprachzeile } from '../sprache/zeilen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { quelleZuClipZeit } from '../tempo/zeiten.ts';
import { klingtNachRede } from '../ton/rede.ts';
import { istHoerbar } from '../ton/stumm.ts';
import { bezugSuche } from '../zeitachse/bezug.ts';
import { jeSpur } from '../zeitachse/jespur.ts';
import { musikspuren } from '../zeitachse/musikspuren.ts';
import { ueberschneidungSuche } from '../zeitachse/ueberschneidung.ts';
import { clipSpanne } from '../zeitachse/zeitkarte.ts';
import { jederSatzEinmal } from './mikrofone.ts';

/** What is said in a film. It keeps where its files say it, so that it stays with its words until it is inserted. */
export interface Redezeile extends Pick<Sprachzeile, 'text' | 'sprache'> {
  /** In the order of the film: a cut may go through a sentence. */
  teile: Hoerbereich[];
}

/** Volume up to which nothing is heard. */
const UNHOERBAR = 0.01;
/** Seconds of film below which the rest of a line says nothing, and a gap in it parts nothing. */
const KUERZESTER_REST = 0.15;

/** Without the microphones that hear what another one has heard already, all through: each would understand it differently. */
function jedesEinmal(clips: readonly Clip[], projekt: Pick<Projekt, 'assets'>): Clip[] {
  const jeDatei = jeSpur(clips, ({ assetId }) => assetId ?? '');
  const dauer = new Map(
    Array.from(jeDatei, ([id, stuecke]) => [
      id,
      stuecke.reduce((summe, eines) => summe + clipDauer(eines), 0),
    ]),
  );
  const umfang = ({ assetId }: Clip) => dauer.get(assetId ?? '')!;
  const bezug = bezugSuche(projekt);
  const zugleich = ueberschneidungSuche(clips.map((clip) => ({ clip, ...clipSpanne(clip) })));
  const gehoerte = new Set<Clip>();
  for (const clip of clips.toSorted((a, b) => umfang(b) - umfang(a))) {
    const { start: von, ende: bis } = clipSpanne(clip);
    const andere = zugleich({ start: von, ende: bis }).filter(
      (anderer) => gehoerte.has(anderer.clip) && bezug(clip, anderer.clip) === 'gleich',
    );
    const schon = andere.map(({ start, ende }) => ({ von: start, bis: ende }));
    if (bereicheOhne([{ von, bis }], schon).length) gehoerte.add(clip);
  }
  return clips.filter((clip) => gehoerte.has(clip));
}

/**
 * The clips whose speech becomes captions, by time: the selected ones that are heard, else those on video tracks, else
 * all but music. Of several that hear the same one is enough.
 */
export function sprechendeClips(
  projekt: Pick<Projekt, 'clips' | 'tracks' | 'assets'>,
  auswahl: readonly string[],
): Clip[] {
  const hoerbar = projekt.clips.filter(istHoerbar(projekt)).filter(({ volume }) => volume > UNHOERBAR);
  const gewaehlte = new Set(auswahl);
  const spuren = new Map(projekt.tracks.map((spur) => [spur.id, spur]));
  const musik = musikspuren(projekt);
  const redet = ({ trackId, assetId }: Clip) => {
    const medium = projekt.assets[assetId ?? ''];
    // A noisy microphone sounds like music, but it belongs to a talk.
    return !musik.has(trackId) && (medium?.aufnahme || klingtNachRede(medium) !== false);
  };
  const [erste = hoerbar] = [
    hoerbar.filter(({ id }) => gewaehlte.has(id)),
    hoerbar.filter(({ trackId }) => spuren.get(trackId)!.kind === 'video'),
    hoerbar.filter(redet),
  ].filter((liste) => liste.length > 0);
  return jedesEinmal(erste, projekt).sort((a, b) => a.start - b.start);
}

/** The pieces of files that clips play, each once and in the order in which they are heard. */
export function redestuecke(clips: readonly Clip[]): Hoerbereich[] {
  const stuecke: Hoerbereich[] = [];
  for (const { assetId, in: von, out: bis } of [...jeSpur(clips, ({ trackId }) => trackId).values()].flat()) {
    if (!assetId) continue;
    const gehoert = stuecke.filter((alt) => alt.assetId === assetId && alt.von < bis && alt.bis > von);
    stuecke.push(...bereicheOhne([{ von, bis }], gehoert).map((rest) => ({ assetId, ...rest })));
  }
  return stuecke;
}

/** Lines that were heard in pieces one right behind the other, each with where its files say it. */
export function redezeilen(
  zeilen: readonly Sprachzeile<'abschnitt'>[],
  stuecke: readonly Hoerbereich[],
): Redezeile[] {
  let beginn = 0;
  const orte = stuecke.map((stueck) => {
    const ort = { stueck, beginn, ende: beginn + stueck.bis - stueck.von };
    beginn = ort.ende;
    return ort;
  });
  return zeilen.map(({ von, bis, ...zeile }) => ({
    ...zeile,
    teile: orte
      .filter((ort) => ort.ende > von && ort.beginn < bis)
      .map(({ stueck, beginn, ende }) => ({
        assetId: stueck.assetId,
        von: stueck.von + Math.max(von, beginn) - beginn,
        bis: stueck.von + Math.min(bis, ende) - beginn,
      })),
  }));
}

/** Where a clip plays a part of a line; null where it doesn't. */
function imFilm(clip: Clip, teil: Hoerbereich): Zeitraum<'film'> | null {
  const [von, bis] = [Math.max(teil.von, clip.in), Math.min(teil.bis, clip.out)];
  if (clip.assetId !== teil.assetId || bis <= von) return null;
  return { von: clip.start + quelleZuClipZeit(clip, von), bis: clip.start + quelleZuClipZeit(clip, bis) };
}

/** The lines that clips still play, each where they say it now, by time. A cut within a line leaves it whole. */
export function zeilenImFilm(
  zeilen: readonly Redezeile[],
  clips: readonly Clip[],
): (Sprachzeile<'film'> & { zeile: Redezeile })[] {
  const jeDatei = jeSpur(clips, ({ assetId }) => assetId ?? '');
  return zeilen
    .flatMap((zeile) => {
      const stellen = zeile.teile.flatMap((teil) =>
        (jeDatei.get(teil.assetId) ?? []).flatMap((clip) => imFilm(clip, teil) ?? []),
      );
      return verbunden(stellen)
        .filter(({ von, bis }) => bis - von >= KUERZESTER_REST)
        .map((stelle) => {
          const { teile: _, ...gesagt } = zeile;
          return { ...stelle, ...gesagt, zeile };
        });
    })
    .sort((a, b) => a.von - b.von);
}

/** Stretches as they are heard: those that follow each other are one. */
function verbunden(stellen: readonly Zeitraum<'film'>[]): Zeitraum<'film'>[] {
  const ganze: Zeitraum<'film'>[] = [];
  for (const stelle of stellen.toSorted((a, b) => a.von - b.von)) {
    const vorige = ganze.at(-1);
    if (vorige && stelle.von - vorige.bis < KUERZESTER_REST) vorige.bis = Math.max(vorige.bis, stelle.bis);
    else ganze.push({ ...stelle });
  }
  return ganze;
}

/** When clips play pieces of files: what was heard there counts for these times of the film, and for no others. */
export const hoerzeiten = (stuecke: readonly Hoerbereich[], clips: readonly Clip[]): Zeitraum<'film'>[] =>
  verbunden(stuecke.flatMap((stueck) => clips.flatMap((clip) => imFilm(clip, stueck) ?? [])));

/** The lines without those that several clips say at once, such as two cameras or the microphones of two people. */
export const ohneDoppelte = (
  zeilen: readonly Redezeile[],
  clips: readonly Clip[],
  projekt: Pick<Projekt, 'assets'>,
): Redezeile[] => {
  const gesagt = jederSatzEinmal(zeilenImFilm(zeilen, clips), clips, projekt);
  return [...new Set(ohneWiederholung(gesagt).map(({ zeile }) => zeile))];
};

/** The subtitles that lines become. */
export const alsUntertitel = (zeilen: readonly Sprachzeile<'film'>[]): Untertitelzeile[] =>
  zeilen.flatMap(({ von, bis, text, sprache }) =>
    text.trim() ? { start: von, ende: bis, text: text.trim(), ...(sprache && { sprache }) } : [],
  );

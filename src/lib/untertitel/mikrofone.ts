import type { Clip, Medium, Projekt } from '../projekt/typen.ts';
import type { Hoerbereich } from '../sprache/hoerbereiche.ts';
import type { Sprachzeile } from '../sprache/zeilen.ts';
import { lauterAlsSonst } from '../ton/pegel.ts';
import { koeln } from '../wortschatz/klang.ts';
import { bezugSuche } from '../zeitachse/bezug.ts';
import { ueberschneidungSuche } from '../zeitachse/ueberschneidung.ts';
import { clipSpanne } from '../zeitachse/zeitkarte.ts';

/** A line where the film says it, with where its file does. */
type Gesagtes = Sprachzeile<'film'> & { zeile: { teile: readonly Hoerbereich[] } };

/** Share of the shorter of two lines for which both last, or one answers the other. */
const ZUGLEICH = 0.25;
/** Who shares so many of his words with what others have heard at that time has heard the same. */
const GLEICHE_WORTE = 0.6;
/** So many dB fainter than beside him, a microphone hears somebody else's voice, whatever words it made of that. */
const NEBENAN = 10;
/** Share of a line's time in which others must speak for that. */
const UEBERDECKT = 0.7;

const woerter = (text: string) => text.split(/\s+/).map(koeln).filter(Boolean);

/**
 * Lines of which each sentence has one, though several microphones heard it: that of the microphone which heard it best. Each
 * understands it a little differently.
 */
export function jederSatzEinmal<Z extends Gesagtes>(
  zeilen: readonly Z[],
  clips: readonly Clip[],
  { assets }: Pick<Projekt, 'assets'>,
): Z[] {
  const dateien = new Set(zeilen.map(({ zeile }) => zeile.teile[0]?.assetId));
  if (dateien.size < 2) return [...zeilen];
  const bezug = bezugSuche({ assets });
  const spielende = ueberschneidungSuche(clips.map((clip) => ({ clip, ...clipSpanne(clip) })));
  const deutlich = ({ zeile }: Z) => {
    const [teil] = zeile.teile;
    const medium: Medium | undefined = assets[teil?.assetId ?? ''];
    return teil && medium ? lauterAlsSonst(medium, teil.von, teil.bis) : 0;
  };
  const gehoerte = zeilen.map((gesagt) => {
    const { von, bis, text, zeile } = gesagt;
    const datei = zeile.teile[0]?.assetId;
    const clip = spielende({ start: von, ende: bis }).find((eines) => eines.clip.assetId === datei)?.clip;
    return { gesagt, datei, clip, start: von, ende: bis, worte: woerter(text), db: deutlich(gesagt) };
  });
  const behalten: typeof gehoerte = [];
  for (const eine of gehoerte.toSorted((a, b) => b.db - a.db)) {
    const { datei, clip, start, ende, worte, db } = eine;
    const zugleich = (alte: typeof eine) => Math.min(ende, alte.ende) - Math.max(start, alte.start);
    const andere = behalten.filter(
      (alte) =>
        alte.datei !== datei && zugleich(alte) > ZUGLEICH * Math.min(ende - start, alte.ende - alte.start),
    );
    const bekannte = new Set(andere.flatMap((alte) => alte.worte));
    const gleiche = worte.filter((wort) => bekannte.has(wort)).length;
    const nebenan = andere.filter(
      (alte) => alte.db - db >= NEBENAN && clip && alte.clip && bezug(clip, alte.clip) === 'verwandt',
    );
    const ueberdeckt = nebenan.reduce((summe, alte) => summe + zugleich(alte), 0);
    const schonGesagt =
      (andere.length > 0 && gleiche >= GLEICHE_WORTE * worte.length) ||
      ueberdeckt >= UEBERDECKT * (ende - start);
    if (!schonGesagt) behalten.push(eine);
  }
  const bleiben = new Set(behalten.map(({ gesagt }) => gesagt));
  return zeilen.filter((zeile) => bleiben.has(zeile));
}

import { menge } from './muster.ts';
import { inhaltsBegriffe } from './wortarten.ts';

/** What speech recognition writes where nobody speaks. */

const TONMARKEN = menge(`
  musik music applaus applause lachen laughter geräusch gerausch noise stille silence pause räuspern
  husten seufzen klirren klopfen schritte instrumental jingle intro outro sound hintergrundmusik
  hintergrundgeräusche
`);

/** Ends of films and broadcasts, which models learned with their subtitles. */
const STILLE_HALLUZINATIONEN = [
  'untertitel im auftrag des zdf',
  'untertitelung des zdf',
  'untertitel von stephanie geiges',
  'untertitel der amara.org-community',
  'vielen dank fürs zuschauen',
  'vielen dank fürs zusehen',
  'vielen dank für ihre aufmerksamkeit',
  'auf wiedersehen und bis zum nächsten mal',
  // Only in words that nobody says: whoever asks for subscribers himself is no invention.
  'abonnieren sie diesen kanal',
  'abonnieren sie unseren kanal',
  'thanks for watching',
  'subtitles by',
  'subscribe to my channel',
  'copyright wdr',
  'swr 2021',
  'mehr informationen auf www.zdf.de',
];

const ohneLeerraum = (text: string) => text.replace(/\s+/g, '');

/** Why a "sentence" is none; null if somebody says it. */
export function tonmarkePruefen(satz: string): string | null {
  const klein = satz.trim().toLowerCase().replace(/\s+/g, ' ');
  if (!klein) return null;
  const marke = (inneres: string) =>
    TONMARKEN.has(ohneLeerraum(inneres.toLowerCase())) &&
    `Das ist eine Tonmarke der Spracherkennung („${inneres.trim()}"), kein gesprochener Satz.`;
  const [, geklammert = ''] = satz.match(/^\s*[*[({]+([^*\])}]*)[*\])}]+[\s.!?]*$/) ?? [];
  // Who says more than the phrase has said it himself.
  const phrase = STILLE_HALLUZINATIONEN.find(
    (eine) => klein.includes(eine) && inhaltsBegriffe(klein.replace(eine, ' ')).length < 2,
  );
  return (
    marke(geklammert) ||
    marke(klein.replace(/[.!?,;:\s]+$/, '')) ||
    (phrase
      ? `Diesen Satz erfindet die Spracherkennung bei Stille („${phrase}") — er stammt aus ihren Trainingsdaten, nicht aus deiner Aufnahme.`
      : null)
  );
}

/** Why a text holds no speech at all; null if it does. */
export function nurTonmarken(text: string): string | null {
  const saetze = text
    .split(/(?<=[.!?])\s+|[\r\n]+/)
    .map((satz) => satz.trim())
    .filter(Boolean);
  const gruende = saetze.map(tonmarkePruefen);
  return gruende.includes(null) ? null : (gruende[0] ?? null);
}

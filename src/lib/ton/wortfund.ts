import { assetAbdruck, spieltDasselbe } from '../clip/signatur.ts';
import { bereicheOhne } from '../medien/stuecke.ts';
import type { Zeitraum } from '../projekt/plantypen.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { gehoerteClips, type Hoerbereich } from '../sprache/hoerbereiche.ts';
import { quelleZuClipZeit, quellZeitBei } from '../tempo/zeiten.ts';
import { hoerzeiten } from '../untertitel/gesprochen.ts';
import { bezugSuche, gespielteAufnahme } from '../zeitachse/bezug.ts';
import { ueberschneidungSuche } from '../zeitachse/ueberschneidung.ts';
import { clipSpanne } from '../zeitachse/zeitkarte.ts';
import { type Fundstelle, STUMM_RAMPE } from './schimpfwoerter.ts';
import { istHoerbar } from './stumm.ts';
import { stellenImClip, stelleStumm } from './stummstellen.ts';

/** A stretch of a file that was listened to. */
export interface Gehoertes extends Hoerbereich {
  /** The file as it was then, see `assetAbdruck`. */
  abdruck: string;
  stellen: readonly Fundstelle[];
}

/** What a search for listed words has found, by where the files say it: it stays with its words, whatever is cut. */
export interface Wortfund {
  gehoert: readonly Gehoertes[];
  /** Clips that weren't meant. Those that come later are pieces of the meant ones. */
  andere: ReadonlySet<string>;
  /** Whether any word was heard at all. */
  transkript: boolean;
}

interface Sagender {
  clip: Clip;
  stellen: Fundstelle[];
}

/** The same as the timeline plays it now. */
interface Filmfund {
  /** Each spot where it is heard, by time. */
  stellen: (Zeitraum<'film'> & Pick<Fundstelle, 'wort' | 'eintrag'> & { assetId: string })[];
  /** The clips that say any, or hear it, each with those of its file. */
  clips: Sagender[];
  /** Names of the files beside the searched ones that have heard any, such as another microphone's. */
  daneben: string[];
  /** Whether all of them are silent. */
  stumm: boolean;
  /** Whether more is heard by now than somebody has listened to. */
  ungehoert: boolean;
}

/** Seconds of a spot that a cut may leave: nobody understands a word by them. */
const UNVERSTAENDLICH = 0.1;

/** What plays the same moment of a recording beside those clips: another microphone or camera has heard each word, too. */
function mithoerende(sagende: readonly Sagender[], projekt: Projekt): Sagender[] {
  const bezug = bezugSuche(projekt);
  const hoertMit = (clip: Clip, anderer: Clip) => {
    if (clip.id === anderer.id) return false;
    const art = bezug(clip, anderer);
    if (art === 'gleich') return true;
    const zusammen = gespielteAufnahme(projekt, clip) === gespielteAufnahme(projekt, anderer);
    return zusammen && art !== 'versetzt' && art !== 'fremd';
  };
  const zugleich = ueberschneidungSuche(sagende.map((einer) => ({ ...einer, ...clipSpanne(einer.clip) })));
  return projekt.clips.filter(istHoerbar(projekt)).flatMap((anderer) => {
    const gesagte = zugleich(clipSpanne(anderer)).filter(({ clip }) => hoertMit(clip, anderer));
    const stellen = gesagte.flatMap(({ clip, stellen }) => {
      const dort = (zeit: Sekunden<'datei'>) =>
        quellZeitBei(anderer, clip.start + quelleZuClipZeit(clip, zeit) - anderer.start);
      return stellen.map((stelle) => ({ ...stelle, von: dort(stelle.von), bis: dort(stelle.bis) }));
    });
    const eigene = stellenImClip(anderer, stellen);
    return eigene.length ? { clip: anderer, stellen: eigene } : [];
  });
}

/** Where the timeline says what was found, whatever was cut, trimmed or moved since. */
export function fundImFilm({ gehoert, andere }: Wortfund, projekt: Projekt): Filmfund {
  const clips = gehoerteClips(projekt.clips, gehoert, andere).filter(({ muted }) => !muted);
  // What a file said before it was recorded anew is no word of the new one.
  const gueltige = gehoert.filter(({ assetId, abdruck }) =>
    spieltDasselbe(abdruck, assetAbdruck(projekt, assetId)),
  );
  const funde = gueltige.flatMap(({ assetId, stellen }) => {
    const eigene = clips.filter((clip) => clip.assetId === assetId);
    const gesagt = ({ von, bis }: Fundstelle) =>
      eigene.reduce((s, clip) => s + Math.max(0, Math.min(bis, clip.out) - Math.max(von, clip.in)), 0);
    return stellen.flatMap((stelle) => (gesagt(stelle) > UNVERSTAENDLICH ? { ...stelle, assetId } : []));
  });
  const sagende = clips
    .map((clip) => {
      const eigene = funde.filter(({ assetId }) => assetId === clip.assetId);
      return { clip, stellen: stellenImClip(clip, eigene) };
    })
    .filter(({ stellen }) => stellen.length > 0);
  const mitgehoert = new Map(mithoerende(sagende, projekt).map((einer) => [einer.clip.id, einer]));
  const alle = sagende.map(({ clip, stellen }) => {
    const weitere = mitgehoert.get(clip.id)?.stellen ?? [];
    mitgehoert.delete(clip.id);
    return { clip, stellen: [...stellen, ...weitere] };
  });
  const daneben = [...mitgehoert.values()];
  return {
    stellen: funde
      .flatMap((fund) => hoerzeiten([fund], clips).map((zeit) => ({ ...fund, ...zeit })))
      .sort((a, b) => a.von - b.von),
    clips: [...alle, ...daneben],
    daneben: [...new Set(daneben.map(({ clip }) => `„${projekt.assets[clip.assetId!]!.name}"`))],
    stumm: [...alle, ...daneben].every(({ clip, stellen }) =>
      stellen.every((stelle) => stelleStumm(clip, stelle)),
    ),
    ungehoert: clips.some(({ assetId, in: von, out: bis }) => {
      const eigene = gueltige.filter((bereich) => bereich.assetId === assetId);
      return bereicheOhne([{ von, bis }], eigene).length > 0;
    }),
  };
}

const anzahlText = (anzahl: number) => (anzahl === 1 ? 'Eine Stelle' : `${anzahl} Stellen`);

const UNGEHOERT = 'Hier spielt inzwischen mehr, als durchsucht wurde. Such am besten noch einmal.';

/** What a search has given, and what was muted by it. */
export function filterMeldung(
  { gehoert, transkript }: Wortfund,
  { stellen, daneben, stumm, ungehoert }: Filmfund,
): string {
  if (!transkript)
    return 'Ohne Transkript kein Filter: VELMO kann nur stummschalten, was es gehört hat. Erst die Spracherkennung laufen lassen.';
  if (!stellen.length) {
    if (ungehoert) return UNGEHOERT;
    if (gehoert.some((bereich) => bereich.stellen.length)) return 'Keine der Stellen ist noch im Film.';
    return 'Keine Stelle gefunden. Das heißt: keine im Transkript — ein Wort, das die Erkennung verschluckt hat, bleibt hörbar. Der Filter ist eine Hilfe, keine Garantie.';
  }
  const worte = stellen.map(({ wort }) => `„${wort}"`).join(', ');
  const rest = ungehoert ? UNGEHOERT : 'Gefunden wird nur, was im Transkript steht.';
  if (!stumm) return `${anzahlText(stellen.length)} gefunden (${worte}). ${rest}`;
  return (
    `${anzahlText(stellen.length)} stummgeschaltet (${worte}). Das Original ist an der Stelle wirklich still, ` +
    'nicht nur überdeckt — ein Piepton darüber würde das Wort hörbar lassen. ' +
    `${Math.round(1000 * STUMM_RAMPE)} ms Rampe an jeder Kante, damit es nicht klickt. ` +
    `${daneben.length ? `Still ist dort auch, was mitgehört hat: ${daneben.join(', ')}. ` : ''}${rest}`
  );
}

/** What the status line says of muted spots. */
export const stummText = (anzahl: number): string =>
  `${anzahlText(anzahl)} stummgeschaltet — als Keyframes auf der Lautstärke.`;

import { clipMitId } from '../clip/finden.ts';
import { mitTempo } from '../clip/patchen.ts';
import { clipAusschnitt } from '../clip/schneiden.ts';
import { trimmen } from '../clip/trimmen.ts';
import { felderSetzen } from '../projekt/felder.ts';
import type { Clip, Projekt, Spur } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { gleichesTempo } from '../tempo/zeiten.ts';
import { bezugSuche, gespielteAufnahme } from './bezug.ts';
import { aufBild, bilderWeiter } from './bildraster.ts';
import { anderesTempo, gibtTaktVor } from './filmwechsel.ts';
import { freiraum } from './freiraum.ts';
import { trifft } from './mitgehen.ts';
import { ersetzen, type Nachgerueckt } from './nachruecken.ts';
import { clipSpanne } from './zeitkarte.ts';

/** The fields of a clip that say how fast it plays. */
export type Tempofelder = Pick<Partial<Clip>, 'speed' | 'tempoKurve'>;

/** Seconds by which a clip may miss a frame at which it is to end. */
const GENAU = 1e-6;

/** The clip up to the nearest whole frame that its file allows, so that what follows begins with one. */
function bisZumBild({ assets, settings: { fps } }: Projekt, clip: Clip): Clip {
  const ende = clipEnde(clip);
  const enden = [aufBild(ende, fps), bilderWeiter(ende, 0, fps)].map((bild) => ({
    bild,
    neu: trimmen(clip, assets[clip.assetId ?? ''], 'right', bild - ende),
  }));
  return enden.find(({ bild, neu }) => Math.abs(clipEnde(neu) - bild) < GENAU)?.neu ?? clip;
}

/** Whether a curve is the clip's own with other speeds: who shapes it means what he sees of it. */
export const geformt = ({ tempoKurve: alt }: Clip, { tempoKurve: neu }: Tempofelder): boolean =>
  !!alt && !!neu && alt.length === neu.length && alt.every(([position], i) => position === neu[i]![0]);

/** The end of a clip before another tempo cut it, unless somebody has pulled that edge since then. */
const altesEnde = ({ out, tempoEnde }: Clip): Sekunden<'datei'> =>
  tempoEnde?.gekuerzt === out ? tempoEnde.out : out;

/** Tracks with recordings that are out of step with a clip since it has its new tempo. */
function abgehaengte(vorher: Projekt, nachher: Projekt, clip: Clip): Spur[] {
  // Titles and photos are in step with nothing.
  if ((vorher.assets[clip.assetId ?? '']?.kind ?? 'image') === 'image') return [];
  const bezug = bezugSuche(vorher);
  const ausDemTakt = (eines: Clip, anderes: Clip) =>
    trifft([clipSpanne(eines)], anderes) &&
    (!gleichesTempo(eines, anderes) || bezug(eines, anderes) === 'versetzt');
  const alte = new Map(vorher.clips.map((einer) => [einer.id, einer]));
  const neu = clipMitId(nachher.clips, clip.id)!;
  const ids = new Set(
    nachher.clips
      .filter(
        (einer) =>
          einer !== neu &&
          gespielteAufnahme(vorher, einer) === gespielteAufnahme(vorher, clip) &&
          ausDemTakt(neu, einer) &&
          !ausDemTakt(clip, alte.get(einer.id) ?? einer),
      )
      .map(({ trackId }) => trackId),
  );
  return nachher.tracks.filter(({ id }) => ids.has(id));
}

/**
 * Gives a clip another tempo. With `aufruecken` the rest of the film makes room or closes up; else a slower clip ends where
 * the next one begins, as one always does that isn't the film but lies over it. The tempo after that gives its end back.
 */
export function tempoWechseln(
  projekt: Projekt,
  clip: Clip,
  felder: Tempofelder,
  aufruecken: boolean,
): Nachgerueckt & { gekuerzt: boolean; abgehaengt: Spur[] } {
  const neu = { ...clip };
  const ganz = geformt(clip, felder) ? {} : { out: altesEnde(clip), tempoEnde: undefined };
  felderSetzen(neu, mitTempo(clip, { ...felder, ...ganz }));
  const { bis } = freiraum(projekt.clips, clip);
  const rueckt = aufruecken && clip.type === 'media' && gibtTaktVor(projekt, clip);
  const gekuerzt = !rueckt && clipEnde(neu) > bis;
  const stueck = gekuerzt ? clipAusschnitt(neu, 0, bis - neu.start, Number.POSITIVE_INFINITY) : neu;
  if (gekuerzt) stueck.tempoEnde = { out: altesEnde(clip), gekuerzt: stueck.out };
  // At its old tempo it ends where it did.
  const ersatz = new Map([
    [clip.id, [rueckt && anderesTempo(clip, stueck) ? bisZumBild(projekt, stueck) : stueck]],
  ]);
  const ergebnis = ersetzen(projekt, ersatz, rueckt);
  return { ...ergebnis, gekuerzt, abgehaengt: rueckt ? [] : abgehaengte(projekt, ergebnis.projekt, clip) };
}

/*
 * Wraps the model functions for callers that pass a plain progress function or loose strings.
 * Embedding and background calls get their listener turned into a `Wunsch`, while `modelleModul`
 * adds the choice between graphics card and processor. Both of its fallback methods run through
 * `gerechnet`, which returns the value along with the place that really produced it.
 */
import { velmo } from '../bruecke/zugang.ts';
import type { Fortschritt, Wunsch } from '../lib/arbeit.ts';
import { fehlerworte } from '../lib/fehlerworte.ts';
import { FREISTELLEN_STANDARD } from '../lib/freistellen/standard.ts';
import { DATEIEN } from '../lib/modellbestand/dateien.ts';
import type { Freistellung } from '../lib/projekt/stile.ts';
import type { Werk } from '../lib/rechnen/tabelle.ts';
import { type Bildquelle, bildmasse } from '../zeichnen/groesse.ts';
import { freistellen } from '../zeichnen/masken/freistellen.ts';
import { modellBereitstellen } from './bereitstellen.ts';
import * as einbettung from './einbettung.ts';
import * as hintergrund from './hintergrund.ts';
import { gpuDa, mitRueckfall, modellQuelle, rechenwerk } from './werk.ts';

/** The models, for scripts outside the editor. These bring a function that hears how far the work is. */

type Hoerer = ((stand: Fortschritt) => void) | Wunsch;
const alsWunsch = (hoerer?: Hoerer) => (typeof hoerer === 'function' ? { melden: hoerer } : hoerer);

export const einbettungModul = {
  ...einbettung,
  // Stands after the spread so that it replaces the function of the same name; the other exports
  // pass through unchanged.
  satzEinbettungen: (texte: readonly string[], hoerer?: Hoerer) =>
    einbettung.satzEinbettungen(texte, alsWunsch(hoerer)),
};

export const hintergrundModul = {
  ...hintergrund,
  ladeModell: (hoerer?: Hoerer) => hintergrund.ladeModell(alsWunsch(hoerer)),
  ladeObjektModell: (hoerer?: Hoerer) => hintergrund.ladeObjektModell(alsWunsch(hoerer)),
  maskeNachVerfahren(
    bild: Bildquelle,
    verfahren: Freistellung['verfahren'],
    werte?: Partial<Pick<Freistellung, 'toleranz'>>,
  ) {
    // Order matters: `werte` may replace the defaults, but `verfahren` comes last and wins.
    // Softness and trimming start at 0 instead of their standard values.
    const kiMaske = { ...FREISTELLEN_STANDARD, weichheit: 0, beschnitt: 0, ...werte, verfahren };
    return freistellen({ kiMaske }, bild, bildmasse(bild));
  },
};

/** Does something where it is wished, and tells where it was done in the end. */
async function gerechnet<T>(
  wunsch: Werk,
  tun: (werk: Werk) => Promise<T>,
  ausfall: () => void,
): Promise<{ wert: T; werk: Werk }> {
  // Changed only by the fallback callback, which `mitRueckfall` calls before its second attempt. A
  // wish for 'webgpu' that fails there and succeeds on the processor thus returns werk 'wasm'; if
  // both fail, the promise rejects.
  let werk = wunsch;
  const wert = await mitRueckfall(wunsch, tun, () => {
    werk = 'wasm';
    ausfall();
  });
  return { wert, werk };
}

export const modelleModul = {
  gpuDa,
  modellQuelle,
  /** Only the invisible page computes. */
  istRechner: () => false,
  kannAbgeben: () => velmo !== undefined,
  // Only 'wasm' is taken at its word. Any other wish, 'webgpu' included, follows the settings and
  // the card's state, so it can still end as 'wasm'.
  rechenwerk: async (wunsch?: string): Promise<Werk> => (wunsch === 'wasm' ? 'wasm' : rechenwerk()),
  genauigkeit: (werk: Werk) => DATEIEN['onnx-community/whisper-base'].gewichte[werk],
  // A failure while providing the model becomes a result with `ok: false` and a reason, so callers
  // must look at `ok`.
  modellBereitstellen: async (modell: string, melde?: (text: string) => void) =>
    modellBereitstellen(modell, await rechenwerk(), { melden: ({ text }) => melde?.(text) }).catch(
      (fehler) => ({ ok: false, grund: fehlerworte(fehler) }),
    ),
  mitRueckfall: async <T>(
    wunsch: string,
    laden: (werk: Werk) => Promise<T>,
    melde?: (text: string) => void,
  ) =>
    gerechnet(await modelleModul.rechenwerk(wunsch), laden, () =>
      melde?.('Grafikkarte antwortet nicht – rechne auf dem Prozessor weiter.'),
    ),
  // `da` belongs to `werk` and is used only there. If `tun(da)` fails on 'webgpu', `neu('wasm')`
  // builds another instance and `tun` starts over with it, so `tun` must bear being run twice.
  // With `werk` 'wasm' a failure is passed on at once and `neu` is never called.
  rechneMitRueckfall: <I, T>(
    werk: Werk,
    da: I,
    tun: (instanz: I) => Promise<T>,
    neu: (werk: Werk) => Promise<I>,
    melde?: (text: string) => void,
  ) =>
    gerechnet(
      werk,
      async (wo) => tun(wo === werk ? da : await neu(wo)),
      () => melde?.('Die Grafikkarte ist ausgestiegen – der Rest läuft auf dem Prozessor.'),
    ),
};

import { velmo } from '../bruecke/zugang.ts';
import { Abgebrochen } from '../lib/abbruch.ts';
import { fehlerworte } from '../lib/fehlerworte.ts';

/** How soon a cancel reaches a download, in milliseconds. */
const NACHFRAGEN_MS = 200;

/** The library must not fetch by itself what the user has refused. */
class Abgelehnt extends Error {}

/**
 * Sees to it that a model lies in the model folder before the library loads it; the host fetches what is missing. `melde`
 * hears how far that is. With a `grund` the model isn't whole there: show it, and load what there is. Throws
 * `Abgebrochen` as soon as `abbruch` says so, and a sentence when the user doesn't want the model.
 */
export async function modellBereitstellen(
  modell: string,
  melde?: (text: string) => void,
  abbruch?: () => boolean,
): Promise<{ ok: true } | { ok: false; grund: string }> {
  if (!velmo) return { ok: true };
  const { modellDa, modelleHolen, modelleHolenAbbrechen, onModellFortschritt } = velmo;
  if (await modellDa(modell).catch(() => false)) return { ok: true };
  if (abbruch?.()) throw new Abgebrochen();
  melde?.('Modell wird einmalig geholt…');

  const id = crypto.randomUUID();
  const wache = setInterval(() => {
    if (abbruch?.()) void modelleHolenAbbrechen(id).catch(() => {});
  }, NACHFRAGEN_MS);
  const abmelden = onModellFortschritt((stand) => {
    if (stand.modell === modell && !abbruch?.()) melde?.(stand.text);
  });
  try {
    const ergebnis = await modelleHolen(modell, id);
    if (abbruch?.()) throw new Abgebrochen();
    if (!ergebnis.ok && ergebnis.abgelehnt) throw new Abgelehnt(ergebnis.grund);
    return ergebnis.ok ? { ok: true } : { ok: false, grund: ergebnis.grund };
  } catch (fehler) {
    if (fehler instanceof Abgebrochen || fehler instanceof Abgelehnt) throw fehler;
    return { ok: false, grund: fehlerworte(fehler) };
  } finally {
    clearInterval(wache);
    abmelden();
  }
}

import { velmo } from '../bruecke/zugang.ts';
import { Abgebrochen } from '../lib/abbruch.ts';
import type { Wunsch } from '../lib/arbeit.ts';
import { fehlerworte } from '../lib/fehlerworte.ts';
import type { Werk } from '../lib/rechnen/tabelle.ts';

/** The library must not fetch by itself what the user has refused. */
class Abgelehnt extends Error {}

/**
 * Sees to it that a model lies in the model folder before the library loads it; the host fetches what is missing. With
 * a `grund` the model isn't whole there: show it, and load what there is. Throws `Abgebrochen` once the signal has
 * aborted, and a sentence when the user doesn't want the model.
 */
export async function modellBereitstellen(
  modell: string,
  werk: Werk,
  { signal, melden }: Wunsch = {},
): Promise<{ ok: true } | { ok: false; grund: string }> {
  if (!velmo) return { ok: true };
  const { modellDa, modelleHolen, modelleHolenAbbrechen, onModellFortschritt } = velmo;
  if (await modellDa(modell, werk).catch(() => false)) return { ok: true };
  if (signal?.aborted) throw new Abgebrochen();
  melden?.({ text: 'Modell wird einmalig geholt…', prozent: 0 });

  const id = crypto.randomUUID();
  const abbrechen = () => void modelleHolenAbbrechen(id).catch(() => {});
  signal?.addEventListener('abort', abbrechen);
  const abmelden = onModellFortschritt(({ modell: welches, text, prozent }) => {
    if (welches === modell) melden?.({ text, prozent });
  });
  try {
    const ergebnis = await modelleHolen(modell, id, werk);
    if (signal?.aborted) throw new Abgebrochen();
    if (!ergebnis.ok && ergebnis.abgelehnt) throw new Abgelehnt(ergebnis.grund);
    return ergebnis.ok ? { ok: true } : { ok: false, grund: ergebnis.grund };
  } catch (fehler) {
    if (fehler instanceof Abgebrochen || fehler instanceof Abgelehnt) throw fehler;
    return { ok: false, grund: fehlerworte(fehler) };
  } finally {
    signal?.removeEventListener('abort', abbrechen);
    abmelden();
  }
}

import { begrenzt } from '../begrenzt.ts';
import { istDatensatz } from '../datensatz.ts';
import { type Dienstfehler, FEHLER } from './fehler.ts';
import type { KiVerbrauch } from './kosten.ts';
import type { KiAuftrag, KiErfolg, KiFehlschlag } from './typen.ts';

/** The provider's own address; the user may name another one in its place. */
export const BASIS = 'https://api.openai.com/v1';

/** How the provider's keys begin. */
export const SCHLUESSEL_ANFANG = 'sk-';

/** Only an encrypted line may carry the key. */
export const istSicher = (adresse: string): boolean => /^https:\/\//i.test(adresse);

export const UNSICHER = 'Die Adresse des Dienstes muss mit https:// beginnen.';

/** Most output tokens that a request asks for. */
export const ausgabeGrenze = (grenze?: number): number => begrenzt(grenze || 256, 16, 4096);

/** The JSON that the service gets. */
export function anfrageKoerper(auftrag: KiAuftrag, modell: string): Record<string, unknown> {
  const { anweisung, eingabe, schema, schemaName, grenze } = auftrag;
  return {
    model: modell,
    // The service is asked to keep nothing.
    store: false,
    max_output_tokens: ausgabeGrenze(grenze),
    instructions: anweisung,
    input: eingabe,
    ...(schema && {
      text: { format: { type: 'json_schema', name: schemaName || 'velmi_antwort', strict: true, schema } },
    }),
  };
}

/** A failure with the sentence of its kind. */
export const fehlschlag = (art: Dienstfehler, mehr: Partial<KiFehlschlag> = {}): KiFehlschlag => ({
  ok: false,
  art,
  text: FEHLER[art],
  ...mehr,
});

const liste = (wert: unknown): Record<string, unknown>[] =>
  Array.isArray(wert) ? wert.filter(istDatensatz) : [];

/** The numbers by which a request is paid; null where the service names none that can be. No request is without input. */
function verbrauchAus(usage: unknown): KiVerbrauch | null {
  if (!istDatensatz(usage)) return null;
  const { input_tokens: ein, output_tokens: aus } = usage;
  return Number(ein) > 0 && Number(aus ?? Number.NaN) >= 0 ? usage : null;
}

/** What the service has answered. A refused or unfinished answer is a failure, whatever text it holds. */
export function antwortLesen(text: string, modell: string): KiErfolg | KiFehlschlag {
  let roh: unknown;
  try {
    roh = JSON.parse(text);
  } catch {}
  if (!istDatensatz(roh)) return fehlschlag('schema', { verbrauch: null });

  const verbrauch = verbrauchAus(roh.usage);
  if (roh.status && roh.status !== 'completed')
    return fehlschlag('unvollstaendig', { status2: String(roh.status), verbrauch });
  const teile = liste(roh.output).flatMap(({ content }) => liste(content));
  const absage = teile.find(({ type }) => type === 'refusal');
  if (absage)
    return fehlschlag('abgelehnt', { grund: String(absage.refusal ?? '').slice(0, 200), verbrauch });

  const stuecke = teile.filter(({ type }) => type === 'output_text').map(({ text }) => text ?? '');
  const antwort = typeof roh.output_text === 'string' ? roh.output_text : '';
  const ganz = antwort || stuecke.join('');
  return ganz ? { ok: true, text: ganz, verbrauch, modell } : fehlschlag('schema', { verbrauch });
}

import {
  anfrageKoerper,
  antwortLesen,
  BASIS,
  fehlschlag,
  istSicher,
  UNSICHER,
} from '../../../src/lib/ki/dienst.ts';
import { artAus } from '../../../src/lib/ki/fehler.ts';
import type { KiAuftrag, KiErfolg, KiFehlschlag, KiTestantwort } from '../../../src/lib/ki/typen.ts';
import { textLesen } from '../textlesen.ts';
import type { KiSchluessel } from './schluessel.ts';

const KUERZESTE_MS = 5000;
const UEBLICHE_MS = 90_000;
/** Characters of an answer that are read; one without an end would fill the memory. */
const LAENGSTE_ANTWORT = 20_000_000;

/** How a line breaks that was there; the service may have got the request. */
const ABGERISSEN = new Set([
  'ECONNRESET',
  'EPIPE',
  'ETIMEDOUT',
  'UND_ERR_SOCKET',
  'UND_ERR_HEADERS_TIMEOUT',
  'UND_ERR_BODY_TIMEOUT',
]);

export type KiAnbieter = ReturnType<typeof kiAnbieter>;

/** The only way to the online language model. Address, headers and key are decided here, never by a window. */
export function kiAnbieter(schluessel: Pick<KiSchluessel, 'holen' | 'werte'>) {
  /** One request, never repeated by itself. Every failure is an answer. */
  async function anfragen(auftrag: KiAuftrag): Promise<KiErfolg | KiFehlschlag> {
    const zugang = await schluessel.holen();
    if (!zugang) return fehlschlag('keinSchluessel');
    const werte = await schluessel.werte();
    const basis = (werte.basis || BASIS).replace(/\/+$/, '');
    if (!istSicher(basis)) return fehlschlag('unbekannt', { text: UNSICHER });
    const modell = (auftrag.modell || werte.modell).trim();
    if (!modell) return fehlschlag('modellWeg', { text: 'Kein Modell gewählt.' });

    let antwort: Response | undefined;
    let text: string;
    try {
      antwort = await fetch(`${basis}/responses`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${zugang}` },
        body: JSON.stringify(anfrageKoerper(auftrag, modell)),
        // Whoever is named in a redirect must not get the key.
        redirect: 'manual',
        signal: AbortSignal.timeout(Math.max(KUERZESTE_MS, auftrag.zeitMs || UEBLICHE_MS)),
      });
      text = antwort.body ? await textLesen(antwort.body, LAENGSTE_ANTWORT) : '';
    } catch (fehler) {
      // Only the kind of the failure goes on: its words may hold what was sent.
      const art = artAus(0, '', fehler);
      return fehlschlag(art, { vielleichtBerechnet: art === 'zeit' || ABGERISSEN.has(ursache(fehler)) });
    }
    const { status, ok } = antwort;
    if (ok) return antwortLesen(text, modell);
    const weiter = status >= 300 && status < 400;
    return fehlschlag(artAus(status, text), {
      status,
      ...(weiter && {
        text: 'Die Adresse des Dienstes leitet weiter. Trag in Einstellungen → Velmi-AI die Adresse ein, zu der sie führt.',
      }),
    });
  }

  return {
    anfragen,

    /** A real request, the smallest that proves the key. */
    async testen(modell: string): Promise<KiTestantwort> {
      const antwort = await anfragen({
        modell,
        anweisung: 'Answer with the single word: ok',
        eingabe: 'ping',
        grenze: 16,
        zeitMs: 30_000,
      });
      if (!antwort.ok) return antwort;
      return { ok: true, antwort: antwort.text.trim().slice(0, 40), verbrauch: antwort.verbrauch };
    },
  };
}

/** What the system calls the reason why `fetch` has failed. */
const ursache = (fehler: unknown): string => String((fehler as { cause?: { code?: unknown } }).cause?.code);

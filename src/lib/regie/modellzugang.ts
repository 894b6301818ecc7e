import type { KiFehlerart } from '../ki/fehler.ts';
import type { KiAntwort, KiAuftrag, KiZugangStand } from '../ki/typen.ts';
import { BILDUNTERSCHRIFT_ANWEISUNG, bildunterschriftSchema, type Uebersetzer } from './bildfragen.ts';

/** Questions of a run go to the user's online model, else to the local one, and are counted. */

export interface Modellzugang {
  stand: Pick<KiZugangStand, 'verbunden' | 'modell' | 'freigabe'>;
  anfragen: (auftrag: KiAuftrag) => Promise<KiAntwort>;
}

export interface Nutzungszaehler {
  online: number;
  oertlich: number;
  /** Sentences that nobody has translated. */
  roh: number;
  /** Tokens in and out. */
  markenEin: number;
  markenAus: number;
  /** Dollars. */
  betrag: number;
  betragUnsicher: boolean;
  preisStand: string;
  letzterFehler: KiFehlerart | null;
  letzterFehlerText: string | null;
}

export const neuerZaehler = (): Nutzungszaehler => ({
  online: 0,
  oertlich: 0,
  roh: 0,
  markenEin: 0,
  markenAus: 0,
  betrag: 0,
  betragUnsicher: false,
  preisStand: '',
  letzterFehler: null,
  letzterFehlerText: null,
});

/** Whether texts may go to the online model. */
export const zugangBereit = ({ verbunden, freigabe }: Modellzugang['stand']): boolean =>
  verbunden && freigabe.text;

/** What the user reads while that is so. */
export const ONLINE_SATZ =
  'Bilder und Ton bleiben auf deinem Rechner; Sätze gehen an das Online-Modell, das du verbunden hast.';

export function verbrauchZaehlen(zaehler: Nutzungszaehler, antwort: KiAntwort): void {
  const { verbrauch, kosten } = antwort;
  zaehler.markenEin += Number(verbrauch?.input_tokens) || 0;
  zaehler.markenAus += Number(verbrauch?.output_tokens) || 0;
  if (kosten) {
    zaehler.betrag += kosten.betrag;
    zaehler.preisStand = kosten.preisStand;
    zaehler.betragUnsicher ||= kosten.unsicher;
  }
  if (!antwort.ok) {
    zaehler.letzterFehler = antwort.art;
    zaehler.letzterFehlerText = antwort.text || null;
  }
}

/** Asks a model until it has failed once; then the answers are empty. One that is stuck takes minutes for each question. */
export function bisAusfall(
  fragen: (frage: string) => Promise<string>,
  ausfall: () => void,
): (frage: string) => Promise<string> {
  let ausgefallen = false;
  return async (frage) => {
    if (ausgefallen) return '';
    try {
      return await fragen(frage);
    } catch (grund) {
      ausgefallen = true;
      ausfall();
      throw grund;
    }
  };
}

type Wunschfelder = Pick<KiAuftrag, 'anweisung' | 'schema' | 'schemaName' | 'grenze' | 'zeitMs'>;

/** Asks online, then here; empty when neither has an answer that `lesen` takes. */
function fragenBauen(
  { stand, anfragen }: Modellzugang,
  oertlich: ((frage: string) => Promise<string>) | null,
  zaehler: Nutzungszaehler,
  wunsch: Wunschfelder,
  lesen: (text: string) => string,
): (eingabe: string) => Promise<string> {
  return async (eingabe) => {
    if (zugangBereit(stand)) {
      const antwort = await anfragen({ modell: stand.modell, eingabe, ...wunsch });
      verbrauchZaehlen(zaehler, antwort);
      const text = antwort.ok ? lesen(antwort.text) : '';
      if (text) {
        zaehler.online++;
        return text;
      }
    }
    const text = (await oertlich?.(eingabe).catch(() => ''))?.trim() ?? '';
    if (text) zaehler.oertlich++;
    else zaehler.roh++;
    return text;
  };
}

/** What is longer is no caption: an answer may be one endless word, and each ad would keep it. */
const UNTERSCHRIFT_ZEICHEN = 300;

/** The caption of a structured answer, or the answer itself; what is too long is none. */
function unterschriftLesen(antwort: string): string {
  let text = antwort;
  try {
    const { caption } = JSON.parse(antwort) as { caption?: unknown };
    if (typeof caption === 'string') text = caption;
  } catch {
    // A plain text is an answer, too.
  }
  text = text.trim();
  return text.length <= UNTERSCHRIFT_ZEICHEN && text.split(/\s+/).length <= 28 ? text : '';
}

export const uebersetzerBauen = (
  zugang: Modellzugang,
  oertlich: Uebersetzer | null,
  zaehler: Nutzungszaehler,
): Uebersetzer =>
  fragenBauen(
    zugang,
    oertlich,
    zaehler,
    {
      anweisung: BILDUNTERSCHRIFT_ANWEISUNG,
      schema: bildunterschriftSchema,
      schemaName: 'bildunterschrift',
      grenze: 64,
      zeitMs: 30_000,
    },
    unterschriftLesen,
  );

/** For short free questions. */
export const frageModellBauen = (
  zugang: Modellzugang,
  oertlich: ((frage: string) => Promise<string>) | null,
  zaehler: Nutzungszaehler,
): ((frage: string) => Promise<string>) =>
  fragenBauen(
    zugang,
    oertlich,
    zaehler,
    {
      anweisung: 'Answer briefly and literally. No preamble, no explanation.',
      grenze: 256,
      zeitMs: 45_000,
    },
    (text) => text.trim(),
  );

/** What the models were used for, and what it cost; null when they were not. */
export function zugangVerbrauchText(
  zaehler: Nutzungszaehler,
  rat: Partial<Record<KiFehlerart, string>>,
): string | null {
  const { online, oertlich, roh, betrag, betragUnsicher, preisStand, letzterFehler } = zaehler;
  if (!online && !oertlich && !roh) return null;
  const teile = [
    online && `${online} Sätze über den eigenen Zugang`,
    oertlich && `${oertlich} örtlich`,
    roh && `${roh} unübersetzt`,
  ].filter(Boolean);
  if (online && betrag > 0) {
    const preis = betrag < 0.01 ? 'unter 0,01' : betrag.toFixed(2).replace('.', ',');
    const stand = preisStand ? `, Preisstand ${preisStand}` : '';
    teile.push(`geschätzt ${preis} $${betragUnsicher ? ' (unsicher, siehe unten)' : ''}${stand}`);
  }
  if (letzterFehler) teile.push(`zurückgefallen: ${rat[letzterFehler] ?? letzterFehler}`);
  return teile.join(' · ');
}

/** Five minutes: loading a model takes long, but each file it reads is a sign of life. */
export const STILLE_GRENZE_MS = 300_000;

/** Counted in parts: after the computer has slept, a timer fires at once, though nobody had the time to say anything. */
const TEILE = 10;

interface Wachenwahl {
  grenzeMs?: number;
  /** Stand in for the system's timers. */
  planen?: (tun: () => void, ms: number) => unknown;
  loeschen?: (frist: unknown) => void;
}

type BeiStille = (id: string, grenzeMs: number) => void;

/** Watches jobs for silence, not for their length: each sign of life starts the wait anew. */
export function neueWache({
  grenzeMs = STILLE_GRENZE_MS,
  planen = (tun, ms) => setTimeout(tun, ms).unref(),
  loeschen = (frist) => clearTimeout(frist as NodeJS.Timeout),
}: Wachenwahl = {}) {
  const wachen = new Map<string, { frist: unknown; beiStille: BeiStille }>();

  const stellen = (id: string, beiStille: BeiStille, teile = TEILE) => {
    const vorbei = () => {
      if (teile > 1) return stellen(id, beiStille, teile - 1);
      wachen.delete(id);
      beiStille(id, grenzeMs);
    };
    wachen.set(id, { frist: planen(vorbei, grenzeMs / TEILE), beiStille });
  };
  const ende = (id: string): boolean => {
    loeschen(wachen.get(id)?.frist);
    return wachen.delete(id);
  };
  const beruehren = (id: string) => {
    const wache = wachen.get(id);
    if (!wache) return;
    loeschen(wache.frist);
    stellen(id, wache.beiStille);
  };

  return {
    grenzeMs,
    start: (id: string, beiStille: BeiStille) => {
      if (wachen.has(id)) beruehren(id);
      else stellen(id, beiStille);
    },
    beruehren,
    ende,
    alleBeenden: () => {
      for (const id of [...wachen.keys()]) ende(id);
    },
    offene: () => [...wachen.keys()],
  };
}

/** What the user reads once the language model was ended for its silence. */
export const satzBeiStille = (sekunden: number): string =>
  `Das Sprachmodell hat sich seit ${Math.round(sekunden)} Sekunden nicht mehr gemeldet und wurde beendet. ` +
  'Meist ist dafür zu wenig Arbeitsspeicher frei. Die Analyse läuft ohne seine Stimme weiter.';

/** Difference pictures of a range: what changed, pixel by pixel, from one sampled picture to the next. */
export interface Bewegungsbilder {
  bilder: Uint8Array[];
  /** Columns and rows of each picture. */
  gb: number;
  gh: number;
  /** Samples per second actually taken; a long range gets fewer than were asked for. */
  fps: number;
}

/** Most bytes that the stored pictures take together. */
const GRENZE_BYTES = 60 * 1024 * 1024;

/** Makes a store that keeps the measurements used last, up to a limit; the host has exactly one. */
export function erstelleBewegungsspeicher(grenze: number) {
  // The order of a map is the order of use: what is used moves to its end.
  const eintraege = new Map<string, Bewegungsbilder>();
  let bytes = 0;
  const zaehler = { gerechnet: 0, gespart: 0, geloest: 0 };

  const groesse = ({ bilder, gb, gh }: Bewegungsbilder) => bilder.length * gb * gh;

  function entfernen(schluessel: string): void {
    const alt = eintraege.get(schluessel);
    if (alt && eintraege.delete(schluessel)) bytes -= groesse(alt);
  }

  return {
    /** The stored measurement, which thereby becomes the one used last. */
    holen(schluessel: string): Bewegungsbilder | undefined {
      const eintrag = eintraege.get(schluessel);
      if (!eintrag) return undefined;
      eintraege.delete(schluessel);
      eintraege.set(schluessel, eintrag);
      zaehler.gespart += 1;
      return eintrag;
    },

    /** Keeps a measurement, unless it alone would push out everything else. */
    legen(schluessel: string, eintrag: Bewegungsbilder): void {
      zaehler.gerechnet += 1;
      if (groesse(eintrag) > grenze) return;
      entfernen(schluessel);
      eintraege.set(schluessel, eintrag);
      bytes += groesse(eintrag);
      for (const aeltester of eintraege.keys()) {
        if (bytes <= grenze) break;
        entfernen(aeltester);
        zaehler.geloest += 1;
      }
    },

    /** Streams decoded, requests answered from the store, entries pushed out, and what is held now. */
    zaehlerLesen: () => ({ ...zaehler, eintraege: eintraege.size, bytes }),
  };
}

/** The host's store, which lets a new layout cost a projection instead of a decoding run. */
export const bewegungsspeicher = erstelleBewegungsspeicher(GRENZE_BYTES);

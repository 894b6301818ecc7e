import type { Dateiwahl, Meldung, Ordnerwahl, Sicherwahl } from '../schale.ts';
import type { Systemdialoge } from './dialogform.ts';

/** A dialog that the program would show, as the test driver gets it. */
export type Probefrage =
  | { art: 'oeffnen'; wahl: Dateiwahl }
  | { art: 'sichern'; wahl: Sicherwahl }
  | { art: 'ordner'; wahl: Ordnerwahl }
  | { art: 'melden'; wahl: Meldung };

/**
 * Dialogs that the test driver, which started this process, answers in the user's place.
 * A message that it answers without a number shows its real window.
 */
export function probedialoge(): { dialoge: Systemdialoge; vorweg: (meldung: Meldung) => Promise<unknown> } {
  const wartend = new Map<number, (wert: unknown) => void>();
  let nummer = 0;
  process.on('message', ({ nr, wert }: { nr: number; wert: unknown }) => {
    wartend.get(nr)?.(wert);
    wartend.delete(nr);
  });
  const fragen = (frage: Probefrage) =>
    new Promise<unknown>((fertig) => {
      const nr = ++nummer;
      wartend.set(nr, fertig);
      process.send?.({ nr, ...frage });
    });
  return {
    dialoge: {
      oeffnen: (wahl) => fragen({ art: 'oeffnen', wahl }) as Promise<string[] | null>,
      sichern: (wahl) => fragen({ art: 'sichern', wahl }) as Promise<string | null>,
      // As macOS names a folder.
      ordner: async (wahl) => {
        const wert = (await fragen({ art: 'ordner', wahl })) as string | string[] | null;
        return typeof wert === 'string' ? `${wert}/` : wert;
      },
      melden: async ({ abbruch }) => abbruch,
    },
    vorweg: (meldung) => fragen({ art: 'melden', wahl: meldung }),
  };
}

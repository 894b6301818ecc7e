/*
 * Routes what windows send to handlers that subsystems register by member name. The bridge table
 * turns each name into a kind and a channel, which together key one shared map. Handlers must be
 * registered before a window needs them; requests return or reject, while notices give no answer.
 */
import { TABELLE } from '../../src/bruecke/tabelle.ts';
import { fehlertext } from '../ablage/fehlertext.ts';
import type { Antworten, Notizen } from '../bruecke.ts';
import type { Fenster, Seitendienst } from '../schale/schale.ts';

type Handler = (von: Fenster, ...argumente: unknown[]) => unknown;

/** The one place where requests and notices of the windows are answered. */
export interface Hub extends Seitendienst {
  antworten(teil: Partial<Antworten>): void;
  beachten(teil: Partial<Notizen>): void;
  /** Members of the table that no subsystem answers though it should. */
  luecken(): string[];
}

export function hubBauen(): Hub {
  const handler = new Map<string, Handler>();
  // The kind belongs to the key, so a request and a notice may share a channel name.
  const schluessel = (art: string, kanal: string) => `${art} ${kanal}`;

  const eintragen = (teil: object) => {
    for (const [name, tun] of Object.entries(teil)) {
      const { art, kanal } = TABELLE[name as keyof typeof TABELLE];
      // A duplicate fails at registration instead of silently replacing the first handler.
      if (handler.has(schluessel(art, kanal))) throw new Error(`${name} (${kanal}) hat schon einen Handler.`);
      handler.set(schluessel(art, kanal), tun as Handler);
    }
  };

  // Binds each notice channel to the one kind of window that may send it; requests get no entry.
  const erlaubt = new Map(
    Object.values(TABELLE).flatMap((m) => (m.art === 'notiz' ? [[m.kanal, m.von] as const] : [])),
  );

  return {
    antworten: eintragen,
    beachten: eintragen,

    async anfrage(von, kanal, argumente) {
      if (von.art !== 'editor' && von.art !== 'rechner')
        throw new Error('Dieses Fenster darf nichts anfragen.');
      const tun = handler.get(schluessel('anfrage', kanal));
      if (!tun) throw new Error(`Unbekannte Anfrage: ${kanal}`);
      try {
        return await tun(von, ...argumente);
      } catch (fehler) {
        // The message becomes what fehlertext makes of the error, while the original stays as its
        // cause.
        throw new Error(fehlertext(fehler), { cause: fehler });
      }
    },

    notiz(von, kanal, argumente) {
      if (erlaubt.get(kanal) === von.art) handler.get(schluessel('notiz', kanal))?.(von, ...argumente);
    },

    luecken: () =>
      Object.entries(TABELLE)
        .filter(([, { art, kanal }]) => art === 'anfrage' && !handler.has(schluessel(art, kanal)))
        .map(([name]) => name),
  };
}

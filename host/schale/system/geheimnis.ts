import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import type { Schale } from '../schale.ts';
import { type Schluesselbund, schluesselbund } from './schluesselbund.ts';

const VERFAHREN = 'aes-256-gcm';
const SCHLUESSEL_BYTES = 32;
const ANFANG_BYTES = 12;
const SIEGEL_BYTES = 16;

/** Encrypts with one random key, which the system's keyring keeps for the user. */
export function geheimnisse(bund: Schluesselbund = schluesselbund): Schale['geheimnis'] {
  let bekannt: Buffer | null = null;
  let gesichert: Promise<Buffer> | null = null;

  const lesen = async () => {
    if (bekannt) return bekannt;
    const wert = Buffer.from((await bund.lesen()) ?? '', 'base64');
    if (wert.length === SCHLUESSEL_BYTES) bekannt = wert;
    return bekannt;
  };
  const anlegen = async () => {
    const neuer = randomBytes(SCHLUESSEL_BYTES);
    const wert = neuer.toString('base64');
    await bund.schreiben(wert);
    // Whatever is encrypted with a key that the system hasn't kept is lost at the next start.
    if ((await bund.lesen()) !== wert) throw new Error('Der Schlüsselbund des Systems behält nichts.');
    bekannt = neuer;
    return neuer;
  };

  return {
    moeglich: () =>
      bund.pruefen().then(
        () => true,
        () => false,
      ),

    verschluesseln: async (text) => {
      // Asked for once: two that encrypt side by side must not make a key each.
      gesichert ??= lesen().then((da) => da ?? anlegen());
      const schluessel = await gesichert.catch((fehler) => {
        gesichert = null;
        throw fehler;
      });
      const anfang = randomBytes(ANFANG_BYTES);
      const chiffre = createCipheriv(VERFAHREN, schluessel, anfang);
      const inhalt = Buffer.concat([chiffre.update(text, 'utf8'), chiffre.final()]);
      return Buffer.concat([anfang, chiffre.getAuthTag(), inhalt]);
    },

    entschluesseln: async (bytes) => {
      const schluessel = await lesen();
      if (!schluessel) throw new Error('Der Schlüsselbund des Systems gibt den Schlüssel nicht heraus.');
      const inhalt = ANFANG_BYTES + SIEGEL_BYTES;
      const chiffre = createDecipheriv(VERFAHREN, schluessel, bytes.subarray(0, ANFANG_BYTES), {
        authTagLength: SIEGEL_BYTES,
      });
      chiffre.setAuthTag(bytes.subarray(ANFANG_BYTES, inhalt));
      return chiffre.update(bytes.subarray(inhalt), undefined, 'utf8') + chiffre.final('utf8');
    },
  };
}

import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { erfolgreichRufen, powershell, rufen } from './rufen.ts';

/** The one secret of this program in the keyring of the system. It never stands in a command line. */
export interface Schluesselbund {
  moeglich(): Promise<boolean>;
  /** Null when there is none, or the user doesn't give it out. */
  lesen(): Promise<string | null>;
  schreiben(wert: string): Promise<void>;
}

const DIENST = 'velmo';
const NAME = 'hauptschluessel';

/** A keyring that takes longer to say that it is there won't help. */
const BEDENKZEIT_MS = 5000;

export function schluesselbund(daten: string, system = process.platform): Schluesselbund {
  if (system === 'darwin') return macos;
  return system === 'win32' ? windows(join(daten, `${NAME}.bin`)) : linux;
}

const KENNZEICHEN = ['dienst', DIENST, 'name', NAME];

const linux: Schluesselbund = {
  // Without a running keyring a search fails with words; without a hit it fails silently.
  moeglich: async () => {
    const frage = ['lookup', 'dienst', DIENST, 'name', 'probe'];
    const { fehler } = await rufen('secret-tool', frage, { abbruch: AbortSignal.timeout(BEDENKZEIT_MS) });
    return fehler.trim() === '';
  },
  lesen: async () => {
    const { code, ausgabe } = await rufen('secret-tool', ['lookup', ...KENNZEICHEN]);
    return code === 0 ? ausgabe : null;
  },
  schreiben: async (wert) => {
    await erfolgreichRufen('secret-tool', ['store', '--label=Velmo', ...KENNZEICHEN], { eingabe: wert });
  },
};

const macos: Schluesselbund = {
  moeglich: async () => true,
  lesen: async () => {
    const frage = ['find-generic-password', '-s', DIENST, '-a', NAME, '-w'];
    const { code, ausgabe } = await rufen('security', frage);
    return code === 0 ? ausgabe.trim() : null;
  },
  schreiben: async (wert) => {
    await erfolgreichRufen('security', ['-i'], {
      eingabe: `add-generic-password -U -s ${DIENST} -a ${NAME} -w ${wert}\n`,
    });
  },
};

/** Windows encrypts for the user's account; the result lies in a file. */
function windows(datei: string): Schluesselbund {
  const umwandeln = (richtung: 'Protect' | 'Unprotect', eingabe: string) =>
    erfolgreichRufen(
      ...powershell(
        `Add-Type -AssemblyName System.Security;$b=[Convert]::FromBase64String([Console]::In.ReadToEnd());[Console]::Write([Convert]::ToBase64String([Security.Cryptography.ProtectedData]::${richtung}($b,$null,"CurrentUser")))`,
        {},
        { eingabe },
      ),
    );
  return {
    moeglich: async () => true,
    lesen: async () => {
      const verschluesselt = await readFile(datei, 'utf8').catch(() => null);
      // Nobody can read any more what was encrypted for another account.
      return verschluesselt === null ? null : umwandeln('Unprotect', verschluesselt).catch(() => null);
    },
    schreiben: async (wert) => writeFile(datei, await umwandeln('Protect', wert)),
  };
}

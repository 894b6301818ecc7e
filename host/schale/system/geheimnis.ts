import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Schale } from '../schale.ts';
import { erfolgreichRufen, powershell, rufen } from './rufen.ts';

type Geheimnis = Schale['geheimnis'];

const DIENST = 'velmo';

/** Keeps secrets in the keyring of the system. None of them ever stands in a command line. */
export function geheimnisse(daten: string, system = process.platform): Geheimnis {
  if (system === 'darwin') return schluesselbund;
  return system === 'win32' ? datenschutz(join(daten, 'geheim')) : secretTool;
}

const secretTool: Geheimnis = {
  // Without a running keyring a search fails with words; without a hit it fails silently.
  moeglich: () =>
    rufen('secret-tool', ['lookup', 'dienst', DIENST, 'name', 'probe']).then(
      ({ fehler }) => fehler.trim() === '',
      () => false,
    ),
  lesen: async (name) => {
    const { code, ausgabe } = await rufen('secret-tool', ['lookup', 'dienst', DIENST, 'name', name]);
    return code === 0 ? ausgabe : null;
  },
  schreiben: async (name, wert) => {
    const kennzeichen = ['dienst', DIENST, 'name', name];
    await erfolgreichRufen('secret-tool', ['store', '--label=Velmo', ...kennzeichen], { eingabe: wert });
  },
  loeschen: async (name) => {
    await rufen('secret-tool', ['clear', 'dienst', DIENST, 'name', name]);
  },
};

const schluesselbund: Geheimnis = {
  moeglich: async () => true,
  lesen: async (name) => {
    const { code, ausgabe } = await rufen('security', [
      'find-generic-password',
      '-s',
      DIENST,
      '-a',
      name,
      '-w',
    ]);
    return code === 0 ? Buffer.from(ausgabe.trim(), 'hex').toString() : null;
  },
  schreiben: async (name, wert) => {
    // As hexadecimal digits, so that nothing in it can end the command.
    const hex = Buffer.from(wert).toString('hex');
    await erfolgreichRufen('security', ['-i'], {
      eingabe: `add-generic-password -U -s ${DIENST} -a ${name} -w ${hex}\n`,
    });
  },
  loeschen: async (name) => {
    await rufen('security', ['delete-generic-password', '-s', DIENST, '-a', name]);
  },
};

/** Windows encrypts for the user's account; the result lies in a file. */
function datenschutz(ordner: string): Geheimnis {
  const datei = (name: string) => join(ordner, `${name}.bin`);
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
    lesen: async (name) => {
      const verschluesselt = await readFile(datei(name), 'utf8').catch(() => null);
      if (verschluesselt === null) return null;
      return Buffer.from(await umwandeln('Unprotect', verschluesselt), 'base64').toString();
    },
    schreiben: async (name, wert) => {
      await mkdir(ordner, { recursive: true });
      await writeFile(datei(name), await umwandeln('Protect', Buffer.from(wert).toString('base64')));
    },
    loeschen: (name) => rm(datei(name), { force: true }),
  };
}

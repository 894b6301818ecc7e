import { fehlerworte } from '../../src/lib/fehlerworte.ts';

const SAETZE: Record<string, string> = {
  ENOSPC: 'Auf dem Laufwerk ist kein Platz mehr. Räum dort auf und versuch es noch einmal.',
  EFBIG: 'Dieses Laufwerk nimmt keine Dateien über 4 GB (FAT32). Wähle einen anderen Speicherort.',
  EDQUOT: 'Der Speicherplatz für dieses Konto ist aufgebraucht. Räum auf und versuch es noch einmal.',
  EACCES: 'Für diesen Ort fehlen die Rechte.',
  EPERM: 'Das System erlaubt das an diesem Ort nicht.',
  EROFS: 'Das Laufwerk lässt sich nur lesen.',
  ENOENT: 'Die Datei oder ihr Ordner ist nicht mehr da.',
  ENAMETOOLONG: 'Der Name ist zu lang. Nimm einen kürzeren.',
  EISDIR: 'Dort liegt ein Ordner, keine Datei.',
  EBUSY: 'Ein anderes Programm benutzt die Datei gerade. Schließ es und versuch es noch einmal.',
  EMFILE: 'Es sind zu viele Dateien zugleich offen.',
  EIO: 'Das Laufwerk meldet einen Lesefehler.',
  ENOMEM: 'Der Arbeitsspeicher hat nicht gereicht. Schließ andere Programme und versuch es noch einmal.',
};

/** What the system calls a failure, such as "ENOENT"; other failures have no code. */
export const fehlercode = (fehler: unknown): string | undefined =>
  (fehler as NodeJS.ErrnoException | null)?.code;

/** Whether there was no room for what had to be written; trying again another way helps nothing then. */
export const keinPlatz = (fehler: unknown): boolean => fehlercode(fehler) === 'ENOSPC';

/** A failure of the system that a program or a measurement has told, as if a call of our own had failed. */
export const systemfehler = (code: 'ENOSPC' | 'EFBIG' | 'EIO' | 'ENOMEM'): Error =>
  Object.assign(new Error(SAETZE[code]), { code });

/** The sentence that the user reads for a failure of the disk; other failures keep their own message. */
export function fehlertext(fehler: unknown): string {
  const code = fehlercode(fehler);
  return (code && SAETZE[code]) || fehlerworte(fehler);
}

import { realpath } from 'node:fs/promises';
import { resolve, sep } from 'node:path';
import { nachsehen } from '../dateien/nachsehen.ts';
import { austauschOrdner } from './austausch.ts';
import { type AeUmgebung, erkennen } from './suche.ts';

/** Checks of all that a window wants to have started or handed to a program. Each refuses by failing. */

/** A value as it may stand on a command line. */
export function argPruefen(wert: unknown, was: string, endungen: readonly string[] = []): string {
  const text = String(wert ?? '');
  if (!text.trim()) throw new Error(`${was} fehlt.`);
  if (text.startsWith('-'))
    throw new Error(
      `${was} darf nicht mit „-“ beginnen — das wäre ein Schalter für das gestartete Programm und kein Wert: ${text}`,
    );
  if (/[\r\n\0]/.test(text)) throw new Error(`${was} enthält Steuerzeichen.`);
  if (endungen.length && !endungen.some((endung) => text.toLowerCase().endsWith(endung)))
    throw new Error(`${was} muss auf ${endungen.join(' oder ')} enden: ${text}`);
  return text;
}

/** Where a path really leads; null when that can't be told. */
export const kanonisch = (pfad: string): Promise<string | null> =>
  pfad ? realpath(resolve(pfad)).catch(() => null) : Promise.resolve(null);

/** Whether two paths lead to the same thing that is there. */
export async function gleicherPfad(
  a: string,
  b: string,
  { platt }: Pick<AeUmgebung, 'platt'>,
): Promise<boolean> {
  const [eins, zwei] = await Promise.all([kanonisch(a), kanonisch(b)]);
  if (eins === null || zwei === null) return false;
  return platt === 'win32' ? eins.toLowerCase() === zwei.toLowerCase() : eins === zwei;
}

async function einerVon(pfad: string, pfade: readonly (string | null)[], umgebung: AeUmgebung) {
  for (const einer of pfade) if (einer && (await gleicherPfad(pfad, einer, umgebung))) return true;
  return false;
}

/** Lets only an After Effects pass that the host finds itself. */
export async function pruefeApp(pfad: string, umgebung: AeUmgebung): Promise<void> {
  if (!pfad) throw new Error('Kein After-Effects-Programm angegeben.');
  const gefunden = await erkennen(umgebung);
  const apps = gefunden.map(({ app }) => app);
  if (await einerVon(pfad, apps, umgebung)) return;
  const anzahl = apps.length ? ` (${apps.length} gefunden).` : ' — es wurde keine gefunden.';
  throw new Error(
    `Dieses Programm wird nicht gestartet: ${pfad}. Gestartet wird nur eine After-Effects-Installation, die Velmo selbst auf diesem Rechner gefunden hat${anzahl}`,
  );
}

/** The same for the renderer. */
export async function pruefeRender(pfad: string, umgebung: AeUmgebung): Promise<void> {
  if (!pfad) throw new Error('Kein aerender angegeben.');
  const gefunden = await erkennen(umgebung);
  const renderer = gefunden.map(({ aerender }) => aerender);
  if (await einerVon(pfad, renderer, umgebung)) return;
  throw new Error(
    `Dieses Programm wird nicht gestartet: ${pfad}. Gerendert wird nur mit einem aerender, das zu einer von Velmo gefundenen After-Effects-Installation gehört.`,
  );
}

/** Lets only a script pass that really lies in the exchange folder, and gives its path. */
export async function pruefeSkript(wert: unknown, umgebung: AeUmgebung): Promise<string> {
  const pfad = resolve(argPruefen(wert, 'Das Übergabeskript', ['.jsx', '.js']));
  const basis = await kanonisch(await austauschOrdner('', umgebung).catch(() => ''));
  if (!basis) throw new Error('Der Austauschordner von Velmo ist nicht erreichbar.');
  if (!(await nachsehen(pfad))) throw new Error(`Das Übergabeskript fehlt: ${pfad}`);
  const echt = await kanonisch(pfad);
  if (!echt) throw new Error(`Das Übergabeskript ist nicht lesbar: ${pfad}`);
  if (echt !== basis && !echt.startsWith(basis + sep)) {
    const wohin = echt === pfad ? '' : ` (zeigt auf ${echt})`;
    throw new Error(
      `Dieses Übergabeskript liegt nicht im Austauschordner von Velmo und wird darum nicht übergeben: ${pfad}${wohin}`,
    );
  }
  if (!(await nachsehen(echt))?.isFile())
    throw new Error(`Das Übergabeskript ist keine gewöhnliche Datei: ${pfad}`);
  return pfad;
}

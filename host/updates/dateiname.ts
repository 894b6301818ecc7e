import { win32 } from 'node:path';

/**
 * The file name in what a stranger calls a file: its last component, however folders are written. Null for a name that
 * would lead elsewhere on some system.
 */
export function dateiname(roh: unknown): string | null {
  if (typeof roh !== 'string') return null;
  const name = win32.basename(roh).trim();
  // biome-ignore lint/suspicious/noControlCharactersInRegex: They are what must not pass.
  return /^\.*$|[\u0000-\u001f:]/.test(name) ? null : name;
}

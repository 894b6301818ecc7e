/**
 * Renames, retrying while the file is busy until `geduldMs` (4000 by default) would run out, then
 * rejects with the last error.
 */
export function umbenennen(von: string, nach: string, geduldMs?: number): Promise<void>;

/*
 * Builds the whole archive in memory and writes it in one go. Each entry gives a local header with
 * its data and a matching directory record; the records follow all the data, and the closing
 * record says where they start.
 */
import { writeFileSync } from 'node:fs';
import { crc32 } from 'node:zlib';

const LINK = 0o120777;
const DATEI = 0o100644;
const UNIX = 3;

/** Writes a zip file, also one that no honest tool would make. A content `{ link }` is a symbolic link. */
export function zipSchreiben(pfad: string, inhalt: Record<string, string | Buffer | { link: string }>): void {
  const dateien: Buffer[] = [];
  const verzeichnis: Buffer[] = [];
  let stelle = 0;
  for (const [name, wert] of Object.entries(inhalt)) {
    const istLink = typeof wert === 'object' && 'link' in wert;
    const [titel, daten] = [Buffer.from(name), Buffer.from(istLink ? wert.link : wert)];
    // Version 2.0, names in UTF-8, stored as it is, 1 January 1980.
    const angaben = Buffer.alloc(26);
    angaben.writeUInt16LE(20, 0);
    angaben.writeUInt16LE(0x800, 2);
    angaben.writeUInt16LE(0x21, 8);
    angaben.writeUInt32LE(crc32(daten), 10);
    angaben.writeUInt32LE(daten.length, 14);
    angaben.writeUInt32LE(daten.length, 18);
    angaben.writeUInt16LE(titel.length, 22);

    const ende = Buffer.alloc(14);
    // The mode belongs in the upper half. Both modes have bit 15 set, so the shift gives a
    // negative number, which `writeUInt32LE` would refuse without `>>> 0`.
    ende.writeUInt32LE(((istLink ? LINK : DATEI) << 16) >>> 0, 6);
    ende.writeUInt32LE(stelle, 10);
    verzeichnis.push(Buffer.from([0x50, 0x4b, 1, 2, 20, UNIX]), angaben, ende, titel);
    dateien.push(Buffer.from([0x50, 0x4b, 3, 4]), angaben, titel, daten);
    // Must count exactly the bytes pushed above: a one-letter name with 5 bytes of data takes 4 +
    // 26 + 1 + 5 = 36, where the next header begins.
    stelle += 4 + angaben.length + titel.length + daten.length;
  }
  const schluss = Buffer.alloc(22);
  schluss.writeUInt32LE(0x06054b50, 0);
  schluss.writeUInt16LE(Object.keys(inhalt).length, 8);
  schluss.writeUInt16LE(Object.keys(inhalt).length, 10);
  schluss.writeUInt32LE(Buffer.concat(verzeichnis).length, 12);
  schluss.writeUInt32LE(stelle, 16);
  writeFileSync(pfad, Buffer.concat([...dateien, ...verzeichnis, schluss]));
}

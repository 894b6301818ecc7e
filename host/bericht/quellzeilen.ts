import { readFileSync } from 'node:fs';
import { SourceMap, type SourceMapping } from 'node:module';
import { join } from 'node:path';

/** A place in a built page, as the browser names it in a stack. */
const STELLE = /https?:\/\/[^\s/]+\/([\w./-]+\.js):(\d+):(\d+)/g;

/** The text with lines of the sources in the place of those in built pages, whose names tell nobody anything. */
export function mitQuellzeilen(text: string, seiten: string): string {
  const karten = new Map<string, SourceMap | null>();
  const karte = (datei: string) => {
    if (!karten.has(datei)) karten.set(datei, karteLesen(join(seiten, `${datei}.map`)));
    return karten.get(datei);
  };
  return text.replace(STELLE, (stelle, datei: string, zeile: string, spalte: string) => {
    const ort = datei.includes('..') ? null : karte(datei)?.findEntry(Number(zeile) - 1, Number(spalte) - 1);
    const { originalSource, originalLine } = (ort ?? {}) as Partial<SourceMapping>;
    if (!originalSource || originalLine === undefined) return stelle;
    return `${originalSource.replace(/^(\.\.\/)+/, '')}:${originalLine + 1}`;
  });
}

function karteLesen(pfad: string): SourceMap | null {
  try {
    return new SourceMap(JSON.parse(readFileSync(pfad, 'utf8')));
  } catch {
    return null;
  }
}

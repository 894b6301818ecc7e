/*
 * Gives raw bytes in several encodings to `untertitelText` and checks the text together with
 * whether its encoding had to be guessed. Valid UTF-8 and UTF-16 with a mark expect `geraten` to
 * be false; the other rows fail strict UTF-8 and go on to detection.
 */
import { expect, it } from 'vitest';
import { untertitelText } from './untertiteldatei.ts';

/** Bytes by what a western program would take them for. */
const alt = (text: string) => Buffer.from(text, 'latin1');
const satz = '„Grüße“ – für 5 €…';
/**
 * Begins with the mark ff fe, by which UTF-16 is told. `swap16` changes a buffer in place, so the
 * table swaps a copy.
 */
const utf16 = Buffer.from(`\uFEFF${satz}`, 'utf16le');

it.each<[string, Buffer, string, boolean]>([
  ['UTF-8', Buffer.from(satz), satz, false],
  ['UTF-16', utf16, satz, false],
  ['UTF-16 the other way round', Buffer.from(utf16).swap16(), satz, false],
  ['western', alt('\x84Grüße\x93 \x96 für 5 \x80\x85'), satz, true],
  ['a last letter without a line break', alt('Café'), 'Café', true],
  ['one umlaut', alt('[Tür knallt]'), '[Tür knallt]', true],
  ['Russian', alt('Ïðèâåò, êàê äåëà?'), 'Привет, как дела?', true],
  [
    'Russian after much English',
    alt(`${'Yes.\n'.repeat(20_000)}Ïðèâåò, êàê äåëà?`),
    `${'Yes.\n'.repeat(20_000)}Привет, как дела?`,
    true,
  ],
  [
    'Polish',
    alt('Dziêkujê, wszystko w porz¹dku. Co robisz dzi\x9c wieczorem?'),
    'Dziękuję, wszystko w porządku. Co robisz dziś wieczorem?',
    true,
  ],
  ['Arabic', alt('ãÑÍÈÇ¡ ßíÝ ÍÇáß Çáíæã¿'), 'مرحبا، كيف حالك اليوم؟', true],
])('the letters of a file are right: %s', (_was, bytes, text, geraten) => {
  expect(untertitelText(bytes)).toEqual({ text, geraten });
});

/*
 * Checks that two wordings of a failed allocation both give the sentence about memory, while
 * another failure keeps its own words in brackets.
 */
import { expect, it } from 'vitest';
import { fehlersatz } from './fehlersatz.ts';

it.each([
  ['failed to call OrtRun(). ERROR_CODE: 6, ERROR_MESSAGE: std::bad_alloc', 'zu wenig Arbeitsspeicher'],
  ['Array buffer allocation failed', 'zu wenig Arbeitsspeicher'],
  ['Protobuf parsing failed.', 'Das Bildmodell ließ sich nicht laden. (Protobuf parsing failed.)'],
])('%s', (worte, satz) => {
  expect(fehlersatz('Bildmodell', 'ließ sich nicht laden', new Error(worte))).toContain(satz);
});

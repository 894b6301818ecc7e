/*
 * Checks that berichtMail answers with true or false according to whether the mail program opened,
 * and that a rejection doesn't reach the window.
 */
import { expect, test } from 'vitest';
import type { Programm } from '../programm.ts';
import type { Fenster } from '../schale/schale.ts';
import { berichtAnfragen } from './berichte.ts';

test('the window hears whether a mail program has opened', async () => {
  // The shell consists of mailOeffnen alone, which is all that this handler uses of it.
  const oeffnend = (mailOeffnen: () => Promise<void>) =>
    berichtAnfragen({ schale: { mailOeffnen } } as unknown as Programm).berichtMail!(
      {} as Fenster,
      'Fehler',
      '',
    );
  expect(await oeffnend(() => Promise.resolve())).toBe(true);
  expect(await oeffnend(() => Promise.reject(new Error('xdg-open: no method available')))).toBe(false);
});

/*
 * Joins the settings store with the tabs: values flow out of the store, changes go back through
 * `setze`, and a failed write becomes a sentence.
 */
import { useState } from 'react';
import { useStore } from 'zustand';
import type { Einstellungswerte } from '../../lib/einstellungen/typen.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { einstellungenSchreiben, einstellungsStore } from '../programm/einstellungsstand.ts';
import type { Reiterseite } from './reiterseite.ts';

/** The stored settings; each change counts at once. */
export function useEinstellungsform(): { seite: Reiterseite | null; fehler: string } {
  const werte = useStore(einstellungsStore);
  const [fehler, setFehler] = useState('');

  // Returns nothing to wait for; the next successful write clears the error.
  const setze = (neue: Partial<Einstellungswerte>) =>
    void einstellungenSchreiben(neue).then(
      () => setFehler(''),
      (grund) => setFehler(`Die Einstellungen konnten nicht gespeichert werden: ${fehlerworte(grund)}`),
    );

  // Without loaded values there is no `seite`, so callers must handle null.
  return { seite: werte && { werte, setze }, fehler };
}

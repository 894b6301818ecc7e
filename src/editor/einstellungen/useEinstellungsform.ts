import { useState } from 'react';
import { useStore } from 'zustand';
import type { Einstellungswerte } from '../../lib/einstellungen/typen.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { einstellungenSchreiben, einstellungsStore } from '../programm/einstellungsstand.ts';
import { editorStore } from '../store/store.ts';

/** The settings as this screen shows them: what is stored, and over it what was changed here. */
export function useEinstellungsform() {
  const stand = useStore(einstellungsStore);
  const [entwurf, setEntwurf] = useState<Partial<Einstellungswerte>>({});
  const [fehler, setFehler] = useState('');

  const setze = (werte: Partial<Einstellungswerte>) => setEntwurf((alt) => ({ ...alt, ...werte }));

  /** Stores only what was changed here; tells whether that went well. */
  async function speichern(): Promise<boolean> {
    try {
      await einstellungenSchreiben(entwurf);
    } catch (grund) {
      setFehler(`Die Einstellungen konnten nicht gespeichert werden: ${fehlerworte(grund)}`);
      return false;
    }
    setFehler('');
    setEntwurf({});
    editorStore.getState().setStatus('Einstellungen gespeichert.');
    return true;
  }

  return {
    seite: stand && { werte: { ...stand, ...entwurf }, entwurf, setze, gespeichert: () => setEntwurf({}) },
    geaendert: Object.keys(entwurf).length > 0,
    fehler,
    speichern,
  };
}

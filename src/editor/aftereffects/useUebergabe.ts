import { useEffect, useRef, useState } from 'react';
import type { AeErgebnis } from '../../lib/aftereffects/typen.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { editorStore } from '../store/store.ts';
import {
  clipAblegen,
  ergebnisEinsetzen,
  ergebnisseSuchen,
  inAfterEffectsOeffnen,
  type Uebergabe,
  type Uebergabestand,
} from './uebergabe.ts';

/** Where the clip is on its way: ready, being handed over, with After Effects, or on its way back. */
export type Uebergabephase = 'bereit' | 'rendert' | 'uebergeben' | 'zurueck';

interface Wunsch {
  mitAlpha: boolean;
  mitTon: boolean;
  /** The program to open it in; without one the user does that himself. */
  app: string | undefined;
}

/** The hand-over of one clip, for as long as its dialog is open. */
export function useUebergabe(clip: Clip, onClose: () => void) {
  const [phase, setPhase] = useState<Uebergabephase>('bereit');
  const [stand, setStand] = useState<Uebergabestand | null>(null);
  const [fehler, setFehler] = useState('');
  const [hinweise, setHinweise] = useState<string[]>([]);
  const [uebergabe, setUebergabe] = useState<Uebergabe | null>(null);
  const [ergebnisse, setErgebnisse] = useState<AeErgebnis[]>([]);
  const abbruch = useRef<AbortController | null>(null);
  useEffect(() => () => abbruch.current?.abort(), []);

  /** Does something that takes its time; a failure is a sentence in the dialog. */
  async function tun(waehrend: Uebergabephase, nachFehler: Uebergabephase, arbeit: () => Promise<void>) {
    setPhase(waehrend);
    setFehler('');
    setHinweise([]);
    try {
      await arbeit();
      setPhase('uebergeben');
    } catch (grund) {
      if (!abbruch.current?.signal.aborted) setFehler(fehlerworte(grund));
      setPhase(nachFehler);
    } finally {
      abbruch.current = null;
      setStand(null);
    }
  }

  const aeUebergeben = ({ app, ...form }: Wunsch) =>
    tun('rendert', 'bereit', async () => {
      abbruch.current = new AbortController();
      const { signal } = abbruch.current;
      const projekt = editorStore.getState().project;
      const neue = await clipAblegen({ projekt, clip, ...form }, { signal, melden: setStand });
      setUebergabe(neue);
      if (app) {
        setStand({ text: 'After Effects wird gestartet …', anteil: null });
        await inAfterEffectsOeffnen(app, neue);
      }
      editorStore.getState().setStatus(`An After Effects übergeben: ${neue.name}`);
    });

  async function suchen() {
    if (!uebergabe) return;
    try {
      const gefunden = await ergebnisseSuchen(uebergabe);
      setErgebnisse(gefunden);
      setFehler(gefunden.length ? '' : 'In dem Ordner liegt noch kein gerendertes Ergebnis.');
    } catch (grund) {
      setFehler(fehlerworte(grund));
    }
  }

  const aeZurueckholen = (ergebnis: AeErgebnis) =>
    tun('zurueck', 'uebergeben', async () => {
      if (!uebergabe) return;
      let gut = true;
      await ergebnisEinsetzen(uebergabe, ergebnis, {
        melden: (text) => setStand({ text, anteil: null }),
        pruefen: (neue) => {
          gut = !neue.length;
          setHinweise(neue);
        },
      });
      // What is wrong with the file has to be read first.
      if (gut) onClose();
    });

  return {
    phase,
    stand,
    fehler,
    hinweise,
    uebergabe,
    ergebnisse,
    aeUebergeben,
    ergebnisseSuchen: suchen,
    aeZurueckholen,
    abbrechen: () => abbruch.current?.abort(),
  };
}

import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import type { AeErgebnis } from '../../lib/aftereffects/typen.ts';
import type { Arbeit } from '../../lib/arbeit.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { filmstand } from '../export/filmstand.ts';
import { type Lauf, type Laufplatz, type Laufschritt, laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';
import {
  type AeUebergabe,
  clipAblegen,
  ergebnisEinsetzen,
  ergebnisseSuchen,
  fruehereUebergabe,
  inAfterEffectsOeffnen,
} from './uebergabe.ts';

/** Where the clip is on its way: ready, being handed over, with After Effects, or on its way back. */
export type Uebergabephase = 'bereit' | 'rendert' | 'uebergeben' | 'zurueck';

interface Wunsch {
  mitAlpha: boolean;
  mitTon: boolean;
  /** The program to open it in; without one the user does that himself. */
  app: string | undefined;
}

/** By clip: a hand-over goes on without its dialog, which finds it again. */
const plaetze = new Map<string, Laufplatz>();

function platzFuer({ id }: Clip): Laufplatz {
  const platz = plaetze.get(id) ?? laufplatz();
  plaetze.set(id, platz);
  return platz;
}

/** The hand-over of one clip as its dialog shows it. */
export function useUebergabe(clip: Clip, onClose: () => void) {
  const platz = platzFuer(clip);
  const { phase: laufphase, text, prozent, lauf } = useStore(platz);
  const [eigene, setPhase] = useState<Uebergabephase>('bereit');
  const laeuft = laufphase === 'laeuft';
  const phase = laeuft && eigene === 'bereit' ? 'rendert' : eigene;
  const [fehler, setFehler] = useState('');
  const [hinweise, setHinweise] = useState<string[]>([]);
  const [uebergabe, setUebergabe] = useState<AeUebergabe | null>(null);
  const [ergebnisse, setErgebnisse] = useState<AeErgebnis[]>([]);

  // Work in After Effects takes hours, in which nobody leaves this window open.
  useEffect(() => {
    let da = !laeuft;
    void fruehereUebergabe(editorStore.getState().project, clip).then(
      async (fruehere) => {
        const gefunden = fruehere ? await ergebnisseSuchen(fruehere) : [];
        if (!da || !fruehere) return;
        setUebergabe(fruehere);
        setErgebnisse(gefunden);
        setPhase((bisher) => (bisher === 'bereit' ? 'uebergeben' : bisher));
      },
      () => {},
    );
    return () => {
      da = false;
    };
  }, [clip, laeuft]);

  /** Does something that takes its time; a failure is a sentence in the dialog. Tells whether it worked. */
  async function tun(
    waehrend: Uebergabephase,
    nachFehler: Uebergabephase,
    was: string,
    arbeit: (arbeit: Arbeit<Laufschritt>, lauf: Lauf) => Promise<void>,
  ): Promise<boolean> {
    setPhase(waehrend);
    setFehler('');
    setHinweise([]);
    const neuer = laufBeginnen({
      was,
      clipIds: [clip.id],
      platz,
      // What is handed over lies in its own folder, where its clip finds it again.
      ueberdauert: waehrend === 'rendert',
      hostFragt: waehrend === 'rendert',
      imFilm: waehrend === 'zurueck',
    });
    await neuer.tun((hilfe) => arbeit(hilfe, neuer));
    const { phase: ende, fehler: satz } = platz.getState();
    setFehler(satz);
    setPhase(ende === 'ergebnis' ? 'uebergeben' : nachFehler);
    return ende === 'ergebnis';
  }

  async function aeUebergeben({ app, ...form }: Wunsch) {
    const projekt = await filmstand(() => editorStore.getState().project, [clip.id]);
    const jetziger = projekt && clipMitId(projekt.clips, clip.id);
    if (!jetziger) return;
    await tun('rendert', 'bereit', 'Die Übergabe', async (arbeit) => {
      const neue = await clipAblegen({ projekt, clip: jetziger, ...form }, arbeit);
      setUebergabe(neue);
      if (app) {
        arbeit.melden({ text: 'After Effects wird gestartet …', prozent: null });
        await inAfterEffectsOeffnen(app, neue);
      }
      editorStore.getState().setStatus(`An After Effects übergeben: ${neue.name}`);
    });
  }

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

  async function aeZurueckholen(ergebnis: AeErgebnis) {
    if (!uebergabe) return;
    let gut = true;
    const pruefen = (neue: string[]) => {
      gut = !neue.length;
      setHinweise(neue);
    };
    const da = await tun('zurueck', 'uebergeben', 'Das Ergebnis aus After Effects', (arbeit, neuer) =>
      ergebnisEinsetzen(uebergabe, ergebnis, pruefen, arbeit, neuer),
    );
    // What is wrong with the file has to be read first.
    if (da && gut) onClose();
  }

  return {
    phase,
    stand: laeuft ? { text, anteil: prozent === null ? null : prozent / 100 } : null,
    fehler,
    hinweise,
    uebergabe,
    ergebnisse,
    aeUebergeben,
    ergebnisseSuchen: suchen,
    aeZurueckholen,
    abbrechen: () => lauf?.abbrechen(),
  };
}

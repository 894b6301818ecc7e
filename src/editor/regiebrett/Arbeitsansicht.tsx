/*
 * Shows a running job: its current step, the time it has taken, an estimate of the rest and the
 * two ways to stop it. The progress comes from the shared run store, the flags for loading and
 * stopping from the draft, so the view can be left and opened again without touching the run. Only
 * the clock is local.
 */
import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { bausteineVon, REGIE_ROLLEN } from '../../lib/regie/bausteine.ts';
import {
  laufzeitText,
  REGIE_SCHRITTE,
  restzeitSchaetzen,
  schrittBeiAnteil,
  schrittZaehlerLesen,
  schrittZaehlerWeg,
} from '../../lib/regie/fortschritt.ts';
import { ONLINE_SATZ } from '../../lib/regie/modellzugang.ts';
import { Fortschrittsbalken } from '../../ui/Fortschrittsbalken.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { useRegieEntwurf } from '../regie/entwurf.ts';
import { regieAnhalten, regiePlatz } from '../regie/generieren.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './RegieBoard.module.css';

/** Milliseconds since the run began; it ticks every second. */
function useLaufzeit(seit: number): number {
  // Passed as a function, so the clock is read once on mount and not on every render.
  const [jetzt, setJetzt] = useState(() => Date.now());
  // The start time isn't needed in here: the effect only moves the clock on, and the difference is
  // taken on each render. So a new start time needs no new timer.
  useEffect(() => {
    const uhr = setInterval(() => setJetzt(Date.now()), 1000);
    return () => clearInterval(uhr);
  }, []);
  // The clock can be up to a second old. If a run begins after the last tick, the difference would
  // be negative until the next one.
  return Math.max(0, jetzt - seit);
}

/** How far the run is. */
export function Arbeitsansicht() {
  const { text, prozent, seit, lauf } = useStore(regiePlatz);
  // From percent to a share, 45 becomes 0.45; a run that reports no percentage counts as 0.
  const anteil = (prozent ?? 0) / 100;
  // Stopping has two stages: once adsAbbruch is set, the first button is locked and a second one
  // appears that aborts the run itself.
  const { adsOnline, adsAbbruch, adsLaedt } = useRegieEntwurf((stand) => stand);
  const bausteine = bausteineVon({ bausteine: useEditor(({ project }) => project.bausteine) });
  const laufzeit = useLaufzeit(seit);
  const schritt = schrittBeiAnteil(anteil);
  // If the text carries a counter, it is taken out of the bar's label and shown in a line of its
  // own; otherwise the text stays as it is.
  const zaehler = schrittZaehlerLesen(text);
  return (
    <div className={styles.arbeit}>
      <h2>Velmi arbeitet</h2>
      <Fortschrittsbalken
        text={(zaehler ? schrittZaehlerWeg(text) : text) || 'Wird vorbereitet…'}
        anteil={anteil}
        rest={
          adsLaedt
            ? 'Nur beim ersten Mal. Danach geht es an dein Material.'
            : `Schritt ${schritt.nr} von ${REGIE_SCHRITTE.length}: ${schritt.name}`
        }
      />
      {zaehler && (
        <Hinweis>
          {zaehler.ist} von {zaehler.gesamt}
        </Hinweis>
      )}
      <Hinweis>
        Läuft seit {laufzeitText(laufzeit)} · {restzeitSchaetzen(laufzeit, anteil).text}
      </Hinweis>
      <Hinweis>
        Material: {REGIE_ROLLEN.map(({ art, name }) => `${name} ${bausteine[art].length}`).join(' · ')}
      </Hinweis>
      <Hinweis>
        {adsOnline ? ONLINE_SATZ : 'Läuft auf deinem Rechner. Nichts wird hochgeladen.'} Du kannst den Bereich
        wechseln — der Auftrag läuft weiter.
      </Hinweis>
      <Knopf disabled={adsAbbruch} onClick={regieAnhalten}>
        {adsAbbruch ? 'Hört nach dieser Aufnahme auf…' : 'Abbrechen — Fertiges bleibt erhalten'}
      </Knopf>
      {adsAbbruch && <Knopf onClick={lauf?.abbrechen}>Sofort aufhören</Knopf>}
    </div>
  );
}

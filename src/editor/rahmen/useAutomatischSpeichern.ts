import { useEffect } from 'react';
import { useStore } from 'zustand';
import { einstellungenLesen, einstellungsStore } from '../programm/einstellungsstand.ts';
import { automatischSpeichern } from '../projekt/speichern.ts';
import { useEditor } from '../store/useEditor.ts';

const SEKUNDEN = 4;

/** Keeps the open project saved, as the settings say; also on the start page, where imports still run. */
export function useAutomatischSpeichern(): void {
  const view = useEditor((stand) => stand.view);
  const sekunden = useStore(einstellungsStore, (stand) =>
    stand?.autoSpeichern === false ? null : stand?.autoSekunden || SEKUNDEN,
  );

  useEffect(() => void einstellungenLesen(), []);

  // Whoever leaves the editor finds the project as he left it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: ending and beginning anew saves at once
  useEffect(() => {
    if (sekunden !== null) return automatischSpeichern(sekunden);
  }, [view, sekunden]);
}

import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { velmo } from '../../bruecke/zugang.ts';
import { dialogStore } from '../dialoge.ts';
import { automatischSpeichern } from '../projekt/speichern.ts';
import { useEditor } from '../store/useEditor.ts';

const SEKUNDEN = 4;

/** Keeps the open project saved, as the settings say; also on the start page, where imports still run. */
export function useAutomatischSpeichern(): void {
  const view = useEditor((stand) => stand.view);
  const einstellungenOffen = useStore(dialogStore, ({ offen }) => offen.includes('einstellungen'));
  const [sekunden, setSekunden] = useState<number | null>(SEKUNDEN);

  // Read anew whenever the settings may have changed.
  // biome-ignore lint/correctness/useExhaustiveDependencies: opening and closing them is the reason to read
  useEffect(() => {
    velmo?.settingsGet().then(
      ({ autoSpeichern, autoSekunden }) =>
        setSekunden(autoSpeichern === false ? null : autoSekunden || SEKUNDEN),
      () => {},
    );
  }, [einstellungenOffen]);

  // Whoever leaves the editor finds the project as he left it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: ending and beginning anew saves at once
  useEffect(() => {
    if (sekunden !== null) return automatischSpeichern(sekunden);
  }, [view, sekunden]);
}

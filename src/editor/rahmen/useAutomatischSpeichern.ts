import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { velmo } from '../../bruecke/zugang.ts';
import { dialogStore } from '../dialoge.ts';
import { automatischSpeichern } from '../projekt/speichern.ts';
import { useEditor } from '../store/useEditor.ts';

const SEKUNDEN = 4;

/** Keeps the open project saved while the editor is shown, as the settings say. */
export function useAutomatischSpeichern(): void {
  const imEditor = useEditor((stand) => stand.view === 'editor');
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

  useEffect(() => {
    if (imEditor && sekunden !== null) return automatischSpeichern(sekunden);
  }, [imEditor, sekunden]);
}

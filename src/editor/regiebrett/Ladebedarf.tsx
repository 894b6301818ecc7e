/*
 * Tells before a run which models are still to be downloaded and how large they are. It joins the
 * recordings of the project with the stock of models, and draws nothing if the stock isn't known,
 * downloads are switched off or nothing is missing.
 */
import { useEffect } from 'react';
import { useStore } from 'zustand';
import { groesseText } from '../../lib/medien/text.ts';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { modellbestandLesen, modellbestandStore } from '../modellstand/modellbestand.ts';
import { useEinstellung } from '../programm/einstellungsstand.ts';
import { regieQuellen } from '../regie/generieren.ts';
import { fehlendeFuerLauf } from '../regie/modellbedarf.ts';
import { useEditor } from '../store/useEditor.ts';

/** What the next run will fetch first, with its size. */
export function Ladebedarf() {
  const projekt = useEditor(({ project }) => project);
  const { bestand } = useStore(modellbestandStore);
  // Only an explicit false switches it off; a setting that has no value yet counts as allowed.
  const ausDemNetz = useEinstellung('modelleAusDemNetz') !== false;
  useEffect(() => void modellbestandLesen(), []);
  // Has to stay below the hooks, which must run in the same order on every render.
  if (!bestand?.da || !ausDemNetz) return null;
  const modelle = fehlendeFuerLauf(regieQuellen(projekt), bestand.modelle);
  if (!modelle.length) return null;
  // In megabytes, shown only for two or more models. 80 and 120 give 200, times 1024² is
  // 209,715,200 bytes for the size text.
  const gesamt = modelle.reduce((summe, { mb }) => summe + mb, 0);
  return (
    <Hinweis>
      Beim ersten Mal wird aus dem Netz geladen:{' '}
      {modelle.map(({ name, mb }) => `${name} ${mb} MB`).join(', ')}
      {modelle.length > 1 && ` – zusammen ${groesseText(gesamt * 1024 ** 2)}`}. Danach geht es ohne Internet.
    </Hinweis>
  );
}

import { Suspense, useEffect, useState } from 'react';
import { useStore } from 'zustand';
import type { Frage } from '../../lib/fragen/frage.ts';
import { Frager } from '../../ui/Frager.tsx';
import { DIALOGE, dialogSchliessen, dialogStore, dialogZeigen } from '../dialoge.ts';
import { frageBeantworten, fragenAbonnieren } from '../store/fragen.ts';

/** What lies over the window: the open dialogs, and over them the open question. */
export function Offenes() {
  const offen = useStore(dialogStore, (stand) => stand.offen);
  const [frage, setFrage] = useState<Frage | null>(null);
  useEffect(() => fragenAbonnieren(setFrage), []);
  return (
    <>
      {offen.map(({ name, format }) => {
        const Dialog = DIALOGE[name];
        return (
          Dialog && (
            <Suspense key={name}>
              <Dialog format={format} zeigen={dialogZeigen} onClose={() => dialogSchliessen(name)} />
            </Suspense>
          )
        );
      })}
      <Frager frage={frage} onAntwort={frageBeantworten} />
    </>
  );
}

import { Suspense, useEffect, useState } from 'react';
import { useStore } from 'zustand';
import type { Frage } from '../../lib/fragen/frage.ts';
import { Frager } from '../../ui/Frager.tsx';
import { DIALOGE, type Dialogname, dialogSchliessen, dialogStore, dialogZeigen } from '../dialoge.ts';
import { frageBeantworten, fragenAbonnieren } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import { Auffang } from './Auffang.tsx';

/** What lies over the window: the open dialogs, and over them the open question. */
export function Offenes() {
  const offen = useStore(dialogStore, (stand) => stand.offen);
  const [da, setDa] = useState<readonly Dialogname[]>([]);
  const [frage, setFrage] = useState<Frage | null>(null);
  useEffect(() => fragenAbonnieren(setFrage), []);
  // Each covers those that it finds: two that came at once would keep the keys from each other.
  const naechster = offen.findIndex(({ name }) => !da.includes(name));
  const gezeigte = naechster < 0 ? offen : offen.slice(0, naechster + 1);
  return (
    <>
      {gezeigte.map(({ name, format }) => {
        const Dialog = DIALOGE[name];
        return (
          Dialog && (
            <Auffang key={name} onFehler={() => gescheitert(name)}>
              <Suspense>
                <Dialog format={format} zeigen={dialogZeigen} onClose={() => dialogSchliessen(name)} />
                <Zugegen name={name} setze={setDa} />
              </Suspense>
            </Auffang>
          )
        );
      })}
      <Frager frage={frage} onAntwort={frageBeantworten} />
    </>
  );
}

/** Closes a dialog that has failed: the window behind it goes on. */
function gescheitert(name: Dialogname) {
  dialogSchliessen(name);
  editorStore.getState().setFehler('Dieser Dialog ist hängen geblieben. Dein Projekt ist noch da.');
}

/** Tells that the dialog beside it has been loaded and shows. */
function Zugegen({
  name,
  setze,
}: {
  name: Dialogname;
  setze: (aendern: (da: readonly Dialogname[]) => readonly Dialogname[]) => void;
}) {
  useEffect(() => {
    setze((da) => [...da, name]);
    return () => setze((da) => da.filter((einer) => einer !== name));
  }, [name, setze]);
  return null;
}

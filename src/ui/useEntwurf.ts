import { type ChangeEvent, type KeyboardEvent, useEffect, useRef, useState } from 'react';

type Feld = HTMLInputElement | HTMLTextAreaElement;

/**
 * Text that waits in its field until the user is done: Enter and leaving write it, Escape drops it.
 * It goes to the `schreibe` of the moment it was typed. When a click on another clip has already changed what
 * the field shows, the text still reaches the clip that it was meant for.
 */
export function useEntwurf(wert: string, schreibe: (text: string) => void) {
  const [text, setText] = useState<string | null>(null);
  const offen = useRef<{ text: string; schreibe: (text: string) => void } | null>(null);

  function verwerfen() {
    offen.current = null;
    setText(null);
  }

  function uebernehmen() {
    const entwurf = offen.current;
    verwerfen();
    entwurf?.schreibe(entwurf.text);
  }

  // A field that vanishes while someone types never loses the focus first.
  useEffect(
    () => () => {
      const entwurf = offen.current;
      offen.current = null;
      entwurf?.schreibe(entwurf.text);
    },
    [],
  );

  return {
    verwerfen,
    /** What was typed and isn't written yet. */
    entwurf: text,
    feld: {
      value: text ?? wert,
      onChange: (ereignis: ChangeEvent<Feld>) => {
        offen.current = { text: ereignis.target.value, schreibe };
        setText(ereignis.target.value);
      },
      onBlur: uebernehmen,
      onKeyDown: (ereignis: KeyboardEvent<Feld>) => {
        if (ereignis.nativeEvent.isComposing) return;
        if (ereignis.key === 'Escape') {
          verwerfen();
          // The key has done its work here; a dialog around the field stays open.
          ereignis.stopPropagation();
          ereignis.currentTarget.blur();
        }
        if (ereignis.key === 'Enter' && ereignis.currentTarget instanceof HTMLInputElement) {
          ereignis.currentTarget.blur();
        }
      },
    },
  };
}

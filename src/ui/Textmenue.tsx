import { Popover } from '@base-ui/react/popover';
import { useEffect, useRef, useState } from 'react';
import { TEXTFELD } from './fokus.ts';
import { klassen } from './klassen.ts';
import { Inhalt } from './Menue.tsx';
import schwebend from './schwebend.module.css';

type Feld = HTMLInputElement | HTMLTextAreaElement;

interface Textbefehl {
  text: string;
  kuerzel: string;
  geht: (feld: Feld) => boolean;
  /** Acts on the field that has the focus, as its keys do, so that Ctrl+Z takes it back. */
  tun: () => unknown;
}

const gewaehlt = ({ selectionStart, selectionEnd }: Feld) => selectionStart !== selectionEnd;

const BEFEHLE: readonly Textbefehl[] = [
  {
    text: 'Ausschneiden',
    kuerzel: 'Strg+X',
    geht: (feld) => gewaehlt(feld) && !feld.readOnly,
    tun: () => document.execCommand('cut'),
  },
  { text: 'Kopieren', kuerzel: 'Strg+C', geht: gewaehlt, tun: () => document.execCommand('copy') },
  { text: 'Einfügen', kuerzel: 'Strg+V', geht: (feld) => !feld.readOnly, tun: einfuegen },
  {
    text: 'Alles auswählen',
    kuerzel: 'Strg+A',
    geht: (feld) => feld.value !== '',
    tun: () => document.execCommand('selectAll'),
  },
];

async function einfuegen(): Promise<void> {
  const text = await navigator.clipboard.readText().catch(() => '');
  if (text) document.execCommand('insertText', false, text);
}

interface Stelle {
  feld: Feld;
  /** Where the pointer is, or the caret when a key asked for the menu. */
  ort: { getBoundingClientRect: () => DOMRect };
}

/**
 * The one menu of all text fields in a window. The focus stays in the field: leaving it would write what is
 * half typed, and close a field that only stands for a new name.
 */
export function Textmenue() {
  const [offen, setOffen] = useState(false);
  /** Stays while the menu fades out. */
  const [stelle, setStelle] = useState<Stelle | null>(null);
  const [aktiv, setAktiv] = useState(-1);

  const taste = useRef((_: KeyboardEvent) => {});
  taste.current = (druck) => {
    if (!offen || !stelle) return;
    const richtung = { ArrowDown: 1, ArrowUp: -1 }[druck.key];
    if (!richtung && !['Enter', ' ', 'Escape'].includes(druck.key)) return setOffen(false);
    // These keys are the menu's, not the field's.
    druck.preventDefault();
    druck.stopImmediatePropagation();
    if (richtung) return setAktiv(naechste(stelle.feld, aktiv, richtung));
    if (druck.key !== 'Escape') BEFEHLE[aktiv]?.tun();
    setOffen(false);
  };

  useEffect(() => {
    const oeffnen = (ereignis: MouseEvent) => {
      const feld = ereignis.target instanceof Element && ereignis.target.closest<Feld>(TEXTFELD);
      if (!feld || feld.disabled) return;
      // Neither the browser's menu nor that of the panel around the field.
      ereignis.preventDefault();
      ereignis.stopPropagation();
      const { clientX, clientY } = ereignis;
      setAktiv(-1);
      setStelle({ feld, ort: { getBoundingClientRect: () => new DOMRect(clientX, clientY, 0, 0) } });
      setOffen(true);
    };
    // Before any question can ask for the same keys.
    const gedrueckt = (druck: KeyboardEvent) => taste.current(druck);
    const schliessen = () => setOffen(false);
    window.addEventListener('contextmenu', oeffnen, true);
    window.addEventListener('keydown', gedrueckt, true);
    window.addEventListener('blur', schliessen);
    return () => {
      window.removeEventListener('contextmenu', oeffnen, true);
      window.removeEventListener('keydown', gedrueckt, true);
      window.removeEventListener('blur', schliessen);
    };
  }, []);

  return (
    <Popover.Root open={offen} onOpenChange={setOffen}>
      <Popover.Portal>
        <Popover.Positioner
          className={schwebend.lage}
          // A question has a field too, and stands over everything else that floats.
          style={{ zIndex: 'var(--ebene-hinweis)' }}
          anchor={stelle?.ort}
          side="bottom"
          align="start"
          collisionPadding={8}
        >
          <Popover.Popup
            role="menu"
            className={klassen(schwebend.flaeche, schwebend.liste)}
            initialFocus={false}
            finalFocus={false}
            onMouseDown={(ereignis) => ereignis.preventDefault()}
            onPointerLeave={() => setAktiv(-1)}
          >
            {stelle &&
              BEFEHLE.map((befehl, nr) => {
                const aus = !befehl.geht(stelle.feld);
                return (
                  <button
                    key={befehl.text}
                    type="button"
                    role="menuitem"
                    tabIndex={-1}
                    disabled={aus}
                    className={schwebend.eintrag}
                    data-highlighted={nr === aktiv || undefined}
                    data-disabled={aus || undefined}
                    onPointerMove={() => setAktiv(nr)}
                    onClick={() => {
                      befehl.tun();
                      setOffen(false);
                    }}
                  >
                    <Inhalt eintrag={befehl} />
                  </button>
                );
              })}
          </Popover.Popup>
        </Popover.Positioner>
      </Popover.Portal>
    </Popover.Root>
  );
}

/** The next row that can be chosen, round the ends. */
function naechste(feld: Feld, von: number, richtung: number): number {
  const reihe = BEFEHLE.flatMap(({ geht }, nr) => (geht(feld) ? [nr] : []));
  const stelle = reihe.indexOf(von);
  if (stelle < 0) return (richtung > 0 ? reihe[0] : reihe.at(-1)) ?? -1;
  return reihe[(stelle + richtung + reihe.length) % reihe.length] ?? -1;
}

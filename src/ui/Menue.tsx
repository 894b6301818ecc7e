import { ContextMenu } from '@base-ui/react/context-menu';
import { Menu } from '@base-ui/react/menu';
import { Check, ChevronRight } from 'lucide-react';
import { type KeyboardEvent, type ReactElement, type ReactNode, useState } from 'react';
import { Icon, type IconBild } from './Icon.tsx';
import { klassen } from './klassen.ts';
import styles from './Menue.module.css';
import { rueckfokus } from './rueckfokus.ts';
import schwebend from './schwebend.module.css';

/** One row of a menu. */
export type MenueEintrag =
  | Menueaktion
  | { art: 'haken'; text: string; an: boolean; setze: (an: boolean) => void; kuerzel?: string; aus?: boolean }
  | Menuewahl
  | { art: 'untermenue'; text: string; icon?: IconBild; eintraege: readonly MenueEintrag[]; aus?: boolean }
  | { art: 'titel'; text: string }
  | { art: 'trenner' };

/** Rows of which one is chosen. Unless it `schliesst`, the menu stays open, so that one can try another. */
export interface Menuewahl {
  art: 'wahl';
  wert: string;
  werte: readonly Menuewert[];
  setze: (wert: string) => void;
  schliesst?: boolean;
}

/** One row of a choice. */
interface Menuewert {
  wert: string;
  text: string;
  kuerzel?: string;
  /** Small drawing at the end of the row. */
  bild?: ReactNode;
}

/** A row that does something; without `tun` it shows as unavailable. */
export interface Menueaktion {
  art?: 'aktion';
  text: string;
  tun?: () => void;
  icon?: IconBild;
  /** Label of the keys that do the same. */
  kuerzel?: string;
  aus?: boolean;
  gefahr?: boolean;
  /** Says more, or why the row can't be chosen. */
  tipp?: string;
}

/** A headed column of a wide menu. */
export interface Menuespalte {
  titel: string;
  eintraege: readonly MenueEintrag[];
}

interface MenueProps {
  /** The button that opens the menu. */
  knopf: ReactElement;
  eintraege: readonly MenueEintrag[] | readonly Menuespalte[];
  ausrichtung?: 'start' | 'center' | 'end';
}

/** A menu below a button. */
export function Menue({ knopf, eintraege, ausrichtung = 'start' }: MenueProps) {
  return (
    <Menu.Root modal={false}>
      <Menu.Trigger render={knopf} />
      <Menu.Portal>
        <Menu.Positioner className={schwebend.lage} sideOffset={4} align={ausrichtung} collisionPadding={8}>
          <Flaeche eintraege={eintraege} />
        </Menu.Positioner>
      </Menu.Portal>
    </Menu.Root>
  );
}

interface KontextMenueProps {
  /** The element whose right click opens the menu. */
  children: ReactElement;
  /** The rows, or what makes them from the element under the pointer; no rows, no menu. */
  eintraege: readonly MenueEintrag[] | ((ziel: Element) => readonly MenueEintrag[]);
}

/** A menu at the pointer. One can serve a whole panel, since its rows may depend on what was clicked. */
export function KontextMenue({ children, eintraege }: KontextMenueProps) {
  // Made once for each opening: what was clicked may be gone or new while the menu still stands.
  const [vomZiel, setVomZiel] = useState<readonly MenueEintrag[]>([]);
  return (
    <ContextMenu.Root
      onOpenChange={(offen, oeffnung) => {
        const element = oeffnung.event.target;
        if (!offen || !(element instanceof Element)) return;
        const zeilen = typeof eintraege === 'function' ? eintraege(element) : eintraege;
        if (zeilen.length === 0) oeffnung.cancel();
        else setVomZiel(zeilen);
      }}
    >
      <ContextMenu.Trigger render={children} />
      <ContextMenu.Portal>
        <ContextMenu.Positioner className={schwebend.lage} collisionPadding={8}>
          <Flaeche eintraege={typeof eintraege === 'function' ? vomZiel : eintraege} />
        </ContextMenu.Positioner>
      </ContextMenu.Portal>
    </ContextMenu.Root>
  );
}

function istSpalten(eintraege: MenueProps['eintraege']): eintraege is readonly Menuespalte[] {
  const erster = eintraege[0];
  return erster !== undefined && 'titel' in erster;
}

function Flaeche({ eintraege }: Pick<MenueProps, 'eintraege'>) {
  return (
    <Menu.Popup
      className={klassen(schwebend.flaeche, schwebend.liste, styles.flaeche)}
      finalFocus={rueckfokus}
      onKeyDown={spalteWechseln}
    >
      {istSpalten(eintraege) ? (
        <div className={styles.spalten}>
          {eintraege.map((spalte) => (
            <Menu.Group key={spalte.titel} className={styles.spalte} data-spalte>
              <Menu.GroupLabel className={styles.titel}>{spalte.titel}</Menu.GroupLabel>
              <Zeilen eintraege={spalte.eintraege} />
            </Menu.Group>
          ))}
        </div>
      ) : (
        <Zeilen eintraege={eintraege} />
      )}
    </Menu.Popup>
  );
}

/** Left and right move between the columns of a wide menu, to the row at the same height. */
function spalteWechseln(ereignis: KeyboardEvent<HTMLElement>) {
  const richtung = { ArrowLeft: -1, ArrowRight: 1 }[ereignis.key];
  const jetzt = document.activeElement;
  const spalte = jetzt?.closest('[data-spalte]');
  if (!richtung || !jetzt || !spalte) return;
  const nachbar = richtung < 0 ? spalte.previousElementSibling : spalte.nextElementSibling;
  const zeilen = [...(nachbar?.querySelectorAll<HTMLElement>('[role^=menuitem]') ?? [])];
  const oben = jetzt.getBoundingClientRect().top;
  const abstand = (zeile: HTMLElement) => Math.abs(zeile.getBoundingClientRect().top - oben);
  const naechste = zeilen.sort((a, b) => abstand(a) - abstand(b))[0];
  naechste?.focus();
  ereignis.preventDefault();
}

function Zeilen({ eintraege }: { eintraege: readonly MenueEintrag[] }) {
  // One row with an icon moves the words of all, so that they stay in line.
  const mitZeichen = eintraege.some((e) => e.art === 'haken' || e.art === 'wahl' || ('icon' in e && e.icon));
  return eintraege.map((eintrag, i) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: separators have nothing else, and an open menu keeps its rows
    <Zeile key={i} eintrag={eintrag} leer={mitZeichen ? null : undefined} />
  ));
}

/** `leer` is what stands in place of a missing icon: null keeps its room. */
function Zeile({ eintrag, leer }: { eintrag: MenueEintrag; leer: null | undefined }) {
  switch (eintrag.art) {
    case 'trenner':
      return <Menu.Separator className={styles.trenner} />;
    case 'titel':
      return <div className={styles.titel}>{eintrag.text}</div>;
    case 'haken':
      return (
        <Menu.CheckboxItem
          className={schwebend.eintrag}
          checked={eintrag.an}
          onCheckedChange={eintrag.setze}
          disabled={eintrag.aus}
        >
          <Inhalt eintrag={eintrag} zeichen={eintrag.an ? Check : null} />
        </Menu.CheckboxItem>
      );
    case 'wahl':
      return <Wahl eintrag={eintrag} />;
    case 'untermenue':
      return (
        <Menu.SubmenuRoot>
          <Menu.SubmenuTrigger className={schwebend.eintrag} disabled={eintrag.aus}>
            <Inhalt eintrag={eintrag} zeichen={eintrag.icon ?? leer} />
            <Icon bild={ChevronRight} groesse={14} className={styles.pfeil} />
          </Menu.SubmenuTrigger>
          <Menu.Portal>
            <Menu.Positioner className={schwebend.lage} sideOffset={2} alignOffset={-5} collisionPadding={8}>
              <Flaeche eintraege={eintrag.eintraege} />
            </Menu.Positioner>
          </Menu.Portal>
        </Menu.SubmenuRoot>
      );
    default:
      return (
        <Menu.Item
          className={klassen(schwebend.eintrag, eintrag.gefahr && styles.gefahr)}
          disabled={eintrag.aus || !eintrag.tun}
          onClick={eintrag.tun}
          data-tipp={eintrag.tipp}
        >
          <Inhalt eintrag={eintrag} zeichen={eintrag.icon ?? leer} />
        </Menu.Item>
      );
  }
}

function Wahl({ eintrag: { wert, werte, setze, schliesst } }: { eintrag: Menuewahl }) {
  // The rows were made when the menu opened; what was chosen since is only known here.
  const [gewaehlt, setGewaehlt] = useState(wert);
  return (
    <Menu.RadioGroup
      value={gewaehlt}
      onValueChange={(neu: string) => {
        setGewaehlt(neu);
        setze(neu);
      }}
    >
      {werte.map((einer) => (
        <Menu.RadioItem
          key={einer.wert}
          className={schwebend.eintrag}
          value={einer.wert}
          closeOnClick={schliesst}
        >
          <Inhalt eintrag={einer} zeichen={einer.wert === gewaehlt ? Check : null} />
        </Menu.RadioItem>
      ))}
    </Menu.RadioGroup>
  );
}

/** What stands in a row: its sign, its words and its keys. */
export function Inhalt({
  eintrag,
  zeichen,
}: {
  eintrag: Pick<Menuewert, 'text' | 'kuerzel' | 'bild'>;
  zeichen?: IconBild | null;
}) {
  return (
    <>
      {zeichen !== undefined && <span className={styles.zeichen}>{zeichen && <Icon bild={zeichen} />}</span>}
      <span className={styles.wort}>{eintrag.text}</span>
      {eintrag.kuerzel && <span className={styles.kuerzel}>{eintrag.kuerzel}</span>}
      {eintrag.bild}
    </>
  );
}

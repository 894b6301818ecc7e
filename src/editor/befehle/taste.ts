/** A key that calls a command. A modifier that isn't named may be held or not. */
export interface Taste {
  /** The character as the keyboard gives it, letters in lower case; "Space" and "Digit1" name a key by its place. */
  taste: string;
  /** Control, or Command on a Mac. Of the letters without it, only those of playing also answer while it is held. */
  strg?: true;
  umschalt?: boolean;
  alt?: boolean;
  /** Works, but isn't the label that menus show. */
  still?: true;
}

/** The parts of a key press that decide. */
export type Tastendruck = Pick<KeyboardEvent, 'key' | 'code' | 'ctrlKey' | 'metaKey' | 'shiftKey' | 'altKey'>;

/** Letters that a hand on Control may press all the same: they never change the film. */
const TROTZ_STRG = /^[jkl]$/;

const istBuchstabe = (taste: string) => /^[a-z]$/.test(taste);

function trifft(taste: Taste, druck: Tastendruck, strg: boolean): boolean {
  const zeichen = druck.key.length === 1 ? druck.key.toLowerCase() : druck.key;
  return (
    [zeichen, druck.code].includes(taste.taste) &&
    Boolean(taste.strg) === strg &&
    (taste.umschalt ?? druck.shiftKey) === druck.shiftKey &&
    (taste.alt ?? druck.altKey) === druck.altKey
  );
}

/** The command of a key press: first among the keys with Control, then among the plain ones. */
export function befehlFuer<B extends string>(
  tasten: Iterable<readonly [B, readonly Taste[]]>,
  druck: Tastendruck,
): B | null {
  const alle = [...tasten];
  const mitStrg = druck.ctrlKey || druck.metaKey;
  const finden = (strg: boolean) =>
    alle.find(([, seine]) =>
      seine.some(
        (taste) =>
          trifft(taste, druck, strg) &&
          (strg || !mitStrg || !istBuchstabe(taste.taste) || TROTZ_STRG.test(taste.taste)),
      ),
    )?.[0];
  return (mitStrg && finden(true)) || finden(false) || null;
}

const NAMEN: Record<string, string> = {
  Delete: 'Entf',
  Backspace: 'Rücktaste',
  Escape: 'Esc',
  Home: 'Pos1',
  End: 'Ende',
  Space: 'Leertaste',
  ArrowUp: '↑',
  ArrowDown: '↓',
  ArrowLeft: '←',
  ArrowRight: '→',
  '-': '−',
};

/** The keys as menus and the handbook name them, such as "Strg+Umschalt+Z". */
export function kuerzelText({ taste, strg, umschalt, alt }: Taste): string {
  const zeichen = NAMEN[taste] ?? taste.toUpperCase();
  return [strg && 'Strg', alt && 'Alt', umschalt && 'Umschalt', zeichen].filter(Boolean).join('+');
}

/**
 * Buttons that belong together are one stop of the Tab key; inside, the arrow keys go from one to the next. A group
 * only needs the attribute `data-tabhalt`, and `tastengruppe` where it isn't a list: then it has a name, too. What needs
 * the arrows itself, such as a slider, stays a stop of its own.
 */

/** Makes a group of an element. Whoever only hears the page learns by its name that the arrows lead on. */
export const tastengruppe = (name: string) =>
  ({ 'data-tabhalt': '', role: 'toolbar', 'aria-label': name }) as const;

const GRUPPE = '[data-tabhalt]';
const GLIED = 'button:not([role=tab], [role=radio], [role=combobox])';

/** Buttons that Tab passes over only because another one of their group stands for them. */
const vertreten = new WeakSet<HTMLElement>();
/** Where each group was left. */
const verlassen = new WeakMap<Element, Element>();

const erreichbar = (glied: HTMLElement): boolean =>
  (glied.tabIndex >= 0 || vertreten.has(glied)) && !glied.matches(':disabled') && glied.checkVisibility();

/** The buttons of a group that the keyboard can reach, without those of a group inside. */
function glieder(gruppe: Element): HTMLElement[] {
  return [...gruppe.querySelectorAll<HTMLElement>(GLIED)].filter(
    (glied) => glied.closest(GRUPPE) === gruppe && erreichbar(glied),
  );
}

/** All buttons of the group around this one, itself among them. */
export function nachbarn(element: Element): HTMLElement[] {
  const gruppe = element.closest(GRUPPE);
  return gruppe ? glieder(gruppe) : [];
}

/** Leaves one button of each group to the Tab key. Asked just before it moves, since buttons come, go and rest. */
export function haltestellen(seite: Document): void {
  const jetzt = seite.activeElement;
  for (const gruppe of seite.querySelectorAll(GRUPPE)) {
    const alle = glieder(gruppe);
    const hier = alle.find((glied) => glied === jetzt);
    if (hier) verlassen.set(gruppe, hier);
    const halt = alle.find((glied) => glied === verlassen.get(gruppe)) ?? alle[0];
    for (const glied of alle) {
      if (glied === halt) vertreten.delete(glied);
      else vertreten.add(glied);
      glied.tabIndex = glied === halt ? 0 : -1;
    }
  }
}

/** Where an arrow key leads from a button of a group; null where it isn't the group's. */
export function nachbar(element: Element, taste: string): HTMLElement | null {
  const alle = nachbarn(element);
  const stelle = alle.indexOf(element as HTMLElement);
  if (stelle < 0) return null;
  switch (taste) {
    case 'ArrowLeft':
      return alle[Math.max(0, stelle - 1)]!;
    case 'ArrowRight':
      return alle[Math.min(alle.length - 1, stelle + 1)]!;
    case 'Home':
      return alle[0]!;
    case 'End':
      return alle.at(-1)!;
    case 'ArrowUp':
      return inNaechsterReihe(element, alle, -1);
    case 'ArrowDown':
      return inNaechsterReihe(element, alle, 1);
    default:
      return null;
  }
}

/** The nearest button of the next row up or down. */
function inNaechsterReihe(von: Element, alle: readonly HTMLElement[], richtung: 1 | -1): HTMLElement | null {
  const hier = von.getBoundingClientRect();
  let bestes: HTMLElement | null = null;
  let kleinster = Number.POSITIVE_INFINITY;
  for (const glied of alle) {
    const da = glied.getBoundingClientRect();
    const hoch = richtung > 0 ? da.top - hier.bottom : hier.top - da.bottom;
    // A row's height counts more than any way to the side.
    const weg = hoch * 1000 + Math.abs(da.left - hier.left);
    if (hoch > -1 && weg < kleinster) [bestes, kleinster] = [glied, weg];
  }
  return bestes;
}

import type { Dialog } from '@base-ui/react/dialog';

/**
 * The veil of a dialog also lies over the buttons that minimise and close the window. Whoever clicks there means them,
 * not the dialog: presses the one at that place, and tells whether there was one.
 */
export function fensterknopfDruecken({ reason, event }: Dialog.Root.ChangeEventDetails): boolean {
  if (reason !== 'outside-press' || !('clientX' in event)) return false;
  const knopf = document
    .elementsFromPoint(event.clientX, event.clientY)
    .map((element) => element.closest<HTMLElement>('[data-fensterknopf]'))
    .find((gefunden) => gefunden !== null);
  knopf?.click();
  return knopf !== undefined;
}

/**
 * Brings the text field of the selected title into view, wherever the inspector was scrolled to. With `schreiben` it
 * takes the keys, too, and what is typed replaces the text.
 */
export function titeltextZeigen(schreiben = false): void {
  // The inspector shows a title only after it was selected.
  requestAnimationFrame(() => {
    const feld = document.querySelector<HTMLTextAreaElement>('[data-titeltext]');
    feld?.scrollIntoView({ block: 'nearest' });
    if (schreiben) feld?.select();
  });
}

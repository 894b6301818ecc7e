/**
 * Writes the text of an element that changes all the time. Its text node stays: a new one would make the browser style
 * and lay out half of the window anew.
 */
export function textSchreiben(element: HTMLElement | null, text: string): void {
  const knoten = element?.firstChild;
  if (!(knoten instanceof Text)) element?.replaceChildren(text);
  else if (knoten.data !== text) knoten.data = text;
}

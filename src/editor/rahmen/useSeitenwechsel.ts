import { useEffect, useRef } from 'react';
import { useEditor } from '../store/useEditor.ts';

/** Says where one is: in the window's title, and to those who only hear the page when another one takes its place. */
export function useSeitenwechsel(seite: string): void {
  const name = useEditor(({ project }) => project.name);
  useEffect(() => {
    document.title = seite === 'start' ? 'Velmo' : `${name} – Velmo`;
  }, [seite, name]);

  const vorige = useRef(seite);
  useEffect(() => {
    if (vorige.current === seite) return;
    vorige.current = seite;
    // What had the focus went with its page. A dialog that has opened meanwhile keeps it.
    const haupt = document.querySelector('main');
    if (!haupt || document.activeElement !== document.body) return;
    haupt.tabIndex = -1;
    haupt.focus();
    // Only for now: a click into a panel gives nobody the focus.
    haupt.addEventListener('blur', () => haupt.removeAttribute('tabindex'), { once: true });
  }, [seite]);
}

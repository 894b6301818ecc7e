import { useEffect, useState } from 'react';
import { aufAenderung } from './schriften.ts';

/** Draws a component anew whenever fonts have come or gone. */
export function useSchriften(): void {
  const [, neuZeichnen] = useState({});
  useEffect(() => {
    const ende = aufAenderung(() => neuZeichnen({}));
    return () => void ende();
  }, []);
}

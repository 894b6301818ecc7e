import type { ComponentType } from 'react';
import { SEITEN as ANDERE } from '../seiten.ts';
import { VorlagenSeite } from './VorlagenSeite.tsx';

/** What the tools view shows, from top to bottom. A page that isn't built yet has no line here. */
const SEITEN: Partial<Record<'katalog' | 'vorlagen' | 'handbuch', ComponentType>> = {
  vorlagen: VorlagenSeite,
  handbuch: ANDERE.handbuch,
};

/** All tools of the program, templates and the handbook. */
export function Werkzeugansicht() {
  return Object.entries(SEITEN).map(([name, Inhalt]) => <Inhalt key={name} />);
}

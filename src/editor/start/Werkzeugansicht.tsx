import { SEITEN } from '../seiten.ts';
import { VorlagenSeite } from './VorlagenSeite.tsx';

/** All tools of the program, templates and the handbook. */
export function Werkzeugansicht() {
  return (
    <>
      <SEITEN.katalog />
      <VorlagenSeite />
      <SEITEN.handbuch />
    </>
  );
}

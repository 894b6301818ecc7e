import { FREISTELLEN_STANDARD } from '../../lib/freistellen/standard.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { ladeModell, ladeObjektModell } from '../../modelle/hintergrund.ts';
import { freistellungNeuVersuchen } from '../wiedergabe/freistellung.ts';
import type { Vorbereitungsschritt } from './schritt.ts';

const LADEN = { person: ladeModell, objekt: ladeObjektModell, einfarbig: null };

const ladenFuer = ({ kiMaske }: Clip) =>
  kiMaske?.an ? LADEN[kiMaske.verfahren ?? FREISTELLEN_STANDARD.verfahren] : null;

/**
 * Backgrounds go while the film is made (`filmMalen`). The model comes before: without it no film is begun, and nobody
 * waits for hours only to hear that it is missing.
 */
export const hintergrundSchritt: Vorbereitungsschritt = {
  text: 'Hintergrund wird freigestellt',
  fehler: 'Der Hintergrund ließ sich nicht freistellen',
  zaehlt: 'Clip ',
  betrifft: (clip) => clip.type === 'media' && ladenFuer(clip) !== null,
  async tun(clip, { signal, sagen }) {
    await ladenFuer(clip)!({ signal, melden: ({ text, prozent }) => sagen(text, prozent) });
    freistellungNeuVersuchen();
    return {};
  },
};

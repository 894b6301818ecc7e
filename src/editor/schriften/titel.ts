import type { Clip } from '../../lib/projekt/typen.ts';
import { alleSequenzen } from '../../lib/zeitachse/sequenzen.ts';
import { editorStore } from '../store/store.ts';
import { fehlende, schriftenBereit, titelSchriften } from './schriften.ts';

const titelIn = (clips: readonly Clip[]) =>
  clips.flatMap(({ text, disabled }) => (text && !disabled ? [text] : []));

/** The fonts that titles among some clips ask for and this computer doesn't have. */
export const fehlendeSchriften = (clips: readonly Clip[]): string[] =>
  fehlende(titelIn(clips).map(({ font }) => font));

/** Waits until the titles among some clips can be drawn into a file. */
export const schriftenLaden = async (clips: readonly Clip[]): Promise<void> =>
  void (await titelSchriften(titelIn(clips)).catch(() => {}));

/** Says which fonts are missing as soon as a project opens. Gives the way to end it. */
export function schriftenBeobachten(): () => void {
  return editorStore.subscribe(async ({ projektMarke }, alt) => {
    if (projektMarke === alt.projektMarke) return;
    await schriftenBereit();
    const { project, fuerProjekt, statusMessage, setFehler } = editorStore.getState();
    const namen = fehlendeSchriften(alleSequenzen(project).flatMap(({ clips }) => clips));
    if (namen.length === 0) return;
    fuerProjekt(projektMarke, () =>
      setFehler(
        `${statusMessage} – Schrift fehlt auf diesem Rechner: ${namen.join(', ')}. Die Titel stehen in einer Ersatzschrift da.`,
      ),
    );
  });
}

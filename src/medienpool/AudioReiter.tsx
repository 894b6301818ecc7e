/*
 * Narrows what `useMedien` returns for the search text down to sound files, and hands the same
 * text to the music section below.
 */
import { Gruppe } from './Gruppe.tsx';
import { Medienraster } from './Medienraster.tsx';
import { Musik } from './Musik.tsx';
import { useMedien } from './useMedien.ts';

const KEINE = 'Noch keine Tondatei importiert.';
const ABER_VIDEOS =
  ' Videos stehen im Reiter „Medien“ — ihren Ton trennst du auf der Zeitachse mit „Ton trennen“.';

/** Sound files: those of the project, and the user's own music folder. */
export function AudioReiter({ suche }: { suche: string }) {
  const { imOrdner } = useMedien(suche);
  const toene = imOrdner.filter(({ kind }) => kind === 'audio');
  // Shown only while no sound file is found, so an entry with sound here is of another kind.
  const hinweis = KEINE + (imOrdner.some(({ hasAudio }) => hasAudio) ? ABER_VIDEOS : '');
  return (
    <>
      <Gruppe titel="Im Projekt" hinweis={toene.length ? undefined : hinweis}>
        {toene.length > 0 && <Medienraster medien={toene} />}
      </Gruppe>
      <Musik suche={suche} />
    </>
  );
}

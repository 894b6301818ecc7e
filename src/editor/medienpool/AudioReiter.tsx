import { Knopf } from '../../ui/Knopf.tsx';
import { useEditor } from '../store/useEditor.ts';
import { Gruppe } from './Gruppe.tsx';
import { Medienraster } from './Medienraster.tsx';
import { Musik } from './Musik.tsx';
import { SchimpfwortFilter } from './SchimpfwortFilter.tsx';
import { useMedien } from './useMedien.ts';

const KEINE = 'Noch keine Tondatei importiert.';
const ABER_VIDEOS =
  ' Videos stehen im Reiter „Medien" — ihren Ton trennst du auf der Zeitachse mit „Audio abtrennen".';

/** Sound files: those of the project, and the user's own music folder. Between them, a filter for what clips say. */
export function AudioReiter({ suche }: { suche: string }) {
  const { gefunden, imOrdner } = useMedien(suche);
  const setActiveFolder = useEditor((stand) => stand.setActiveFolder);
  const toene = imOrdner.filter(({ kind }) => kind === 'audio');
  // The folders themselves are on another tab, so the one that hides something has to be named here.
  const verdeckt = gefunden.filter(({ kind }) => kind === 'audio').length - toene.length;
  const hinweis = KEINE + (imOrdner.some(({ hasAudio }) => hasAudio) ? ABER_VIDEOS : '');
  return (
    <>
      <Gruppe
        titel="Im Projekt"
        hinweis={toene.length || verdeckt ? undefined : hinweis}
        knopf={
          verdeckt > 0 && (
            <Knopf groesse="klein" onClick={() => setActiveFolder(null)}>
              {`${verdeckt} in anderen Ordnern zeigen`}
            </Knopf>
          )
        }
      >
        {toene.length > 0 && <Medienraster medien={toene} />}
      </Gruppe>
      <SchimpfwortFilter />
      <Musik suche={suche} />
    </>
  );
}

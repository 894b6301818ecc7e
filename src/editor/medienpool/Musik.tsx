/*
 * Lists the sound files of one folder that is kept in the settings, and imports a single piece by
 * its path on request. Choosing a folder writes the setting; the changed setting then sets off the
 * effect that reads the folder. The search narrows the list already read, without reading the
 * folder again.
 */
import { Music2, Plus } from 'lucide-react';
import { useEffect, useState } from 'react';
import { velmo } from '../../bruecke/zugang.ts';
import { minSek, passtZurSuche } from '../../lib/medien/text.ts';
import type { Musikeintrag } from '../../lib/medien/typen.ts';
import { Fortschrittsbalken } from '../../ui/Fortschrittsbalken.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { importPfade } from '../medien/einlesen.ts';
import { einstellungenSchreiben, useEinstellung } from '../programm/einstellungsstand.ts';
import { Gruppe } from './Gruppe.tsx';
import styles from './Musik.module.css';

/** The user's music folder, from which pieces come into the project one by one. */
export function Musik({ suche }: { suche: string }) {
  const ordner = useEinstellung('musikOrdner') ?? '';
  // null means not read yet and shows the progress bar; an empty list means read, but without
  // sound files. The hint below relies on that difference.
  const [stuecke, setStuecke] = useState<Musikeintrag[] | null>(null);

  useEffect(() => {
    // Each run of the effect has its own flag. The cleanup lowers it when the folder changes or
    // the tab goes, so a slow answer for the former folder can't overwrite the list of the new
    // one.
    let aktuell = true;
    if (ordner)
      velmo?.listMusic(ordner).then(
        (liste) => aktuell && setStuecke(liste),
        () => {},
      );
    return () => {
      aktuell = false;
    };
  }, [ordner]);

  async function waehlen() {
    const neuer = await velmo?.chooseFolder();
    // Choosing the same folder must stop here: the list would be emptied below, but the effect
    // depends on the folder's path and would not run again to fill it.
    if (!neuer || neuer === ordner) return;
    // Emptied before the setting is written, so the old folder's pieces don't stand under the new
    // one while it is being read.
    setStuecke(null);
    await einstellungenSchreiben({ musikOrdner: neuer });
  }

  const passende = stuecke?.filter(({ name }) => passtZurSuche(name, suche));
  return (
    <Gruppe
      titel="Meine Musik"
      hinweis={hinweis(ordner, stuecke, passende)}
      knopf={
        <Knopf groesse="klein" tipp={ordner || undefined} onClick={waehlen}>
          {ordner ? 'Anderer Ordner' : 'Ordner wählen'}
        </Knopf>
      }
    >
      {ordner && !passende && <Fortschrittsbalken anteil={null} text="Ordner wird gelesen" />}
      <ul>
        {passende?.map(({ pfad, name, dauer }) => (
          <li key={pfad} className={styles.stueck}>
            <Icon bild={Music2} className={styles.note} />
            <span className={styles.name} data-tipp={name}>
              {name}
            </span>
            <span className={styles.dauer}>{minSek(dauer)}</span>
            <IconKnopf
              icon={Plus}
              groesse="klein"
              tipp="In das Projekt holen"
              onClick={() => importPfade([pfad])}
            />
          </li>
        ))}
      </ul>
    </Gruppe>
  );
}

/**
 * The order counts: no folder, then an empty folder, then a search without hits. With 40 pieces
 * and none matching, the last case speaks. While the list is null no hint appears, since the
 * progress bar stands there.
 */
function hinweis(ordner: string, alle: Musikeintrag[] | null, passende?: Musikeintrag[]): string | undefined {
  if (!ordner)
    return 'Wähle einmal den Ordner mit deiner Musik — danach steht sie hier immer bereit, ohne dass du sie jedes Mal importieren musst.';
  if (alle?.length === 0) return 'In diesem Ordner liegen keine Tondateien.';
  return passende?.length === 0 ? 'Kein Name enthält den gesuchten Text.' : undefined;
}

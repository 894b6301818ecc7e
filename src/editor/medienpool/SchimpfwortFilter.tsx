/*
 * Finds listed words in the selected clips and offers to mute the places where they occur. The
 * clips and the user's own words go to schimpfwoerterSuchen, and progress, result and run come
 * back through the wortfilter store. The result is matched against the current project on
 * rendering, and that match feeds both the list and the mute button. Muting therefore needs a
 * finished search whose timeline is still the open one.
 */
import { VolumeX } from 'lucide-react';
import { useId, useMemo, useState } from 'react';
import { useStore } from 'zustand';
import { filterMeldung, fundImFilm } from '../../lib/ton/wortfund.ts';
import { zeitMinSek } from '../../lib/zeitachse/zeittext.ts';
import { Fortschrittsbalken } from '../../ui/Fortschrittsbalken.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Textfeld } from '../../ui/Textfeld.tsx';
import { useEditor } from '../store/useEditor.ts';
import { Gruppe } from './Gruppe.tsx';
import styles from './SchimpfwortFilter.module.css';
import { filterbareClips, schimpfwoerterSuchen, stellenStummschalten, wortfilter } from './wortfilter.ts';

const OHNE_CLIP =
  'Erst einen Clip mit Ton auf der Zeitachse anklicken. Der Filter arbeitet an einem Clip, nicht am ganzen Projekt — so sieht man, was er geändert hat.';

const WOANDERS = 'Durchsucht wurde eine andere Zeitachse. Dort stehen die Stellen noch.';

/** Finds listed words in the selected clips and mutes them. */
export function SchimpfwortFilter() {
  const id = useId();
  // Local to the component, so typed words are gone once it unmounts, while the search state in
  // the wortfilter store stays. The raw text is handed on; splitting at commas is not done here.
  const [eigene, setEigene] = useState('');
  const projekt = useEditor(({ project }) => project);
  const auswahl = useEditor(({ selectedClipIds }) => selectedClipIds);
  const { phase, text, prozent, fehler, ergebnis, lauf } = useStore(wortfilter);
  const laeuft = phase === 'laeuft';
  const clips = filterbareClips(projekt, auswahl);
  // Depends on the project as well as the result, so an edit after the search updates the places
  // without listening again.
  const fund = useMemo(() => ergebnis && fundImFilm(ergebnis, projekt), [ergebnis, projekt]);
  const woanders = ergebnis !== null && lauf?.woanders();
  // A result from another timeline yields an empty list even if fund has places. With three places
  // found elsewhere, anzahl is 0, so list and mute button vanish and WOANDERS is shown instead.
  const stellen = (!woanders && fund?.stellen) || [];
  const anzahl = stellen.length;

  // A percentage of 40 becomes a share of 0.4; null is passed on as null and not counted as zero.
  return (
    <Gruppe titel="Schimpfwortfilter" hinweis={clips.length ? undefined : OHNE_CLIP}>
      {clips.length > 0 && (
        <p className={styles.gewaehlt}>
          Gewählt:{' '}
          <b>{clips.length === 1 ? projekt.assets[clips[0]!.assetId!]!.name : `${clips.length} Clips`}</b>
        </p>
      )}
      {clips.length > 0 && (
        <>
          <label className={styles.name} htmlFor={id}>
            Eigene Wörter, mit Komma getrennt (ein Stern am Ende erlaubt Teiltreffer)
          </label>
          <Textfeld id={id} wert={eigene} setze={setEigene} placeholder="z. B. mist, blöd*" />
        </>
      )}
      {laeuft && (
        <Fortschrittsbalken text={text || 'Hört zu…'} anteil={prozent === null ? null : prozent / 100} />
      )}
      <div className={styles.knoepfe}>
        {clips.length > 0 && (
          <Knopf disabled={laeuft} onClick={() => void schimpfwoerterSuchen(clips, eigene)}>
            {laeuft ? 'Hört zu…' : 'Stellen suchen'}
          </Knopf>
        )}
        {laeuft && <Knopf onClick={lauf?.abbrechen}>Stopp</Knopf>}
        {anzahl > 0 && (
          <Knopf icon={VolumeX} onClick={stellenStummschalten}>
            {anzahl === 1 ? 'Stelle stummschalten' : `${anzahl} Stellen stummschalten`}
          </Knopf>
        )}
      </div>
      {fehler && <Hinweis art="fehler">{fehler}</Hinweis>}
      {ergebnis && fund && <Hinweis>{woanders ? WOANDERS : filterMeldung(ergebnis, fund)}</Hinweis>}
      {anzahl > 0 && (
        <ul className={styles.stellen}>
          {stellen.map(({ assetId, von, bis, wort, eintrag }) => (
            <li key={`${assetId} ${von}`}>
              <span>
                {zeitMinSek(von)} – {zeitMinSek(bis)}
              </span>
              <b>„{wort}"</b>
              <span>{eintrag}</span>
            </li>
          ))}
        </ul>
      )}
    </Gruppe>
  );
}

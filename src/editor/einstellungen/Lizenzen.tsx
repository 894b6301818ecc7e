/*
 * Lists the foreign work the program uses, with licence, source and how it gets onto the machine.
 * The list is built anew at each render from the FFmpeg version and the browser's user agent, so
 * it appears at once and is completed when the host has answered.
 */
import { useEffect, useState } from 'react';
import { velmo } from '../../bruecke/zugang.ts';
import { type FremdeArbeit, fremdeArbeit } from './fremdearbeit.ts';
import styles from './Lizenzen.module.css';
import { Einleitung } from './Zeile.tsx';

/**
 * Typed as a Record over the union, so a new way of distribution doesn't compile until it has a
 * label here.
 */
const WEITERGABE: Record<FremdeArbeit['weitergabe'], string> = {
  mitgeliefert: 'mitgeliefert',
  nachgeladen: 'wird nachgeladen',
  'vom-nutzer': 'von dir installiert',
};

/** Whose work the program stands on, and on which terms. */
export function Lizenzen() {
  const [ffmpeg, setFfmpeg] = useState('');
  useEffect(() => {
    // A failed check leaves the version empty, and the list still shows.
    velmo?.systemPruefen().then(
      (antwort) => setFfmpeg((antwort.ok && antwort.ffmpeg.fassung) || ''),
      () => {},
    );
  }, []);
  // The pattern also matches LGPL, as it looks for GPL anywhere in the text. A miss becomes
  // undefined because React would write false out as an attribute value.
  return (
    <>
      <Einleitung>
        Velmo steht auf fremder Arbeit. Hier steht, auf welcher — und unter welchen Bedingungen. Was{' '}
        <strong>mitgeliefert</strong> wird, ist beim Programm dabei; was <strong>nachgeladen</strong> wird,
        holt Velmo erst beim ersten Benutzen aus dem Netz.
      </Einleitung>
      <ul>
        {fremdeArbeit(ffmpeg, navigator.userAgent).map(
          ({ name, fassung, lizenz, weitergabe, wofuer, hinweis, quelle }) => (
            <li key={name} className={styles.eintrag}>
              <div className={styles.kopf}>
                <strong>{name}</strong>
                <span className={styles.fassung}>{fassung}</span>
                <span
                  className={styles.marke}
                  data-wichtig={/GPL|nicht gewerblich/.test(lizenz) || undefined}
                >
                  {lizenz}
                </span>
                <span className={styles.marke}>{WEITERGABE[weitergabe]}</span>
              </div>
              <p>{wofuer}</p>
              {hinweis && <p className={styles.hinweis}>{hinweis}</p>}
              <p className={styles.quelle}>{quelle}</p>
            </li>
          ),
        )}
      </ul>
    </>
  );
}

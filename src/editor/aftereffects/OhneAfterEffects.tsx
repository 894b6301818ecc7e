/*
 * Explains what is left to the user when the search found no After Effects, with a sentence more
 * on Linux and the reason if the search gave one.
 */
import styles from './AeDialog.module.css';
import type { AeFassungen } from './modul.ts';

/** What still works on a computer without After Effects. */
export function OhneAfterEffects({ platt, fehler }: AeFassungen) {
  // Without `fehler` the search itself worked and found nothing, so just the general text appears.
  return (
    <div className={styles.ohne}>
      <p>
        Auf diesem Rechner wurde keine After-Effects-Installation gefunden.
        {platt === 'linux' && ' (Adobe bietet After Effects für Linux gar nicht an.)'}
      </p>
      {fehler && <p>{fehler}</p>}
      <p>
        Velmo kann den Clip trotzdem passend ablegen und das Übergabeskript schreiben – du startest After
        Effects dann selbst und ziehst das Skript über <b>Datei &gt; Skripte &gt; Skriptdatei ausführen</b>{' '}
        hinein.
      </p>
      <p>
        After Effects ist ein kostenpflichtiges Programm von Adobe. Velmos eigene Effekte, Kurven und Motion
        Graphics brauchen es nicht.
      </p>
    </div>
  );
}

import { wertAus } from '../../lib/keyframes/liste.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { editorStore } from '../store/store.ts';
import styles from './Befehlsleiste.module.css';
import {
  ABSCHNITTSBEFEHLE,
  ALLES_WEICH,
  type Kurvenarbeit,
  type Kurvenbefehl,
  PUNKTBEFEHLE,
} from './befehle.ts';
import { abschnittName } from './geometrie/auswahl.ts';
import { kurvenWertText } from './geometrie/felder.ts';

/** Names the chosen segment with its value at the playhead, or says how to choose one. */
function hinweis({ clip, kurven, auswahl }: Kurvenarbeit): string {
  const name = abschnittName(kurven, auswahl);
  const kurve = kurven.find(({ feld }) => feld === auswahl.abschnitt?.feld);
  if (!name || !kurve) return 'Auf eine Kurve klicken, um einen Abschnitt zu wählen.';
  const jetzt = wertAus(kurve.liste, editorStore.getState().playhead - clip.start);
  return `${name} · jetzt ${kurvenWertText(kurve.feld, jetzt)}`;
}

/** What can be done to the chosen segment, to all of them, and to the chosen points. */
export function Befehlsleiste({ arbeit }: { arbeit: Kurvenarbeit }) {
  const knopf = (befehl: Kurvenbefehl) => (
    <Knopf
      key={befehl.name}
      art="still"
      groesse="klein"
      icon={befehl.icon}
      tipp={befehl.tipp}
      disabled={!befehl.moeglich(arbeit)}
      onClick={() => befehl.tun(arbeit)}
    >
      {befehl.name}
    </Knopf>
  );
  return (
    // The drawing keeps the focus, so that the Delete key goes on meaning its points.
    <div
      className={styles.leiste}
      role="toolbar"
      aria-label="Kurven formen"
      data-tabhalt
      onMouseDown={(e) => e.preventDefault()}
    >
      <p className={styles.hinweis}>{hinweis(arbeit)}</p>
      <div className={styles.vorlagen}>{ABSCHNITTSBEFEHLE.map(knopf)}</div>
      <span className={styles.trenner} />
      {knopf(ALLES_WEICH)}
      <span className={styles.trenner} />
      {PUNKTBEFEHLE.map(knopf)}
    </div>
  );
}

/*
 * Mounts a single page that lays the example sections out in a raster, with the window frame below
 * them. Everything renders inside Oberflaeche, whose onReglerzug callback sets or clears data-zug
 * on the body to match the boolean it gets. The host page must hold an element with the id root,
 * because the cast hides a missing one from the type checker.
 */
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import './tokens.css';
import { Felder, Inspektorteile, Knoepfe, Regler, ReiterUndSegmente } from './galerie/Bedienteile.tsx';
import { Dialoge, Fensterrahmen, Menues, Zustaende } from './galerie/Fenster.tsx';
import styles from './galerie/Galerieabschnitt.module.css';
import { Oberflaeche } from './Oberflaeche.tsx';

/** Every control in its states, for those who build with them: `npx vite`, then /ui/galerie.html. */
function Galerie() {
  return (
    <div className={styles.seite}>
      <h1>Bausteine</h1>
      <div className={styles.raster}>
        <Knoepfe />
        <Menues />
        <ReiterUndSegmente />
        <Felder />
        <Regler />
        <Inspektorteile />
        <Dialoge />
        <Zustaende />
      </div>
      <Fensterrahmen />
    </div>
  );
}

createRoot(document.getElementById('root') as HTMLElement).render(
  <StrictMode>
    <Oberflaeche onReglerzug={(zieht) => document.body.toggleAttribute('data-zug', zieht)}>
      <Galerie />
    </Oberflaeche>
  </StrictMode>,
);

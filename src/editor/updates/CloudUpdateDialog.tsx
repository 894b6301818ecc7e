/*
 * Builds the dialog for updates from the net, with one search over the 'gh' way and a second one,
 * folded away on demand, over 'cloud'. The text of both source fields lives here in two useQuelle
 * hooks, so a search gets what stands in the field now, stored or not. Offers, progress and
 * messages live in netzStore, which the searches read for themselves; the dialog only tells that
 * store, through netzZuschauen, that someone is watching. Choosing a file leaves this dialog and
 * hands over by a window event.
 */
import { useEffect, useState } from 'react';
import { FEED, istVergeben } from '../../lib/updates/feed.ts';
import { Dialog } from '../../ui/Dialog.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Haken } from '../../ui/Schalter.tsx';
import type { DialogProps } from '../dialoge.ts';
import { einstellungenSchreiben, useEinstellung } from '../programm/einstellungsstand.ts';
import { gesichert } from '../programm/gesichert.ts';
import { Netzsuche } from './Netzsuche.tsx';
import { netzPruefen, netzZuschauen } from './netz.ts';
import { Quellenfeld, useQuelle } from './Quellenfeld.tsx';
import { Systempruefung } from './Systempruefung.tsx';
import { Updateabschnitt } from './Updateabschnitt.tsx';
import styles from './Updates.module.css';

/** Brings a new version from the net into the program. */
export default function CloudUpdateDialog({ onClose }: DialogProps) {
  // Tested with !== false below, so an unset value shows as switched on, which matches how
  // nachsehen treats it.
  const beimStart = useEinstellung('updateBeimStart');
  // || rather than ??, so that an empty stored address falls back to FEED too. The value is only
  // displayed here; the checks are given the text of the fields instead.
  const feed = useEinstellung('updateFeed') || FEED;
  const repo = useQuelle('ghRepo');
  const manifest = useQuelle('updateQuelle');
  // Taken from the first render only: the section starts open if an address was stored, and
  // emptying the field later doesn't fold it.
  const [mitManifest, setMitManifest] = useState(manifest.text !== '');
  // The function that netzZuschauen returns becomes the cleanup. It marks the dialog as closed,
  // and from then on the end of a load or an installation is told in the status line.
  useEffect(netzZuschauen, []);

  // Events are dispatched synchronously, so onClose has been called before a listener runs. A load
  // in progress goes on, because its state isn't held by this component.
  function ausDatei() {
    onClose();
    window.dispatchEvent(new Event('velmo:update'));
  }

  // The repository may stay empty, so Enter in its field checks regardless. The manifest way needs
  // text that isn't blank, for Enter as well as for its button.
  return (
    <Dialog
      titel="Updates aus dem Netz"
      text="Neue Fassung holen, ohne etwas von Hand herunterzuladen"
      breite={640}
      onClose={onClose}
    >
      <Updateabschnitt titel="Update-Quelle">
        <code className={styles.adresse} data-vergeben={istVergeben(feed)}>
          {feed}
        </code>
        <Hinweis>
          Velmo sieht dort nach, ob eine neuere Fassung bereitsteht, und lädt die Datei, die zu diesem Rechner
          passt – Windows, Mac mit Apple Silicon oder Mac mit Intel. Du musst nichts eintragen und dich
          nirgends anmelden.
        </Hinweis>
        <Haken
          an={beimStart !== false}
          setze={(updateBeimStart) => void gesichert(einstellungenSchreiben({ updateBeimStart }))}
        >
          Beim Programmstart und alle paar Stunden still nachsehen
        </Haken>
        <Netzsuche ausDatei={ausDatei} weg="gh" quelle={repo.text} pruefwort="Jetzt nach Updates sehen" />
      </Updateabschnitt>

      <Updateabschnitt
        titel="Update-Datei vom eigenen PC"
        knopf={<Knopf onClick={ausDatei}>Datei wählen…</Knopf>}
      >
        <Hinweis>
          Geht weiterhin: eine heruntergeladene Setup-Datei (Windows) oder ZIP (Mac) von Hand auswählen.
          Kürzel <b>Strg+U</b> bzw. <b>Cmd+U</b>.
        </Hinweis>
      </Updateabschnitt>

      <Updateabschnitt titel="Für den Übergang: GitHub-Release">
        <Quellenfeld
          {...repo.feld}
          name="GitHub-Repository"
          placeholder="deinname/velmo  (nur nötig, solange noch über GitHub verteilt wird)"
          aufEnter={() => void netzPruefen('gh', repo.text)}
        />
        <Hinweis>
          Findet Velmo unter der Adresse oben nichts, sieht es ersatzweise hier nach. Sobald alle Fassungen
          über die Website kommen, kann das Feld leer bleiben.
        </Hinweis>
      </Updateabschnitt>

      <Updateabschnitt
        titel="Andere Quelle (velmo-update.json)"
        knopf={
          <Knopf aria-expanded={mitManifest} onClick={() => setMitManifest(!mitManifest)}>
            {mitManifest ? 'Ausblenden' : 'Einblenden'}
          </Knopf>
        }
      >
        {mitManifest && (
          <>
            <Quellenfeld
              {...manifest.feld}
              name="Adresse der Update-Datei"
              placeholder="https://… oder ein freigegebener Google-Drive-Ordner"
              aufEnter={() => manifest.text.trim() && void netzPruefen('cloud', manifest.text)}
            />
            <Hinweis>
              Der ältere Weg über eine selbst gepflegte <b>velmo-update.json</b> (eigener Webspace oder Google
              Drive). Bleibt drin, falls du ohne GitHub verteilen willst.
            </Hinweis>
            <Netzsuche
              ausDatei={ausDatei}
              weg="cloud"
              quelle={manifest.text}
              pruefwort="Dort nachsehen"
              aus={!manifest.text.trim()}
            />
          </>
        )}
      </Updateabschnitt>

      <Systempruefung />
    </Dialog>
  );
}

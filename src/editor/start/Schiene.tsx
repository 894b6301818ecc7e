/*
 * Draws the navigation beside the start page from three groups of like buttons. The views come
 * from a shared table and only switch the page's state. The studios leave that state alone and are
 * opened with the format it holds. The entries at the foot open dialogs by name.
 */
import { Clapperboard, CloudDownload, FileDown, MessageSquareWarning, Smartphone } from 'lucide-react';
import type { Arbeitsbereich } from '../../lib/projekt/typen.ts';
import { Icon, type IconBild } from '../../ui/Icon.tsx';
import { dialogZeigen } from '../dialoge.ts';
import { ANSICHTEN } from './ansichten.ts';
import { bereichOeffnen } from './beginnen.ts';
import styles from './Schiene.module.css';
import type { Ansichtname, Seitenprops } from './seite.ts';

/**
 * The order here is the order in the rail. The bereich is also the React key, so it may occur only
 * once.
 */
const BEREICHE: { bereich: Arbeitsbereich; name: string; zusatz: string; icon: IconBild }[] = [
  { bereich: 'shorts', name: 'Shorts', zusatz: 'Studio', icon: Smartphone },
  { bereich: 'regie', name: 'Regie', zusatz: 'Video & Ads', icon: Clapperboard },
];

/** The rail on the left: the views, the studios, and help at its foot. */
export function Schiene({ stand, setze }: Pick<Seitenprops, 'stand' | 'setze'>) {
  // Object.entries widens the keys to string, hence the cast back to Ansichtname; it holds as long
  // as the keys of ANSICHTEN are view names. Only the views pass aktiv, so a studio or a dialog is
  // never marked as the current page.
  return (
    <nav className={styles.schiene} aria-label="Bereiche der Startseite">
      {Object.entries(ANSICHTEN).map(([name, ansicht]) => (
        <Eintrag
          key={name}
          icon={ansicht.icon}
          name={ansicht.name}
          aktiv={name === stand.ansicht}
          onClick={() => setze({ ansicht: name as Ansichtname })}
        />
      ))}
      <h2 className={styles.titel}>Bereiche</h2>
      {BEREICHE.map(({ bereich, name, zusatz, icon }) => (
        <Eintrag
          key={bereich}
          icon={icon}
          name={name}
          zusatz={zusatz}
          tipp={`${name} — ${zusatz}`}
          onClick={() => bereichOeffnen(bereich, stand.format)}
        />
      ))}
      <div className={styles.fuss}>
        <Eintrag
          icon={MessageSquareWarning}
          name="Bericht"
          tipp="Fehler oder Wunsch melden"
          onClick={() => dialogZeigen('bericht')}
        />
        <Eintrag
          icon={CloudDownload}
          name="Updates"
          tipp="Neue Fassung aus dem Netz holen"
          onClick={() => dialogZeigen('cloud')}
        />
        <Eintrag
          icon={FileDown}
          name="Aus Datei"
          tipp="Update aus einer Datei einspielen (Strg+U)"
          onClick={() => dialogZeigen('update')}
        />
      </div>
    </nav>
  );
}

/**
 * What is optional here differs by group: the studios have a zusatz, the views have aktiv, and the
 * views do without a tipp.
 */
interface EintragProps {
  icon: IconBild;
  name: string;
  zusatz?: string;
  tipp?: string;
  aktiv?: boolean;
  onClick: () => void;
}

/**
 * For an entry that isn't active, aria-current is undefined, so the attribute is left out. Screen
 * readers get the current view from it, and the stylesheet can use the same attribute.
 */
function Eintrag({ icon, name, zusatz, tipp, aktiv, onClick }: EintragProps) {
  return (
    <button
      type="button"
      className={styles.eintrag}
      aria-current={aktiv ? 'page' : undefined}
      data-tipp={tipp}
      onClick={onClick}
    >
      <Icon bild={icon} />
      <span>
        {name}
        {zusatz && <small className={styles.zusatz}>{zusatz}</small>}
      </span>
    </button>
  );
}

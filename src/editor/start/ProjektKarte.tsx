/*
 * Shows one recent project as a card that opens it on a click and offers further actions in a
 * menu. Opening goes through the page's oeffnen, the other actions through its tun, which receives
 * the action together with the entry. The card keeps no state of its own: whether it is busy
 * follows from the page's state.
 */
import { Copy, Ellipsis, FolderOpen, Image, ListX, Pencil, SquarePlay, Trash2 } from 'lucide-react';
import type { RecentsEintrag } from '../../lib/einstellungen/typen.ts';
import { minSek } from '../../lib/medien/text.ts';
import { kartenzusatz, seitenLabel, zeitSeit } from '../../lib/start/projektliste.ts';
import { Icon, type IconBild } from '../../ui/Icon.tsx';
import { IconKnopf } from '../../ui/Knopf.tsx';
import { KontextMenue, Menue, type Menueaktion, type MenueEintrag } from '../../ui/Menue.tsx';
import {
  type Kartentat,
  karteAusListe,
  karteDuplizieren,
  karteLoeschen,
  karteUmbenennen,
  karteZeigen,
} from './karten.ts';
import styles from './ProjektKarte.module.css';
import type { Seitenprops } from './seite.ts';

interface ProjektKarteProps extends Pick<Seitenprops, 'projekte' | 'stand' | 'tun' | 'oeffnen'> {
  eintrag: RecentsEintrag;
}

/** A project with its picture. In a list it becomes a row. */
export function ProjektKarte({ eintrag, projekte, stand, tun, oeffnen }: ProjektKarteProps) {
  const { path, name, thumb, dauer, breite, hoehe, zuletzt } = eintrag;
  // Gets the whole list besides the entry; while there is none, an empty one takes its place.
  const zusatz = kartenzusatz(eintrag, projekte ?? []);
  // Builds a menu entry for an action on this project. The action isn't called here but handed to
  // tun.
  const punkt = (text: string, tat: Kartentat, icon: IconBild): Menueaktion => ({
    text,
    icon,
    tun: () => tun(tat, eintrag),
  });
  // One list serves both the context menu and the button with the dots, so the two can't drift
  // apart. The spread on the last entry adds the danger mark to what punkt returns.
  const menue: MenueEintrag[] = [
    { text: 'Öffnen', icon: SquarePlay, tun: () => oeffnen(eintrag) },
    punkt('Umbenennen…', karteUmbenennen, Pencil),
    punkt('Duplizieren', karteDuplizieren, Copy),
    punkt('Im Ordner zeigen', karteZeigen, FolderOpen),
    { art: 'trenner' },
    punkt('Aus der Liste nehmen', karteAusListe, ListX),
    { ...punkt('Löschen…', karteLoeschen, Trash2), gefahr: true },
  ];
  // The menu button stands beside the large button, not inside it, because HTML allows no button
  // within a button. A duration of 0 yields false, which React leaves blank, while its span stays
  // in place. The busy mark compares paths, since names may occur twice.
  return (
    <KontextMenue eintraege={menue}>
      <article className={styles.karte}>
        <button
          type="button"
          className={styles.flaeche}
          data-tipp={path}
          aria-busy={stand.oeffnet === path}
          onClick={() => oeffnen(eintrag)}
        >
          <span className={styles.bild}>
            {thumb ? (
              <>
                <img src={thumb} alt="" className={styles.grund} />
                <img src={thumb} alt="" className={styles.foto} />
              </>
            ) : (
              <Icon bild={Image} groesse={24} />
            )}
          </span>
          <span className={styles.format}>{seitenLabel(breite, hoehe)}</span>
          <span className={styles.laenge}>{dauer > 0 && minSek(dauer)}</span>
          <strong className={styles.name}>{name}</strong>
          {zusatz && <span className={styles.zusatz}>{zusatz}</span>}
          <span className={styles.alter}>{zeitSeit(zuletzt)}</span>
        </button>
        <Menue
          knopf={<IconKnopf icon={Ellipsis} tipp="Mehr (oder Rechtsklick)" className={styles.mehr} />}
          ausrichtung="end"
          eintraege={menue}
        />
      </article>
    </KontextMenue>
  );
}

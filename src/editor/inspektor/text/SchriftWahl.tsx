/*
 * Chooses the font of a title and manages the folders that the user's own fonts are read from.
 * What is there comes from the font module; the component itself remembers only whether a folder
 * is being added. A font that this computer lacks isn't replaced: it stays chosen, is marked in
 * the list and brings a warning. Choosing a font goes to the caller through `setz`, while adding
 * and removing folders goes straight to the font module.
 */
import { FolderMinus } from 'lucide-react';
import { useState } from 'react';
import { fehlerworte } from '../../../lib/fehlerworte.ts';
import { nameAusPfad } from '../../../lib/medien/pfad.ts';
import { schriftfamilien } from '../../../lib/text/schriftliste.ts';
import { Auswahl, type Auswahlwert } from '../../../ui/Auswahl.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { IconKnopf, Knopf } from '../../../ui/Knopf.tsx';
import { Menue } from '../../../ui/Menue.tsx';
import {
  alleSchriften,
  ordnerEntfernen,
  ordnerWaehlen,
  schriftDa,
  schriftStand,
} from '../../schriften/schriften.ts';
import { useSchriften } from '../../schriften/useSchriften.ts';
import { editorStore } from '../../store/store.ts';
import styles from '../Inspektor.module.css';

type Eintrag = Auswahlwert<string>;

/** What a title without a font of its own is drawn in. */
const OHNE: Eintrag = { wert: '', text: 'Standardschrift' };

/**
 * Each entry is drawn in its own font. The font of the interface comes last as a fallback, so a
 * name stays readable when its font can't be drawn.
 */
const eintrag = (name: string, text = name): Eintrag => ({
  wert: name,
  text,
  schrift: `${schriftfamilien(name)}, var(--schrift)`,
});

/** Everything to choose from. The font of the title is always there, even when this computer lacks it. */
function eintraege(wert: string, fehlt: boolean): Eintrag[] {
  // The count goes into the heading of the group: three families give "Deine Schriften (3)".
  const eigene = schriftStand().familien.length;
  const liste = alleSchriften().map(({ name, eigen }) => ({
    ...eintrag(name),
    gruppe: eigen ? `Deine Schriften (${eigene})` : 'Immer dabei',
  }));
  // The missing font moves to the top with a note. The filter takes out an entry of the same name,
  // so that no value occurs twice in the list.
  if (fehlt)
    return [
      eintrag(wert, `${wert} — fehlt auf diesem Rechner`),
      OHNE,
      ...liste.filter((zeile) => zeile.wert !== wert),
    ];
  // A font can count as present and still not be in the list. It then gets a plain entry after the
  // standard font, because otherwise the chosen value would match no entry.
  const bekannt = !wert || liste.some((zeile) => zeile.wert === wert);
  return [OHNE, ...(bekannt ? [] : [eintrag(wert)]), ...liste];
}

interface SchriftWahlProps {
  /** The font of the title; empty without one. */
  wert: string;
  setz: (familie: string) => void;
}

/** Chooses among the user's own fonts and those that every computer has. */
export function SchriftWahl({ wert, setz }: SchriftWahlProps) {
  useSchriften();
  const [liest, setLiest] = useState(false);

  const { ordner, familien } = schriftStand();
  // Decides both on the marked entry in the list and on the warning below it, so the two appear
  // together.
  const fehlt = !schriftDa(wert);

  async function ordnerDazu() {
    setLiest(true);
    // The empty catch lets the next line run after a failure too. Otherwise the button would stay
    // disabled and go on saying "liest …".
    await ordnerWaehlen().catch(() => {});
    setLiest(false);
  }

  async function ordnerWeg(pfad: string) {
    const { setStatus, setFehler } = editorStore.getState();
    try {
      // The message waits until the folder is really gone from the list of sources. If that fails,
      // the catch below reports it and no success is claimed.
      await ordnerEntfernen(pfad);
      setStatus(`Velmo liest „${nameAusPfad(pfad)}" nicht mehr. Die Schriften liegen noch dort.`);
    } catch (fehler) {
      setFehler(fehlerworte(fehler));
    }
  }

  return (
    <>
      <Feldzeile name="Schriftart">
        <Auswahl
          name="Schriftart"
          className={styles.breit}
          werte={eintraege(wert, fehlt)}
          wert={wert}
          setze={setz}
        />
      </Feldzeile>
      {fehlt && (
        <Hinweis art="warnung">
          „{wert}" ist auf diesem Rechner nicht installiert. Der Text wird in einer Ersatzschrift gezeichnet —
          auch im Export. Schriftordner wählen, dann stimmt es wieder.
        </Hinweis>
      )}
      <div className={styles.knoepfe}>
        <span className={styles.stand}>
          {ordner.length
            ? `${familien.length} eigene Familie${familien.length === 1 ? '' : 'n'} aus ${ordner.length} Ordner${ordner.length === 1 ? '' : 'n'}`
            : 'Noch kein eigener Schriftordner'}
        </span>
        {ordner.length > 0 && (
          <Menue
            knopf={<IconKnopf icon={FolderMinus} groesse="klein" tipp="Schriftordner entfernen" />}
            ausrichtung="end"
            eintraege={ordner.map(({ pfad }) => ({
              text: `„${nameAusPfad(pfad)}" entfernen`,
              tipp: pfad,
              // `ordnerWeg` deals with a failed removal itself, so its promise can be dropped
              // here.
              tun: () => void ordnerWeg(pfad),
            }))}
          />
        )}
        <Knopf
          groesse="klein"
          disabled={liest}
          tipp="Einen Ordner mit .ttf- oder .otf-Dateien wählen. Velmo liest ihn nur – die Schriften bleiben bei dir."
          onClick={ordnerDazu}
        >
          {liest ? 'liest …' : ordner.length ? 'Weiterer Ordner' : 'Schriftordner wählen'}
        </Knopf>
      </div>
    </>
  );
}

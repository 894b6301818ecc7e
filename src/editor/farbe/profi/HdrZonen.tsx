/*
 * Edits the HDR values of a grading step: a wheel for each brightness zone and one width shared by
 * them all. `hdrVoll` supplies the values to show, and each change writes zones and width together
 * as a new `hdr` object, since either one alone would drop the other. Reset removes `hdr` from the
 * step instead of storing neutral numbers.
 */
import { hdrLeer } from '../../../lib/farbe/aktiv.ts';
import { hdrVoll } from '../../../lib/farbe/gradewerte.ts';
import { HDR_ZONEN } from '../../../lib/farbe/tabellen.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { zahlform } from '../../../ui/wertform.ts';
import { mitVorzeichen } from '../formen.ts';
import { Korrekturabschnitt } from './Korrekturabschnitt.tsx';
import type { Knotenblick } from './knoten.ts';
import { Rad } from './Rad.tsx';
import styles from './Raeder.module.css';

const BREITE = zahlform({ stellen: 2, einheit: '×' });
/**
 * Replaces the comma in `text` only, so "1,25×" reads "1.25×"; the rest of `BREITE` is taken over
 * as it is.
 */
const FORM = { ...BREITE, text: (wert: number) => BREITE.text(wert).replace(',', '.') };

/** A wheel and an exposure for each zone of brightness. */
export function HdrZonen({ werte, setze }: Knotenblick) {
  // Zones are matched to `HDR_ZONEN` by index, so both lists need the same order and `zonen` at
  // least as many entries. A wheel changes its zone with `with`, which returns a copy and leaves
  // this array unaltered.
  const { zonen, breite } = hdrVoll(werte.hdr);
  return (
    <Korrekturabschnitt
      titel="HDR-Zonen"
      zurueck={hdrLeer(werte.hdr) ? null : () => setze({ hdr: undefined })}
    >
      <div className={styles.zonen}>
        {HDR_ZONEN.map(({ id, name }, i) => (
          <Rad
            key={id}
            klein
            name={name}
            rad={zonen[i]!}
            reichweite={1}
            bereich={1}
            schritt={0.01}
            tipp="Ziehen färbt diese Zone · Umschalt = fein · Doppelklick = zurück"
            setze={(rad) => setze({ hdr: { zonen: zonen.with(i, rad), breite } })}
          >
            {mitVorzeichen(zonen[i]!.m)} Bl.
          </Rad>
        ))}
      </div>
      <ReglerZeile
        name="Zonenbreite"
        wert={breite}
        min={0.4}
        max={2}
        schritt={0.05}
        form={FORM}
        standard={1}
        nullpunkt={1}
        setze={(neu) => setze({ hdr: { zonen, breite: neu } })}
      />
      <Hinweis>
        Jede Zone greift nur in ihrem Helligkeitsbereich: Farbe über das Rad, Belichtung über den Regler
        darunter (in Blenden). Breiter = die Zonen gehen weicher ineinander über.
      </Hinweis>
    </Korrekturabschnitt>
  );
}

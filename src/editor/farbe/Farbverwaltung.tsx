/*
 * Shows how the source file of a clip is read, lets the user set its curve and gamut by hand, and
 * tells what the project works in and writes. The reading belongs to the file and not to the clip,
 * so a change counts for other clips of that file too. A choice goes through `setze` into the
 * editor store and comes back through `useEditor` as `farbe`, from which the findings and warnings
 * are worked out again. Without a file, default values show and `setze` does nothing.
 */
import type { ReactNode } from 'react';
import { clipsMitIds } from '../../lib/clip/patchen.ts';
import { istLog } from '../../lib/farbe/eingang.ts';
import { GAMUTS, gamutWirkt, gamutZuKurve } from '../../lib/farbe/gamuts.ts';
import { annahmeText, ausgabeText, vorschauWeicht } from '../../lib/farbe/hinweise.ts';
import { LOG_PROFILE } from '../../lib/farbe/logkurven.ts';
import { quellFarbeAus } from '../../lib/medien/quellfarbe.ts';
import type { Quellfarbe } from '../../lib/projekt/farbtypen.ts';
import { PROJEKT_FARBE_STANDARD } from '../../lib/projekt/standard.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { Auswahl } from '../../ui/Auswahl.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './Farbverwaltung.module.css';

/**
 * Each `wert` is stored as the file's `transfer` just as it stands, so a changed one would leave
 * files that carry the old value without an entry here.
 */
const KURVEN = [
  { wert: 'bt709', text: 'Rec.709 (normal)' },
  { wert: 'srgb', text: 'sRGB' },
  ...LOG_PROFILE.map(({ id, name, hersteller, hinweis }) => ({
    wert: id,
    text: `${name} (${hersteller})`,
    tipp: hinweis,
  })),
  { wert: 'smpte2084', text: 'HDR PQ' },
  { wert: 'arib-std-b67', text: 'HDR HLG' },
];

/**
 * A maker written as '—' stands for none; the name then goes without brackets.
 */
const UMFAENGE = GAMUTS.map(({ id, name, hersteller }) => ({
  wert: id,
  text: hersteller === '—' ? name : `${name} (${hersteller})`,
}));

/**
 * What the fields and findings show while there is no clip or its file is not among the assets.
 */
const OHNE_DATEI = quellFarbeAus(null);

/** How the colours of the clip's file are read, and what the film is written in. */
export function Farbverwaltung({ clip }: { clip: Clip | null }) {
  const medium = useEditor(({ project }) => project.assets[clip?.assetId ?? '']);
  // A project without colour settings is treated as one with the standard ones.
  const projektfarbe = useEditor(({ project }) => project.settings.farbe) ?? PROJEKT_FARBE_STANDARD;
  const farbe = medium?.farbe ?? OHNE_DATEI;
  const warnung = vorschauWeicht(farbe);

  // Sets the fields on the clip's file and, if the clip is part of the selection, on the files of
  // the other selected clips. A selection without this clip is ignored, so what is changed always
  // includes what is shown.
  function setze(felder: Partial<Quellfarbe>, gemeldet: string) {
    if (!medium) return;
    // Read at the moment of the choice, so the handler needs no subscription to the selection.
    const { project, selectedClipIds, quellfarbeSetzen, setStatus } = editorStore.getState();
    // A camera writes all its files the same way, so whoever has chosen them sets them together.
    const gewaehlte = selectedClipIds.includes(clip?.id ?? '') ? clipsMitIds(project, selectedClipIds) : [];
    // Holds files, not clips: with two selected clips from one video and one from another, the
    // message speaks of 2 files. Other files join only if they have a picture, so a selected piece
    // of music is passed over, while the clip's own file stays in regardless. A clip without
    // `assetId` adds nothing, because `flatMap` flattens the empty array away.
    const medien = new Set(
      [medium.id, ...gewaehlte.flatMap(({ assetId }) => assetId ?? [])].filter(
        (id) => project.assets[id]?.hasVideo || id === medium.id,
      ),
    );
    quellfarbeSetzen(medien, felder);
    // The number is added from two files on; for one the plain message is enough.
    setStatus(medien.size > 1 ? `${gemeldet} Gilt für ${medien.size} Dateien.` : gemeldet);
  }

  // Choosing a curve also hands over the gamut that `gamutZuKurve` gives for it, so a gamut picked
  // by hand has to come after the curve. Choosing a gamut leaves the curve alone.
  return (
    <div className={styles.spalten}>
      <section>
        <h3>Quelle lesen als</h3>
        <Feld name="Gammakurve">
          <Auswahl
            name="Gammakurve"
            werte={KURVEN}
            wert={farbe.transfer}
            aus={!medium}
            setze={(transfer) =>
              setze({ transfer, gamut: gamutZuKurve(transfer) }, 'Quellinterpretation von Hand gesetzt.')
            }
          />
        </Feld>
        <Feld name="Kamera-Farbumfang">
          <Auswahl
            name="Kamera-Farbumfang"
            werte={UMFAENGE}
            wert={farbe.gamut ?? 'bt709'}
            aus={!medium}
            setze={(gamut) => setze({ gamut }, 'Kamera-Farbumfang von Hand gesetzt.')}
          />
        </Feld>
        <Hinweis>
          Kurve und Farbumfang sind zweierlei: die Kurve setzt die Helligkeiten richtig, der Farbumfang die
          Farben. Ohne ihn stimmt eine Graukarte, ein kräftiges Rot aber nicht.
        </Hinweis>
      </section>
      <section>
        <h3>Gerechnet und ausgegeben</h3>
        <ul className={styles.angaben}>
          <li>Arbeitsfarbraum: Rec.709</li>
          <li>Darstellung: {projektfarbe.darstellung === 'srgb' ? 'sRGB' : 'Rec.709'}</li>
          <li>Ausgabe: {ausgabeText(projektfarbe)}</li>
        </ul>
        <Hinweis>
          ACES und OpenColorIO sind nicht umgesetzt. Hier läuft ein SDR-Weg mit benannten Log-Profilen und
          kontrollierter HDR-nach-SDR-Umrechnung.
        </Hinweis>
      </section>
      <section className={styles.befund}>
        <p>{befund(farbe)}</p>
        {farbe.vonHand ? <Hinweis>Von Hand gesetzt.</Hinweis> : <Annahme farbe={farbe} />}
        {istLog(farbe.transfer) && (
          <Hinweis>
            Die Log-Rückrechnung ist eine Näherung über die veröffentlichte Kurve, kein Herstellerprofil.{' '}
            {!gamutWirkt(farbe.gamut) && (
              <>
                Umgerechnet wird die <b>Belichtungskurve</b>, nicht der Kamera-Farbumfang (S-Gamut3, AWG4 …):
                Graustufen sitzen danach richtig, kräftige Farben können abweichen.
              </>
            )}
          </Hinweis>
        )}
        {warnung && <Hinweis art="warnung">{warnung}</Hinweis>}
      </section>
    </div>
  );
}

/**
 * The name is plain text in a span and not a label tied to the control, which is why the callers
 * give `Auswahl` the same name again.
 */
function Feld({ name, children }: { name: string; children: ReactNode }) {
  return (
    <div className={styles.feld}>
      <span>{name}</span>
      {children}
    </div>
  );
}

/**
 * Used for readings that were not set by hand; without a text nothing is drawn.
 */
function Annahme({ farbe }: { farbe: Quellfarbe }) {
  const text = annahmeText(farbe);
  return text && <Hinweis>{text}</Hinweis>;
}

/** The facts about a file's colours in one line. */
function befund({ bits, primaer, matrix, bereich, pixelSeite, drehung }: Quellfarbe): string {
  // Parts that don't apply become false and are filtered out before joining. With 10 bits, square
  // pixels and a rotation of 90 the line starts with "10-Bit", leaves out the pixel shape and ends
  // with "90°". A range other than 'pc' reads as limited.
  return [
    `${bits}-Bit`,
    primaer,
    matrix,
    `${bereich === 'pc' ? 'voller' : 'begrenzter'} Bereich`,
    pixelSeite !== 1 && `Pixelform ${pixelSeite.toFixed(3)}`,
    drehung !== 0 && `${drehung}°`,
  ]
    .filter(Boolean)
    .join(' · ');
}

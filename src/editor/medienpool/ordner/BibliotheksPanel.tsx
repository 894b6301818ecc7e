/*
 * Shows the library store as a panel: folder buttons, progress, and the files either by category
 * or, while a search text is entered, as hits from all categories. The functions in stand.ts do
 * the work and write to the store, and the panel draws again from it. Local state holds only the
 * chosen area and category, which have to change together. Files with an error never reach the
 * normal lists; they appear under their own chip.
 */
import { Folder, FolderHeart, RefreshCw, SearchX, X } from 'lucide-react';
import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { velmo } from '../../../bruecke/zugang.ts';
import {
  type Bibliotheksbereich,
  bereichVon,
  KATEGORIEN,
  type Kategorie,
} from '../../../lib/bibliothek/kategorien.ts';
import type { Bibliothekseintrag, Problemeintrag } from '../../../lib/bibliothek/typen.ts';
import { laeuftNoch } from '../../../lib/link/zeilen.ts';
import { nameAusPfad } from '../../../lib/medien/pfad.ts';
import { passtZurSuche } from '../../../lib/medien/text.ts';
import { Chip } from '../../../ui/Chip.tsx';
import { Fortschrittsbalken } from '../../../ui/Fortschrittsbalken.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Icon } from '../../../ui/Icon.tsx';
import { Klappe } from '../../../ui/Klappe.tsx';
import { IconKnopf, Knopf } from '../../../ui/Knopf.tsx';
import { Leerzustand } from '../../../ui/Leerzustand.tsx';
import { Segmente } from '../../../ui/Segmente.tsx';
import { LinkImportPanel } from '../link/LinkImportPanel.tsx';
import { linkStore } from '../link/linkstand.ts';
import styles from './BibliotheksPanel.module.css';
import { Dateiliste } from './Dateiliste.tsx';
import {
  bibliothekDurchsehen,
  bibliothekLaden,
  bibliotheksordnerEntfernen,
  bibliotheksordnerWaehlen,
  bibliotheksStore,
} from './stand.ts';

/**
 * Serves both the area switch and the grouping of search hits, so its order also puts sounds
 * before media in the results.
 */
const BIBLIOTHEK_BEREICHE: readonly { wert: Bibliotheksbereich; text: string }[] = [
  { wert: 'audio', text: 'Audio' },
  { wert: 'medien', text: 'Medien' },
];

/**
 * Replaces the file's own error text in the problem list when the entry is marked `langsam`.
 */
const ZU_LANGSAM = 'Ihr Laufwerk hat zu lange gebraucht. „Neu durchsehen" versucht es noch einmal.';
const NOCH_KEIN_ORDNER =
  'Noch kein Ordner. „+ Ordner" wählt einen Ordner auf deiner Platte – Velmo sieht ihn im Hintergrund durch und sortiert nach Musik, Soundeffekten, Memes, Greenscreen und so weiter. Die Dateien bleiben, wo sie sind; es wird nichts kopiert und nichts verändert.';
const BLEIBEN =
  'Die Dateien bleiben in deinen Ordnern. Velmo merkt sich nur, wo sie liegen – ein Projekt, das du weitergibst, enthält sie deshalb nicht automatisch.';

/** The user's own folders of music, clips and pictures, sorted and ready for every project. */
export function BibliotheksPanel({ suche }: { suche: string }) {
  // Without a selector the panel draws again on every change of the store, progress reports
  // included. Since the store lives outside the component, a running look through the folders is
  // still shown after the panel was closed and reopened.
  const { ordner, dateien, geladen, laeuft, fortschritt, ergebnis } = useStore(bibliotheksStore);
  // Category and area are separate states whose start values must match: the chips are chosen by
  // area, but the files by category alone.
  const [kategorie, setKategorie] = useState<Kategorie | 'probleme'>('video');
  const [bereich, setBereich] = useState<Bibliotheksbereich>('medien');
  // Selects a number rather than the filtered array, which would be a new object each time; the
  // panel draws again only when the count changes.
  const holt = useStore(linkStore, ({ zeilen }) => zeilen.filter(laeuftNoch).length);
  // Loads the index on mount. `void` drops the promise, because an effect may return only a
  // cleanup function or nothing; bibliothekLaden reports a failure itself.
  useEffect(() => void bibliothekLaden(), []);

  // The presence of `fehler` splits the entries, so each file is either readable or a problem,
  // never both. Counts, search and categories below use only the readable ones.
  const lesbare = dateien.filter((datei): datei is Bibliothekseintrag => datei.fehler === undefined);
  const probleme = dateien.filter((datei): datei is Problemeintrag => datei.fehler !== undefined);
  // Falls back to the area's first category when the problem list is chosen but has become empty,
  // since its chip is then gone too. This is worked out while drawing and `kategorie` stays as it
  // was, so the problem list opens again if problems return before another choice.
  const offene = kategorie === 'probleme' && probleme.length === 0 ? ersteKategorie(bereich) : kategorie;
  const inKategorie = lesbare.filter((datei) => datei.kategorie === offene);
  // A search of spaces alone trims to an empty text and leaves the category view in place.
  const gesucht = suche.trim();

  // The progress share divides by at least 1: 3 of 12 gives 0.25, and 0 of 0 gives 0 instead of
  // NaN. Adding a folder is blocked during a run because bibliothekDurchsehen returns at once
  // while `laeuft` is set, so the new folder would not be looked through.
  return (
    <>
      <div className={styles.netz}>
        <Klappe
          titel="Aus dem Netz holen"
          kurz={holt > 0 ? `${holt} ${holt === 1 ? 'läuft' : 'laufen'}` : ''}
        >
          <LinkImportPanel />
        </Klappe>
      </div>
      <div className={styles.knoepfe}>
        <Knopf disabled={laeuft} onClick={bibliotheksordnerWaehlen}>
          + Ordner
        </Knopf>
        <Knopf icon={RefreshCw} disabled={laeuft || ordner.length === 0} onClick={bibliothekDurchsehen}>
          {laeuft ? 'Sieht durch…' : 'Neu durchsehen'}
        </Knopf>
        {laeuft && (
          <Knopf art="still" onClick={() => velmo?.bibAbbrechen()}>
            Abbrechen
          </Knopf>
        )}
      </div>
      {fortschritt && (
        <Fortschrittsbalken
          anteil={fortschritt.fertig / Math.max(1, fortschritt.gesamt)}
          text={`${fortschritt.fertig} von ${fortschritt.gesamt} · ${nameAusPfad(fortschritt.datei)}`}
        />
      )}
      {geladen && ordner.length === 0 && <Hinweis>{NOCH_KEIN_ORDNER}</Hinweis>}
      {ordner.length > 0 && (
        <>
          <p className={styles.ordner}>
            {ordner.map((pfad) => (
              <span key={pfad} data-tipp={pfad}>
                <Icon bild={Folder} groesse={14} />
                {nameAusPfad(pfad)}
                <IconKnopf
                  icon={X}
                  groesse="klein"
                  tipp="Aus der Bibliothek nehmen (Dateien bleiben)"
                  disabled={laeuft}
                  onClick={() => bibliotheksordnerEntfernen(pfad)}
                />
              </span>
            ))}
            {ergebnis && <span className={styles.ergebnis}>{ergebnis}</span>}
          </p>
          {gesucht ? (
            <Funde dateien={lesbare} suche={gesucht} />
          ) : (
            <>
              <div className={styles.knoepfe}>
                <Segmente
                  name="Bereich"
                  werte={BIBLIOTHEK_BEREICHE}
                  wert={bereich}
                  setze={(neuer) => {
                    setBereich(neuer);
                    // Moves the category along with the area. Otherwise the files of the old
                    // category would stay listed under chips of which none is active. It also
                    // leaves the problem list.
                    setKategorie(ersteKategorie(neuer));
                  }}
                />
                {probleme.length > 0 && (
                  <Chip
                    aktiv={offene === 'probleme'}
                    tipp="Dateien, die sich nicht lesen ließen"
                    onClick={() => setKategorie(offene === 'probleme' ? ersteKategorie(bereich) : 'probleme')}
                  >
                    {`Probleme (${probleme.length})`}
                  </Chip>
                )}
              </div>
              {offene === 'probleme' ? (
                <ul>
                  {probleme.map(({ pfad, name, fehler, langsam }) => (
                    <li key={pfad} className={styles.problem}>
                      <span data-tipp={pfad}>{name}</span>
                      <span className={styles.grund}>{langsam ? ZU_LANGSAM : fehler}</span>
                    </li>
                  ))}
                </ul>
              ) : (
                <>
                  <div className={styles.kategorien}>
                    {KATEGORIEN.filter((eine) => eine.bereich === bereich).map(({ id, name }) => {
                      // Counts the readable files of this category, not just those drawn so far.
                      // With 3 files the chip reads the name and "(3)"; with none it shows the
                      // bare name but can still be chosen.
                      const anzahl = lesbare.filter((datei) => datei.kategorie === id).length;
                      return (
                        <Chip key={id} aktiv={id === offene} onClick={() => setKategorie(id)}>
                          {anzahl > 0 ? `${name} (${anzahl})` : name}
                        </Chip>
                      );
                    })}
                  </div>
                  {inKategorie.length > 0 ? (
                    <Dateiliste key={offene} liste={offene} bereich={bereich} dateien={inKategorie} />
                  ) : (
                    <Leerzustand
                      icon={FolderHeart}
                      titel={
                        dateien.length > 0 ? 'In dieser Kategorie ist nichts.' : 'Noch nichts durchgesehen.'
                      }
                    />
                  )}
                </>
              )}
            </>
          )}
        </>
      )}
      <Hinweis>{BLEIBEN}</Hinweis>
    </>
  );
}

/** What carries the searched words in its name, whatever its category. */
function Funde({ dateien, suche }: { dateien: readonly Bibliothekseintrag[]; suche: string }) {
  // Compares names only; the chosen area and category play no part while searching.
  const gefunden = dateien.filter(({ name }) => passtZurSuche(name, suche));
  if (gefunden.length === 0)
    return <Leerzustand icon={SearchX} titel="Nichts gefunden" text={`Kein Name hier enthält „${suche}".`} />;
  // Hits are split by area because Dateiliste draws one area per list: rows for audio, tiles for
  // media.
  return BIBLIOTHEK_BEREICHE.map(({ wert }) => {
    const ihre = gefunden.filter(({ kategorie }) => bereichVon(kategorie) === wert);
    // An area without hits yields false, which React draws as nothing. Passing the search text as
    // `liste` makes a changed search count as another list.
    return ihre.length > 0 && <Dateiliste key={wert} liste={suche} bereich={wert} dateien={ihre} />;
  });
}

/**
 * The order of KATEGORIEN decides which category opens first. The `!` relies on every area having
 * at least one category; an area without any would throw here. Being a const below the components
 * is fine, as they call it only when drawing.
 */
const ersteKategorie = (bereich: Bibliotheksbereich): Kategorie =>
  KATEGORIEN.find((eine) => eine.bereich === bereich)!.id;

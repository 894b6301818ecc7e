import { Plus, X } from 'lucide-react';
import { type DragEvent, useState } from 'react';
import { useStore } from 'zustand';
import { velmo } from '../../../bruecke/zugang.ts';
import { dauerText } from '../../../lib/medien/text.ts';
import type { Bausteinrolle } from '../../../lib/projekt/typen.ts';
import {
  BAUSTEIN_ROLLEN,
  bausteineFehlen,
  bausteineVon,
  rollenHinweise,
} from '../../../lib/regie/bausteine.ts';
import { sprachListe } from '../../../lib/sprache/sprachliste.ts';
import { Auswahl } from '../../../ui/Auswahl.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { IconKnopf, Knopf } from '../../../ui/Knopf.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import { Textbereich } from '../../../ui/Textfeld.tsx';
import { Laufanzeige, Lauffehler } from '../../ansicht/Laufanzeige.tsx';
import { quelleZeigen } from '../../ansicht/quelle.ts';
import { bringtDateien, dateipfade } from '../../medien/dateipfade.ts';
import { materialPruefen, pruefplatz, pruefwahlStore } from '../../regie/materialpruefen.ts';
import { inRolleImportieren } from '../../regie/rollenimport.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { ZIEHDATEN_TYP, ziehdatenLesen } from '../../ziehen/ziehdaten.ts';
import { Materialbericht } from './Materialbericht.tsx';
import styles from './RegieOrdner.module.css';

const SPRACHEN = sprachListe.map(({ id, name }) => ({ wert: id, text: name }));
const SKRIPTFORM = 'Hooks\nH1: …\n\nMainPart\n…\n\nCallToAction\nCTA …';

/** The four folders of an ad, and a check of what lies in them before anything is built. */
export function RegieOrdner() {
  const bausteine = bausteineVon({ bausteine: useEditor(({ project }) => project.bausteine) });
  const pruefung = useStore(pruefplatz);
  const warnungen = bausteineFehlen(bausteine);
  const laeuft = pruefung.phase === 'laeuft';
  return (
    <div className={styles.ordner}>
      <Hinweis>
        Material in die vier Ordner legen. VELMO baut daraus je Fassung eine eigene Zeitachse:{' '}
        <b>Hook → Mainpart → CTA</b>. Es wird nichts kopiert — VELMO merkt sich nur, welche Datei wozu gehört.
      </Hinweis>
      {BAUSTEIN_ROLLEN.map((rolle) => (
        <BausteinKarte key={rolle.art} {...rolle} ids={bausteine[rolle.art]} />
      ))}
      <Pruefwahl />
      {warnungen.map((warnung) => (
        <Hinweis key={warnung} art="warnung">
          {warnung}
        </Hinweis>
      ))}
      {rollenHinweise(bausteine).map((hinweis) => (
        <Hinweis key={hinweis}>{hinweis}</Hinweis>
      ))}
      {laeuft && <Laufanzeige bild={pruefung} />}
      {pruefung.phase === 'fehler' && <Lauffehler text={pruefung.fehler} />}
      {pruefung.ergebnis && <Materialbericht befund={pruefung.ergebnis} />}
      <div className={styles.knoepfe}>
        <Knopf
          disabled={laeuft}
          tipp="Takes bewerten, Skript abgleichen, Szenen vorschlagen — ohne etwas zu bauen"
          onClick={materialPruefen}
        >
          Material prüfen
        </Knopf>
        <Knopf
          art="haupt"
          disabled={warnungen.length > 0 || laeuft}
          tipp={warnungen[0] ?? 'Dort stehen Auftrag, Länge und die Variantenart'}
          onClick={() => editorStore.getState().setBereich('regie')}
        >
          Im Regie-Bereich planen
        </Knopf>
      </div>
    </div>
  );
}

function Pruefwahl() {
  const { analysieren, sprache, skript } = useStore(pruefwahlStore);
  const setze = pruefwahlStore.setState;
  return (
    <>
      <Schalter an={analysieren} setze={(an) => setze({ analysieren: an })}>
        Vorher analysieren
      </Schalter>
      <Hinweis>
        {analysieren
          ? 'VELMO liest jede Aufnahme, erkennt Anläufe auf dieselbe Sache und nimmt je Abschnitt den saubersten Take. Das dauert beim ersten Mal.'
          : 'Ohne Analyse kommt jeder Take in der Reihenfolge des Ordners hinein — auch die verhaspelten.'}
      </Hinweis>
      {analysieren && (
        <>
          <Feldzeile name="Sprache der Aufnahmen" oben>
            <Auswahl
              name="Sprache der Aufnahmen"
              werte={SPRACHEN}
              wert={sprache}
              setze={(neue) => setze({ sprache: neue })}
            />
          </Feldzeile>
          <Feldzeile name="Skript — freiwillig, hebt die Trefferquote deutlich" oben>
            <Textbereich
              name="Skript"
              rows={4}
              placeholder={SKRIPTFORM}
              wert={skript}
              setze={(neues) => setze({ skript: neues })}
            />
          </Feldzeile>
          <Hinweis>
            Mit Skript ordnet VELMO jeden Take seiner Zeile zu und rechnet mit dem Skripttext weiter statt mit
            dem Erkannten.
          </Hinweis>
        </>
      )}
    </>
  );
}

type KartenProps = (typeof BAUSTEIN_ROLLEN)[number] & { art: Bausteinrolle; ids: readonly string[] };

function BausteinKarte({ art, name, was, farbe, ids }: KartenProps) {
  const [darueber, setDarueber] = useState(false);
  const assets = useEditor(({ project }) => project.assets);
  const { bausteinHerausnehmen, bausteinEinsortieren } = editorStore.getState();
  const dauer = ids.reduce((summe, id) => summe + (assets[id]?.duration ?? 0), 0);
  const zahl = ids.length ? `${ids.length} ${ids.length === 1 ? 'Datei' : 'Dateien'}` : 'leer';

  async function waehlen() {
    const pfade = await velmo?.importMedia();
    if (pfade?.length) await inRolleImportieren(art, pfade);
  }

  function fallen(ereignis: DragEvent) {
    ereignis.preventDefault();
    ereignis.stopPropagation();
    setDarueber(false);
    if (bringtDateien(ereignis)) {
      void inRolleImportieren(art, dateipfade(ereignis.dataTransfer));
      return;
    }
    const daten = ziehdatenLesen(ereignis.dataTransfer);
    if (daten?.kind === 'asset') bausteinEinsortieren(art, daten.assetId);
  }

  return (
    <section
      aria-label={name}
      className={styles.karte}
      data-darueber={darueber || undefined}
      onDragOver={(ereignis) => {
        if (!bringtDateien(ereignis) && !ereignis.dataTransfer.types.includes(ZIEHDATEN_TYP)) return;
        ereignis.preventDefault();
        ereignis.stopPropagation();
        setDarueber(true);
      }}
      onDragLeave={() => setDarueber(false)}
      onDrop={fallen}
    >
      <header>
        <strong style={{ color: farbe }}>{name}</strong>
        <span>{dauer ? `${zahl} · ${dauerText(dauer)}` : zahl}</span>
        <IconKnopf icon={Plus} groesse="klein" tipp={`Dateien für „${name}" wählen`} onClick={waehlen} />
      </header>
      <p>{was}</p>
      {!ids.length && <p>Dateien hierher ziehen — aus dem Medien-Pool oder vom Rechner.</p>}
      <ul>
        {ids.map((id) => {
          const medium = assets[id];
          return (
            <li key={id}>
              <button
                type="button"
                className={styles.datei}
                disabled={!medium}
                data-tipp={medium?.path ?? 'Diese Datei ist nicht mehr im Projekt.'}
                onClick={() => quelleZeigen(id)}
              >
                {medium?.name ?? 'nicht mehr vorhanden'}
              </button>
              {medium && <span>{dauerText(medium.duration)}</span>}
              <IconKnopf
                icon={X}
                groesse="klein"
                tipp={`Aus „${name}" herausnehmen`}
                onClick={() => bausteinHerausnehmen(art, id)}
              />
            </li>
          );
        })}
      </ul>
    </section>
  );
}

/*
 * Shows and changes what the local models compute on, which folder they lie in and whether missing
 * ones may be fetched. Three sources meet here: the settings, the shared store with the stock of
 * models, and a check for a graphics card made when the component mounts. The two helpers at the
 * end turn the states of the last two into hints, including the time before an answer is there.
 */
import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { velmo } from '../../bruecke/zugang.ts';
import { bytesText } from '../../lib/einstellungen/worte.ts';
import type { Modellbestand } from '../../lib/modellbestand/bestand.ts';
import { gpuDa } from '../../modelle/werk.ts';
import { Auswahl } from '../../ui/Auswahl.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Haken } from '../../ui/Schalter.tsx';
import { ModellStand } from '../modellstand/ModellStand.tsx';
import { modellbestandLesen, modellbestandStore } from '../modellstand/modellbestand.ts';
import { einstellungenLesen } from '../programm/einstellungsstand.ts';
import styles from './Einstellungen.module.css';
import type { Reiterseite } from './reiterseite.ts';
import { Zeile, Zeilennotiz } from './Zeile.tsx';

/** What the local models compute on, where they lie, and which of them are there. */
export function Modelle({ werte, setze }: Reiterseite) {
  // Three states: null while the check runs, then true or false. Treating null as false would
  // briefly claim that there is no graphics card.
  const [gpu, setGpu] = useState<boolean | null>(null);
  useEffect(() => void gpuDa().then(setGpu), []);
  const bestand = useStore(modellbestandStore, (stand) => stand.bestand);

  async function ordnerWaehlen() {
    const wahl = await velmo?.modelleWaehlen();
    // Leaves early when there is no host or the choice was cancelled, so nothing is reread for an
    // unchanged folder.
    if (!wahl || wahl.canceled) return;
    // The choice doesn't pass through setze, so the settings and then the stock of models are read
    // again to show the new folder.
    await einstellungenLesen();
    await modellbestandLesen();
  }

  // The label for 'auto' names the card or the processor only once the check is done. Missing
  // settings count as 'auto' and, for the download, as allowed, since only an explicit false
  // clears that tick.
  return (
    <>
      <Zeile name="KI-Berechnungen laufen auf" hinweis={gpuHinweis(gpu)} fuer="rechenwerk">
        <Auswahl
          id="rechenwerk"
          werte={[
            {
              wert: 'auto',
              text: `Automatisch${gpu === null ? '' : gpu ? ' (Grafikkarte)' : ' (Prozessor)'}`,
            },
            { wert: 'webgpu', text: 'Immer Grafikkarte' },
            { wert: 'wasm', text: 'Immer Prozessor' },
          ]}
          wert={werte.rechenwerk ?? 'auto'}
          setze={(rechenwerk) => setze({ rechenwerk })}
          className={styles.auswahl}
        />
      </Zeile>
      <Zeile name="Ordner für die KI-Modelle" hinweis={ordnerHinweis(bestand)} pfad>
        <Knopf onClick={() => void ordnerWaehlen()}>Wählen…</Knopf>
        <Knopf disabled={!bestand?.da} onClick={() => void velmo?.modelleOeffnen()}>
          Öffnen
        </Knopf>
      </Zeile>
      <Haken
        an={werte.modelleAusDemNetz !== false}
        setze={(modelleAusDemNetz) => setze({ modelleAusDemNetz })}
        className={styles.haken}
      >
        Fehlende Modelle einmalig aus dem Netz holen
      </Haken>
      <ModellStand />
      <Zeilennotiz>
        Die Spracherkennung und das Freistellen brauchen je ein Modell. Was im Ordner oben liegt, wird von
        dort genommen. Ohne den Haken wird nichts nachgeladen – dann läuft alles ohne Internet, aber wo ein
        Modell fehlt, kommt eine Fehlermeldung. Deine Videos verlassen den Rechner in keinem Fall.
      </Zeilennotiz>
    </>
  );
}

function gpuHinweis(gpu: boolean | null): string {
  if (gpu === null) return 'Wird geprüft…';
  return gpu
    ? 'Die Grafikkarte ist um ein Vielfaches schneller. Bei Problemen auf Prozessor stellen.'
    : 'Auf diesem Rechner ist keine nutzbare Grafikkarte gefunden worden – es läuft auf dem Prozessor.';
}

/**
 * Tells apart a stock not read yet, a folder that is out of reach, whose path is still shown, and
 * one that is there.
 */
function ordnerHinweis(bestand: Modellbestand | null): string {
  if (!bestand) return 'Wird gelesen…';
  if (!bestand.da) return `Gerade nicht da · ${bestand.ordner}`;
  // Counts complete models only: of three entries with one incomplete, the hint says '2 Modelle'.
  // The size beside it is the total of the stock as delivered, not a sum over those counted.
  const anzahl = bestand.modelle.filter(({ ganz }) => ganz).length;
  return `${anzahl} ${anzahl === 1 ? 'Modell' : 'Modelle'} vorhanden · ${bytesText(bestand.bytes)} · ${bestand.ordner}`;
}

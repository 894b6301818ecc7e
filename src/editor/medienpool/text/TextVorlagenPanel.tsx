import { BookmarkPlus, Plus } from 'lucide-react';
import { useEffect, useState } from 'react';
import { TEXT_VORLAGEN } from '../../../lib/textvorlagen/katalog.ts';
import {
  type Textvorlage,
  VORLAGEN_GRUPPEN,
  type Vorlagengruppe,
  vorlageStil,
} from '../../../lib/textvorlagen/vorlage.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Segmente } from '../../../ui/Segmente.tsx';
import { amAbspielkopf } from '../../amabspielkopf.ts';
import { gesperrtMelden } from '../../gesperrt.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { Katalog } from '../Katalog.tsx';
import { useEinzigerClip } from '../useEinzigerClip.ts';
import { ansichtLesen, ansichtMerken, type Vorlagenansicht } from './ansicht.ts';
import { alsVorlageSichern, eigeneVorlageLoeschen, eigeneVorlagenLaden } from './eigene.ts';
import styles from './TextVorlagenPanel.module.css';
import { VorlagenKachel } from './VorlagenKachel.tsx';

const ANSICHTEN = [
  {
    wert: 'kacheln',
    text: 'Kacheln',
    tipp: 'Wie bisher: die Gestaltung ganz zu sehen, groß und auf ruhigem Grund',
  },
  {
    wert: 'imBild',
    text: 'Im Bild',
    tipp: 'In Projektgröße gerechnet und auf den Text gezoomt – zeigt Umbruch und Lesbarkeit auf hellem wie dunklem Grund',
  },
] as const satisfies { wert: Vorlagenansicht; text: string; tipp: string }[];

const KEINE_EIGENE =
  'Noch keine eigene Vorlage. Einen Titel gestalten, auswählen und oben „Als Vorlage sichern" drücken.';

function leerenTextEinsetzen(): void {
  const { addTextClip } = editorStore.getState();
  amAbspielkopf((zeit) => addTextClip(null, zeit), 'Text eingesetzt – jetzt rechts den Text schreiben.');
}

/** Ready-made titles: a click inserts one, or gives its look to the selected title. */
export function TextVorlagenPanel({ suche }: { suche: string }) {
  const [gruppe, setGruppe] = useState<Vorlagengruppe>('Untertitel');
  const [ansicht, setAnsicht] = useState(ansichtLesen);
  const rahmen = useEditor((stand) => stand.project.settings);
  const eigene = useEditor((stand) => stand.eigeneTextvorlagen);
  const clip = useEinzigerClip();
  const titel =
    clip?.type === 'text' && clip.text ? { id: clip.id, trackId: clip.trackId, text: clip.text } : null;

  useEffect(() => void eigeneVorlagenLaden(), []);

  function waehlen(vorlage: Textvorlage) {
    const { patchClip, addTextClip, setStatus } = editorStore.getState();
    const stil = (text?: string) => vorlageStil(vorlage, rahmen.width, rahmen.height, text);
    if (!titel) {
      const meldung = `„${vorlage.name}" eingesetzt – jetzt rechts den Text schreiben.`;
      amAbspielkopf((zeit) => addTextClip(null, zeit, stil()), meldung);
    } else if (!gesperrtMelden(titel)) {
      patchClip(titel.id, { text: stil(titel.text.content) });
      setStatus(`Gestaltung „${vorlage.name}" übernommen – dein Text bleibt.`);
    }
  }

  async function sichern() {
    if (!titel) return;
    await alsVorlageSichern(titel.text);
    setGruppe('Eigene');
  }

  return (
    <>
      <div className={styles.kopf}>
        <Knopf groesse="klein" icon={Plus} onClick={leerenTextEinsetzen}>
          Leerer Text
        </Knopf>
        <Knopf
          groesse="klein"
          icon={BookmarkPlus}
          disabled={!titel}
          tipp={
            titel
              ? 'Die Gestaltung dieses Titels als eigene Vorlage sichern. Der Text wird NICHT mitgespeichert.'
              : 'Dafür zuerst einen Titel auswählen'
          }
          onClick={sichern}
        >
          Als Vorlage sichern
        </Knopf>
        <span className={styles.ansicht}>
          <Segmente
            name="Ansicht"
            werte={ANSICHTEN}
            wert={ansicht}
            setze={(neu) => {
              setAnsicht(neu);
              ansichtMerken(neu);
            }}
          />
        </span>
      </div>
      {titel && (
        <Hinweis>
          Ein Titel ist ausgewählt – ein Klick tauscht nur die Gestaltung, dein Text bleibt stehen.
        </Hinweis>
      )}
      <Katalog
        gruppen={VORLAGEN_GRUPPEN}
        gruppe={gruppe}
        setze={setGruppe}
        gruppentext={(name) => (name === 'Eigene' && eigene.length ? `Eigene (${eigene.length})` : name)}
        zeilen={[...TEXT_VORLAGEN, ...eigene]}
        suche={suche}
        leer={<Hinweis>{KEINE_EIGENE}</Hinweis>}
        ab={130}
        kachel={(vorlage) => (
          <VorlagenKachel
            vorlage={vorlage}
            rahmen={rahmen}
            ansicht={ansicht}
            waehlen={() => waehlen(vorlage)}
            loeschen={vorlage.gruppe === 'Eigene' ? () => void eigeneVorlageLoeschen(vorlage.id) : undefined}
          />
        )}
      />
    </>
  );
}

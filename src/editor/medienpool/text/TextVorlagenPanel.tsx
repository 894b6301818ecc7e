/*
 * Offers built-in and user-made title templates, and turns a click into either a new title or a
 * new look for an existing one. `einsetzen` decides this from the store at the moment of the
 * click: a selected title under the playhead is restyled, otherwise a title is inserted. The
 * user's own templates are loaded on mount and read from the store, so a change to that list
 * reaches the catalogue by itself. Group and view are local state, and the view is also remembered
 * in the browser's storage.
 */
import { Image as ImageIcon, LayoutGrid, Plus } from 'lucide-react';
import { useEffect, useState } from 'react';
import { inSichererFlaeche } from '../../../lib/bild/sichereflaeche.ts';
import { liegtUnter } from '../../../lib/bild/unterkopf.ts';
import { hatAusgang } from '../../../lib/keyframes/karte.ts';
import { nurVorhandene } from '../../../lib/projekt/felder.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { TEXT_VORLAGEN } from '../../../lib/textvorlagen/tabelle.ts';
import {
  type Textvorlage,
  VORLAGEN_GRUPPEN,
  type Vorlagengruppe,
  vorlageStil,
} from '../../../lib/textvorlagen/vorlage.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import type { IconBild } from '../../../ui/Icon.tsx';
import { IconKnopf, Knopf } from '../../../ui/Knopf.tsx';
import { titeltextSchreiben } from '../../ansicht/titeltext.ts';
import { gesperrtMelden } from '../../store/gesperrt.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { amAbspielkopf } from '../amabspielkopf.ts';
import { Katalog } from '../Katalog.tsx';
import { useEinzigerClip } from '../useEinzigerClip.ts';
import { type Vorlagenansicht, vorlagenansichtLesen, vorlagenansichtMerken } from './ansicht.ts';
import { alsVorlageSichern, eigeneVorlageLoeschen, eigeneVorlagenLaden } from './eigene.ts';
import styles from './TextVorlagenPanel.module.css';
import { VorlagenKachel } from './VorlagenKachel.tsx';

/**
 * `as const` keeps each `wert` a literal, so it can go straight into `setAnsicht`, while
 * `satisfies` rejects an entry that is no `Vorlagenansicht`.
 */
const ANSICHTEN = [
  {
    wert: 'kacheln',
    icon: LayoutGrid,
    tipp: 'Kacheln\nWie bisher: die Gestaltung ganz zu sehen, groß und auf ruhigem Grund',
  },
  {
    wert: 'imBild',
    icon: ImageIcon,
    tipp: 'Im Bild\nIn Projektgröße gerechnet und auf den Text gezoomt – zeigt Umbruch und Lesbarkeit auf hellem wie dunklem Grund',
  },
] as const satisfies { wert: Vorlagenansicht; icon: IconBild; tipp: string }[];

const KEINE_EIGENE =
  'Noch keine eigene Vorlage. Einen Titel gestalten, auswählen und oben „Als Vorlage sichern" drücken.';

/**
 * Inserts a title without handing over a style, then turns to writing its text, as `einsetzen`
 * does after an insertion.
 */
function leerenTextEinsetzen(): void {
  const { addTextClip } = editorStore.getState();
  amAbspielkopf((zeit) => addTextClip(null, zeit), 'Text eingesetzt – jetzt rechts den Text schreiben.');
  titeltextSchreiben(true);
}

/** The selected clip if it is a title, and the only one. */
function gewaehlterTitel(): Clip | null {
  // A selected clip without `text`, such as a video, counts as no title, so callers need only one
  // check for null.
  const clip = editorStore.getState().selectedClip();
  return clip?.text ? clip : null;
}

/** Inserts a title in the look of a template, or gives the look to the selected title if that is in the picture. */
function einsetzen(vorlage: Textvorlage): void {
  // Read at the click and not taken from the last render, so playhead and selection are current.
  const { project, playhead, patchClip, addTextClip, setStatus } = editorStore.getState();
  const { width, height } = project.settings;
  const titel = gewaehlterTitel();
  // A selected title away from the playhead is left alone: its change could not be seen in the
  // picture, so a new title is inserted instead.
  if (!titel || !liegtUnter(titel, playhead)) {
    const meldung = `„${vorlage.name}" eingesetzt – jetzt rechts den Text schreiben.`;
    const stil = vorlageStil(vorlage, width, height);
    // The last argument is true only for templates of the group "Bauchbinden".
    amAbspielkopf((zeit) => addTextClip(null, zeit, stil, vorlage.gruppe === 'Bauchbinden'), meldung);
    titeltextSchreiben(true);
  } else if (!gesperrtMelden(titel)) {
    // Reached only if `gesperrtMelden` returns false; otherwise the title stays unchanged. Its
    // present content goes into the style here, unlike on insertion, because the user's words have
    // to survive the change of look.
    const stil = vorlageStil(vorlage, width, height, titel.text?.content);
    // Needed only for a title with an exit, where they are spread over the new style and so win
    // against the template. Any other title takes position, alignment and size from the template,
    // passed through `inSichererFlaeche`.
    const { x, y, align, size } = titel.text ?? {};
    // A part of a lower third stays where its bar is.
    const neu = hatAusgang(titel)
      ? { ...stil, ...nurVorhandene({ x, y, align, size }) }
      : inSichererFlaeche(stil, project.settings);
    patchClip(titel.id, { text: neu });
    setStatus(`Gestaltung „${vorlage.name}" übernommen – dein Text bleibt.`);
  }
}

/** Ready-made titles: a click inserts one, or gives its look to the selected title in the picture. */
export function TextVorlagenPanel({ suche }: { suche: string }) {
  const [gruppe, setGruppe] = useState<Vorlagengruppe>('Untertitel');
  // The function itself is handed over, not its result, so storage is read for the initial state
  // and not at every render.
  const [ansicht, setAnsicht] = useState(vorlagenansichtLesen);
  const rahmen = useEditor((stand) => stand.project.settings);
  const eigene = useEditor((stand) => stand.eigeneTextvorlagen);
  // Only whether there is an id matters here: it enables the save button and picks its tooltip.
  const titelId = useEinzigerClip(({ id, text }) => text && id);
  // The same test as in `einsetzen`, so that the hint above the tiles fits what a click will do;
  // both have to change together. It yields a plain boolean, which stays equal while the playhead
  // moves within the title.
  const tauscht = useEditor((stand) => {
    const clip = stand.selectedClip();
    return Boolean(clip?.text && liegtUnter(clip, stand.playhead));
  });

  // `void` turns the promise into undefined, since React takes whatever an effect returns for its
  // cleanup function.
  useEffect(() => void eigeneVorlagenLaden(), []);

  // Looks the title up anew, as the selection may have changed since the render. The group
  // switches to "Eigene" only once the template is kept, so a failed save leaves the user where he
  // was.
  async function sichern() {
    const text = gewaehlterTitel()?.text;
    if (text && (await alsVorlageSichern(text))) setGruppe('Eigene');
  }

  return (
    <>
      <div className={styles.kopf}>
        <Knopf groesse="klein" icon={Plus} onClick={({ detail }) => detail < 2 && leerenTextEinsetzen()}>
          Leerer Text
        </Knopf>
        <Knopf
          groesse="klein"
          disabled={!titelId}
          tipp={
            titelId
              ? 'Die Gestaltung dieses Titels als eigene Vorlage sichern. Der Text wird NICHT mitgespeichert.'
              : 'Dafür zuerst einen Titel auswählen'
          }
          onClick={sichern}
        >
          Als Vorlage sichern
        </Knopf>
        <span className={styles.ansicht}>
          {ANSICHTEN.map(({ wert, icon, tipp }) => (
            <IconKnopf
              key={wert}
              icon={icon}
              groesse="klein"
              tipp={tipp}
              aktiv={wert === ansicht}
              onClick={() => {
                setAnsicht(wert);
                // The state above changes the tiles now; this keeps the choice for the next time
                // the panel is mounted.
                vorlagenansichtMerken(wert);
              }}
            />
          ))}
        </span>
      </div>
      {/* Both are two lines high, so that no tile moves from under the pointer when a click selects a title. */}
      <div className={styles.anleitung}>
        <Hinweis>
          {tauscht
            ? 'Ein Titel ist ausgewählt – ein Klick tauscht nur die Gestaltung, dein Text bleibt stehen.'
            : 'Ein Klick setzt den Titel an den Abspielkopf – den Text schreibst du danach rechts im Inspektor.'}
        </Hinweis>
      </div>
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
            waehlen={() => einsetzen(vorlage)}
            loeschen={vorlage.gruppe === 'Eigene' ? () => void eigeneVorlageLoeschen(vorlage) : undefined}
          />
        )}
      />
    </>
  );
}

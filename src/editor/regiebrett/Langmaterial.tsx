/*
 * Turns one long recording into a cut plan, lets the user switch its sentences on and off, and
 * lays the result into the timeline. Planning, its progress and the plan itself live in a store
 * outside, so they don't depend on this view being open. Only the choice of the recording and the
 * user's own wording of the chapters are kept here. The steps build on each other: without a
 * recording with sound there is no plan button, and without a plan no list, no chapters and no
 * takeover.
 */
import { useMemo, useState } from 'react';
import { useStore } from 'zustand';
import { dauerText, minSek } from '../../lib/medien/text.ts';
import { filmkapitel } from '../../lib/regie/filmkapitel.ts';
import type { Langplan } from '../../lib/regie/langplan.ts';
import { hauptzeitachseVon, zeitachseMit } from '../../lib/zeitachse/sequenzen.ts';
import { Auswahl } from '../../ui/Auswahl.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Klappe } from '../../ui/Klappe.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Haken } from '../../ui/Schalter.tsx';
import { Textbereich } from '../../ui/Textfeld.tsx';
import { Laufanzeige, Lauffehler } from '../ansicht/Laufanzeige.tsx';
import { useEditor } from '../store/useEditor.ts';
import { langplanen, langplanUebernehmen, langplatz, zeileSchalten } from './langlauf.ts';
import styles from './RegieBoard.module.css';

/** The chapters as text to change and to copy. */
function Kapitel({ plan: { kapitel, assetId } }: { plan: Langplan }) {
  // Undefined if the project has no main timeline; the chapters are then worked out from an empty
  // list of clips.
  const film = useEditor(({ project }) => zeitachseMit(project, hauptzeitachseVon(project)?.id)?.clips);
  // Worked out again only when the chapters, the clips or the recording change, not with each
  // letter typed into the field.
  const { text, geht, grund, desFilms } = useMemo(
    () => filmkapitel(kapitel, film ?? [], assetId),
    [kapitel, film, assetId],
  );
  // The user's own version, along with the computed text it began from. Null means untouched, and
  // the field follows the computed text. The first change stores that text in aus, and later ones
  // keep it. If the film is then cut differently, the new text no longer equals aus and the
  // warning appears, while the wording stays until new times are fetched. An emptied field stays
  // empty.
  const [eigene, setEigene] = useState<{ zeilen: string; aus: string } | null>(null);
  return (
    <Klappe
      titel={desFilms ? 'Kapitel des Films' : 'Kapitel der ganzen Aufnahme'}
      kurz="für die Beschreibung bei YouTube"
    >
      {geht && (
        <Textbereich
          name="Kapitel"
          rows={5}
          wert={eigene?.zeilen ?? text}
          setze={(zeilen) => setEigene({ zeilen, aus: eigene?.aus ?? text })}
        />
      )}
      <Hinweis>{grund}</Hinweis>
      {eigene && eigene.aus !== text && (
        <div className={styles.knoepfe}>
          <Hinweis art="warnung">Der Film ist inzwischen anders geschnitten.</Hinweis>
          <Knopf groesse="klein" onClick={() => setEigene(null)}>
            Neue Zeiten holen
          </Knopf>
        </div>
      )}
    </Klappe>
  );
}

/** Makes one film from the best sentences of one long recording. */
export function Langmaterial() {
  const assets = useEditor(({ project }) => project.assets);
  const bild = useStore(langplatz);
  // Longest first. Object.values makes a new array, so sorting it leaves the store alone.
  const aufnahmen = Object.values(assets)
    .filter(({ kind, hasAudio }) => kind === 'video' && hasAudio)
    .sort((a, b) => b.duration - a.duration);
  const [gewaehlt, setGewaehlt] = useState<string | null>(null);
  // Falls back to the longest recording if none has been chosen or the chosen one has left the
  // project; undefined only if there is none with sound.
  const medium = aufnahmen.find(({ id }) => id === gewaehlt) ?? aufnahmen[0];
  const { ergebnis: plan } = bild;
  // The chapters are keyed by recording, so a plan for another one starts with fresh chapters
  // instead of inheriting the wording typed for the last. A new plan for the same recording keeps
  // it.
  return (
    <>
      <Hinweis>
        Aus einer langen Aufnahme die vollständigen, dicht gesprochenen Sätze – in ihrer Reihenfolge und
        ungefähr in der Länge, die daneben steht.
      </Hinweis>
      {medium ? (
        <div className={styles.knoepfe}>
          <Auswahl
            name="Lange Aufnahme"
            werte={aufnahmen.map(({ id, name, duration }) => ({
              wert: id,
              text: `${name} · ${minSek(duration)}`,
            }))}
            wert={medium.id}
            setze={setGewaehlt}
          />
          <Knopf disabled={bild.phase === 'laeuft'} onClick={() => langplanen(medium)}>
            Schnittplan machen
          </Knopf>
        </div>
      ) : (
        <Hinweis>Im Projekt ist noch keine Aufnahme mit Ton.</Hinweis>
      )}
      {bild.phase === 'laeuft' && <Laufanzeige bild={bild} />}
      {bild.phase === 'fehler' && <Lauffehler text={bild.fehler} />}
      {plan && (
        <>
          <strong>{plan.kopf}</strong>
          {plan.befund.map((satz) => (
            <Hinweis key={satz}>{satz}</Hinweis>
          ))}
          <div className={styles.planzeilen}>
            {plan.abschnitte
              .flatMap(({ eintraege }) => eintraege)
              .map(({ id, an, text, dauer, warum }) => (
                <Haken key={id} an={an} tipp={warum} setze={(neu) => zeileSchalten(id, neu)}>
                  {text} ({dauerText(dauer)})
                </Haken>
              ))}
          </div>
          <Kapitel key={plan.assetId} plan={plan} />
          <Knopf art="haupt" onClick={langplanUebernehmen}>
            In Zeitachse legen
          </Knopf>
        </>
      )}
    </>
  );
}

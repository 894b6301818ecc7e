/*
 * Lists the animated templates by group, lets the user pick one accent colour for all of them, and
 * inserts a template at the playhead. The tab holds the colour and the id of the open template;
 * each entry gets both as props and reports a click back. The texts live in the form of the open
 * entry, and only its button hands them to the store together with the colour.
 */
import { useState } from 'react';
import { AKZENTFARBE, MG_VORLAGEN, mgStandardTexte } from '../../../lib/mgvorlagen/tabelle.ts';
import { MG_GRUPPEN, type MgVorlagenEintrag } from '../../../lib/mgvorlagen/typen.ts';
import { Farbfeld } from '../../../ui/Farbfeld.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Textfeld } from '../../../ui/Textfeld.tsx';
import { zahlText } from '../../../ui/zahl.ts';
import { editorStore } from '../../store/store.ts';
import { Katalog } from '../Katalog.tsx';
import { VorlagenBild } from './VorlagenBild.tsx';
import styles from './VorlagenReiter.module.css';

/** Small animated compositions, such as lower thirds, that are inserted as ordinary clips. */
export function VorlagenReiter({ suche }: { suche: string }) {
  const [gruppe, setGruppe] = useState<MgVorlagenEintrag['gruppe']>('Bauchbinde');
  const [farbe, setFarbe] = useState(AKZENTFARBE);
  // One id for the whole list, so opening a template closes the one that was open before. Null
  // means that all are closed.
  const [offene, setOffene] = useState<string | null>(null);
  return (
    <Katalog
      gruppen={MG_GRUPPEN}
      gruppe={gruppe}
      setze={setGruppe}
      zeilen={MG_VORLAGEN}
      suche={suche}
      ab={260}
      kopf={
        <label
          className={styles.farbe}
          htmlFor="vorlagenfarbe"
          data-tipp="Gilt für Balken, Striche und Pfeile der Vorlage"
        >
          Akzentfarbe
          <Farbfeld id="vorlagenfarbe" name="Akzentfarbe" wert={farbe} setze={setFarbe} />
        </label>
      }
      kachel={(vorlage) => (
        <Vorlage
          vorlage={vorlage}
          farbe={farbe}
          offen={vorlage.id === offene}
          setze={(offen) => setOffene(offen ? vorlage.id : null)}
        />
      )}
    />
  );
}

interface VorlageProps {
  vorlage: MgVorlagenEintrag;
  farbe: string;
  offen: boolean;
  /**
   * True opens this entry, false closes it; the entry keeps no state of its own about that.
   */
  setze: (offen: boolean) => void;
}

function Vorlage({ vorlage, farbe, offen, setze }: VorlageProps) {
  const { gruppe, name, dauer, hinweis } = vorlage;
  // The parts are counted by building the template with its standard texts, because their number
  // is written down nowhere in the entry that is read here. Nothing is inserted by that. Texts
  // typed into the form don't change the count shown.
  const teile = vorlage.teile(mgStandardTexte(vorlage), farbe).length;
  return (
    <section className={styles.vorlage} data-offen={offen || undefined}>
      <button
        type="button"
        className={styles.kopf}
        aria-expanded={offen}
        data-tipp={hinweis}
        onClick={() => setze(!offen)}
      >
        <VorlagenBild gruppe={gruppe} farbe={farbe} />
        <span className={styles.worte}>
          <span className={styles.name}>{name}</span>
          <span
            className={styles.angaben}
          >{`${zahlText(dauer, 1)} s · ${teile} ${teile === 1 ? 'Teil' : 'Teile'}`}</span>
        </span>
      </button>
      {offen && <Formular vorlage={vorlage} farbe={farbe} />}
    </section>
  );
}

/**
 * Exists only while its entry is open: closing it discards what was typed, and opening it again
 * starts from the standard texts. A new accent colour comes in as a prop and leaves the texts
 * alone.
 */
function Formular({ vorlage, farbe }: { vorlage: MgVorlagenEintrag; farbe: string }) {
  const [texte, setTexte] = useState(() => mgStandardTexte(vorlage));

  // Reads the store at the click, so the playhead's position of that moment counts. The button
  // lets through only clicks with a `detail` below 2: the second click of a double click has 2 and
  // would insert the template twice, while a press by keyboard has 0 and passes.
  function einsetzen() {
    const { vorlageEinsetzen, playhead, select } = editorStore.getState();
    const ids = vorlageEinsetzen(vorlage.id, playhead, texte, farbe);
    // An empty list means that nothing was inserted, and the former selection stays.
    if (ids.length) select(ids);
  }

  return (
    <div className={styles.formular}>
      <Hinweis>{vorlage.hinweis}</Hinweis>
      {vorlage.felder.map(({ key, name }) => (
        <Feldzeile key={key} name={name} fuer={`${vorlage.id}-${key}`}>
          <Textfeld
            id={`${vorlage.id}-${key}`}
            wert={texte[key] ?? ''}
            setze={(text) => setTexte({ ...texte, [key]: text })}
          />
        </Feldzeile>
      ))}
      <Knopf onClick={({ detail }) => detail < 2 && einsetzen()}>Am Abspielkopf einsetzen</Knopf>
      <Hinweis>
        Danach sind es normale Clips: Texte, Formen und Keyframes. Alles lässt sich einzeln ändern, und ein
        Rückgängig nimmt die ganze Vorlage zurück.
      </Hinweis>
    </div>
  );
}

import { useState } from 'react';
import { AKZENTFARBE, MG_VORLAGEN, mgStandardTexte } from '../../../lib/mgvorlagen/tabelle.ts';
import { MG_GRUPPEN, type MgVorlagenEintrag } from '../../../lib/mgvorlagen/typen.ts';
import { KategorieLeiste } from '../../../ui/Chip.tsx';
import { Farbfeld } from '../../../ui/Farbfeld.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Textfeld } from '../../../ui/Textfeld.tsx';
import { zahlText } from '../../../ui/zahl.ts';
import { editorStore } from '../../store/store.ts';
import { VorlagenBild } from './VorlagenBild.tsx';
import styles from './VorlagenReiter.module.css';

/** Small animated compositions, such as lower thirds, that are inserted as ordinary clips. */
export function VorlagenReiter() {
  const [gruppe, setGruppe] = useState<MgVorlagenEintrag['gruppe']>('Bauchbinde');
  const [farbe, setFarbe] = useState(AKZENTFARBE);
  const [offene, setOffene] = useState<string | null>(null);
  return (
    <>
      <KategorieLeiste werte={MG_GRUPPEN} aktiv={gruppe} setze={setGruppe} />
      <label
        className={styles.farbe}
        htmlFor="vorlagenfarbe"
        data-tipp="Gilt für Balken, Striche und Pfeile der Vorlage"
      >
        Akzentfarbe
        <Farbfeld id="vorlagenfarbe" name="Akzentfarbe" wert={farbe} setze={setFarbe} />
      </label>
      <div className={styles.liste}>
        {MG_VORLAGEN.filter((vorlage) => vorlage.gruppe === gruppe).map((vorlage) => {
          const offen = vorlage.id === offene;
          return (
            <section key={vorlage.id} className={styles.vorlage} data-offen={offen || undefined}>
              <button
                type="button"
                className={styles.kopf}
                aria-expanded={offen}
                data-tipp={vorlage.hinweis}
                onClick={() => setOffene(offen ? null : vorlage.id)}
              >
                <VorlagenBild gruppe={vorlage.gruppe} farbe={farbe} />
                <span className={styles.worte}>
                  <span className={styles.name}>{vorlage.name}</span>
                  <span className={styles.angaben}>
                    {`${zahlText(vorlage.dauer, 1)} s · ${vorlage.teile(mgStandardTexte(vorlage), farbe).length} Teile`}
                  </span>
                </span>
              </button>
              {offen && <Formular vorlage={vorlage} farbe={farbe} />}
            </section>
          );
        })}
      </div>
    </>
  );
}

function Formular({ vorlage, farbe }: { vorlage: MgVorlagenEintrag; farbe: string }) {
  const [texte, setTexte] = useState(() => mgStandardTexte(vorlage));

  function einsetzen() {
    const { vorlageEinsetzen, playhead, select } = editorStore.getState();
    const ids = vorlageEinsetzen(vorlage.id, playhead, texte, farbe);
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
      <Knopf art="haupt" onClick={einsetzen}>
        Am Abspielkopf einsetzen
      </Knopf>
      <Hinweis>
        Danach sind es normale Clips: Texte, Formen und Keyframes. Alles lässt sich einzeln ändern, und ein
        Rückgängig nimmt die ganze Vorlage zurück.
      </Hinweis>
    </div>
  );
}

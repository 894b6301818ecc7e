/*
 * Draws the tabs of the work areas and a row of tools beside them. The current area comes from the
 * editor store and a click writes it back, whereas export and the fixed tools open dialogs. Two
 * further buttons appear only when the state calls for them.
 */
import { Captions, Clapperboard, FolderInput, WandSparkles } from 'lucide-react';
import { Knopf } from '../../ui/Knopf.tsx';
import { Reiter } from '../../ui/Reiter.tsx';
import { tastengruppe } from '../../ui/tabhalt.ts';
import { type Dialogname, dialogZeigen } from '../dialoge.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './Bereichsleiste.module.css';

/**
 * `as const` keeps the ids as literal types, so the check for 'export' leaves just the real areas
 * for `setBereich`.
 */
const BEREICHE = [
  { id: 'schnitt', name: 'Schnitt' },
  { id: 'farbe', name: 'Farbe' },
  { id: 'audio', name: 'Audio' },
  { id: 'titel', name: 'Titel' },
  { id: 'export', name: 'Export' },
] as const;

const WERKZEUGE: { dialog: Dialogname; name: string; icon: typeof Captions }[] = [
  { dialog: 'untertitel', name: 'Untertitel', icon: Captions },
  { dialog: 'befehl', name: 'KI-Befehl', icon: WandSparkles },
];

/** The work areas, and beside them the tools that serve in all of them. */
export function Bereichsleiste() {
  const bereich = useEditor((stand) => stand.bereich);
  const setBereich = useEditor((stand) => stand.setBereich);
  const uebernahme = useEditor((stand) => stand.uebernahme);
  // Missing `regieAds` and an empty list of plans both count as none.
  const hatAds = useEditor(({ project }) => Boolean(project.regieAds?.plaene.length));
  // An area without a tab, such as 'regie', gives null, so no tab is shown as active.
  const offen = BEREICHE.find(({ id }) => id === bereich)?.id ?? null;
  // Choosing 'export' leaves `bereich` alone, so the former tab stays active behind the dialog.
  // The `uebernahme` object brings its own label, reason and action; the Ads button is hidden
  // inside 'regie', where it leads.
  return (
    <nav className={styles.leiste} aria-label="Arbeitsbereiche">
      <Reiter
        name="Arbeitsbereiche"
        art="pillen"
        reiter={BEREICHE}
        aktiv={offen}
        setze={(id) => (id === 'export' ? dialogZeigen(id) : setBereich(id))}
      />
      <div className={styles.werkzeuge} {...tastengruppe('Werkzeuge')}>
        {uebernahme && (
          <Knopf
            art="still"
            icon={FolderInput}
            tipp={uebernahme.grund}
            disabled={!uebernahme.kann}
            onClick={uebernahme.tun}
          >
            {uebernahme.wort}
          </Knopf>
        )}
        {hatAds && bereich !== 'regie' && (
          <Knopf
            art="still"
            icon={Clapperboard}
            tipp="Zurück zu den fertigen Anzeigen"
            onClick={() => setBereich('regie')}
          >
            Ads
          </Knopf>
        )}
        {WERKZEUGE.map(({ dialog, name, icon }) => (
          <Knopf key={dialog} art="still" icon={icon} onClick={() => dialogZeigen(dialog)}>
            {name}
          </Knopf>
        ))}
      </div>
    </nav>
  );
}

/*
 * Lays out the large buttons with which one begins or resumes work on the start page. One card
 * opens the format choice, whose open state lives in the page's shared state, so other views can
 * open it as well. The resume card depends on the list of recent projects and on what the editor
 * has loaded. The others hand the page's current format on to the functions that begin a project
 * or open a studio.
 */
import { Popover } from '@base-ui/react/popover';
import { Clapperboard, FolderOpen, Import, Play, Plus, Smartphone } from 'lucide-react';
import type { ComponentProps, ReactNode } from 'react';
import { useStore } from 'zustand';
import { Icon, type IconBild } from '../../ui/Icon.tsx';
import { klassen } from '../../ui/klassen.ts';
import { zuletztStore } from '../projekt/zuletzt.ts';
import { useEditor } from '../store/useEditor.ts';
import { Materialbild, Projektbild } from './Aktionsbild.tsx';
import styles from './Aktionskarten.module.css';
import { bereichOeffnen, mitMaterialBeginnen } from './beginnen.ts';
import { Formatwahl } from './Formatwahl.tsx';
import type { Seitenprops } from './seite.ts';

/** The ways into the editor, the most usual first. */
export function Aktionskarten({ stand, setze, oeffnen, onOpenDialog }: Seitenprops) {
  // Whatever is being searched for. The one that he comes from is still loaded, even if he has only looked at it.
  const geladenes = useEditor(({ project }) => project.filePath);
  // Prefers the entry of the loaded project over the first in the list: with A, B in the list and
  // B loaded, the card offers B. A missing or empty list gives undefined, and the card then offers
  // the open dialog instead.
  const letztes = useStore(zuletztStore, (alle) => alle?.find(({ path }) => path === geladenes) ?? alle?.[0]);
  return (
    <div className={styles.reihe}>
      <Popover.Root open={stand.formatwahl} onOpenChange={(formatwahl) => setze({ formatwahl })} modal>
        <Popover.Trigger
          render={
            <Aktionskarte
              icon={Plus}
              titel="Neues Projekt"
              text="Format wählen und loslegen"
              className={styles.haupt}
            />
          }
        />
        <Formatwahl format={stand.format} />
      </Popover.Root>
      <Aktionskarte
        icon={Import}
        titel="Material hereinziehen"
        text="Dateien ablegen — Velmo legt das Projekt passend dazu an."
        bild={<Materialbild />}
        className={styles.ablage}
        onClick={() => void mitMaterialBeginnen(stand.format)}
      />
      <Aktionskarte
        icon={letztes ? Play : FolderOpen}
        titel="Weitermachen"
        text={
          letztes
            ? `Dort anknüpfen, wo du aufgehört hast: ${letztes.name}`
            : 'Noch kein Projekt — hier ein vorhandenes öffnen.'
        }
        bild={letztes?.thumb ? <img src={letztes.thumb} alt="" className={styles.foto} /> : <Projektbild />}
        className={styles.weiter}
        onClick={() => (letztes ? oeffnen(letztes) : onOpenDialog?.())}
      />
      <Aktionskarte
        icon={Smartphone}
        titel="Shorts machen"
        text="Aus einem langen Video kurze Fassungen"
        onClick={() => bereichOeffnen('shorts', stand.format)}
      />
      <Aktionskarte
        icon={Clapperboard}
        titel="Video erstellen"
        text="Werbevideos aus deinen Aufnahmen — Regie baut den Schnittplan"
        onClick={() => bereichOeffnen('regie', stand.format)}
      />
    </div>
  );
}

/**
 * Takes whatever a button takes, so that a card can serve as the trigger of a popover.
 */
interface AktionskarteProps extends ComponentProps<'button'> {
  icon: IconBild;
  titel: string;
  text: string;
  /** Stands behind the words, or beside them where there is room. */
  bild?: ReactNode;
}

/**
 * The rest must reach the button: through it the popover trigger passes its click handler and ARIA
 * attributes to the card that it renders. className is taken out first and joined with the card's
 * own class, because spreading it would replace that class.
 */
function Aktionskarte({ icon, titel, text, bild, className, ...rest }: AktionskarteProps) {
  return (
    <button type="button" className={klassen(styles.karte, className)} {...rest}>
      {bild}
      <span className={styles.zeichen}>
        <Icon bild={icon} groesse={20} />
      </span>
      <span className={styles.worte}>
        <strong className={styles.titel}>{titel}</strong>
        <span className={styles.text}>{text}</span>
      </span>
    </button>
  );
}

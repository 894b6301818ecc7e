/*
 * Draws a button for each entry of `exportVorlagen`, in the order of that table, and reports the
 * key of the one that is clicked. It keeps no choice itself: the mark follows from `gewaehlt` and
 * moves once the caller passes a new one.
 */
import { AudioLines, Camera, MonitorPlay, Smartphone, Star } from 'lucide-react';
import { exportVorlagen, type Vorlagenname } from '../../lib/export/tabelle.ts';
import { Icon, type IconBild } from '../../ui/Icon.tsx';
import styles from './Vorlagen.module.css';

/**
 * Partial, since a preset can do without a picture: its tile then writes `gross`, or 4K where that
 * is missing too.
 */
const BILDER: Partial<Record<Vorlagenname, IconBild>> = {
  projekt: Star,
  tiktok: Smartphone,
  youtube: MonitorPlay,
  instagram: Camera,
  audio: AudioLines,
};

/** The presets as tiles, the chosen one marked. */
export function Vorlagen({
  gewaehlt,
  waehlen,
}: {
  gewaehlt: Vorlagenname;
  waehlen: (vorlage: Vorlagenname) => void;
}) {
  return (
    <div className={styles.kacheln}>
      {exportVorlagen.map(({ key, name, info, gross, rat }) => {
        const bild = BILDER[key];
        return (
          <button
            key={key}
            type="button"
            className={styles.kachel}
            aria-pressed={key === gewaehlt}
            data-tipp={`${name} · ${info}${rat ? `\n${rat}` : ''}`}
            onClick={() => waehlen(key)}
          >
            <span className={styles.bild}>
              {bild ? <Icon bild={bild} groesse={20} /> : <b>{gross ?? '4K'}</b>}
            </span>
            <span className={styles.name}>{name}</span>
            <span className={styles.info}>{info}</span>
          </button>
        );
      })}
    </div>
  );
}

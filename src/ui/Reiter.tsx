import { Tabs } from '@base-ui/react/tabs';
import { memo, type ReactNode } from 'react';
import { Icon, type IconBild } from './Icon.tsx';
import { klassen } from './klassen.ts';
import styles from './Reiter.module.css';

export interface Reitereintrag<T extends string> {
  id: T;
  name: string;
  icon?: IconBild;
  tipp?: string;
  aus?: boolean;
}

interface ReiterProps<T extends string> {
  reiter: readonly Reitereintrag<T>[];
  /** Null shows no tab as chosen. */
  aktiv: T | null;
  setze: (id: T) => void;
  /** Names the row of tabs for assistive technology. */
  name: string;
  /** "linie" inside a panel, "dicht" for many in two rows, "pillen" above panels, "kacheln" with the icon over the word. */
  art?: 'linie' | 'dicht' | 'pillen' | 'kacheln';
  className?: string;
  /** What the chosen tab shows; leave it out when another panel shows it. */
  children?: ReactNode;
}

/** A row of tabs, and below it the content of the chosen one. */
export function Reiter<T extends string>({
  reiter,
  aktiv,
  setze,
  name,
  art = 'linie',
  className,
  children,
}: ReiterProps<T>) {
  return (
    <Tabs.Root
      className={klassen(styles.wurzel, className)}
      value={aktiv}
      onValueChange={(id: T) => setze(id)}
    >
      <Reihe reiter={reiter} name={name} art={art} />
      {children !== undefined && aktiv !== null && (
        <Tabs.Panel key={aktiv} value={aktiv} className={styles.inhalt}>
          {children}
        </Tabs.Panel>
      )}
    </Tabs.Root>
  );
}

type ReiheProps = Required<Pick<ReiterProps<string>, 'reiter' | 'name' | 'art'>>;

/** So many tiles stand in one row; more of them share two. */
const EINE_REIHE = 7;

/** Drawn anew only when the tabs change: the mark measures them, which would cost every frame of a drag below. */
const Reihe = memo(function Reihe({ reiter, name, art }: ReiheProps) {
  const spalten = reiter.length > EINE_REIHE ? Math.ceil(reiter.length / 2) : reiter.length;
  return (
    <Tabs.List
      className={klassen(styles.reihe, styles[art])}
      style={{ '--spalten': spalten }}
      aria-label={name}
    >
      {reiter.map(({ id, name, icon, tipp, aus }) => (
        <Tabs.Tab key={id} value={id} className={styles.reiter} disabled={aus} data-tipp={tipp ?? name}>
          {icon && <Icon bild={icon} groesse={art === 'kacheln' ? 20 : 16} />}
          <span className={styles.wort}>{name}</span>
        </Tabs.Tab>
      ))}
      <Tabs.Indicator className={styles.zeiger} />
    </Tabs.List>
  );
});

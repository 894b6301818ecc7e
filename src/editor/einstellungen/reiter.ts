/*
 * Sets which tabs the settings have, in which order, and which component fills each; the first one
 * is open at the start.
 */
import type { ComponentType } from 'react';
import { Ablage } from './Ablage.tsx';
import { Bearbeiten } from './Bearbeiten.tsx';
import { Leistung } from './Leistung.tsx';
import { Lizenzen } from './Lizenzen.tsx';
import type { Reiterseite } from './reiterseite.ts';
import { VelmiZugang } from './velmi/VelmiZugang.tsx';
import { Woerterbuch } from './Woerterbuch.tsx';

/** The tabs in their order. */
export const EINSTELLUNGSREITER = [
  { id: 'ablage', name: 'Ablage', Inhalt: Ablage },
  { id: 'bearbeiten', name: 'Bearbeiten', Inhalt: Bearbeiten },
  { id: 'wortschatz', name: 'Wörterbuch', Inhalt: Woerterbuch },
  { id: 'leistung', name: 'Leistung', Inhalt: Leistung },
  { id: 'velmi', name: 'Velmi-AI', Inhalt: VelmiZugang },
  { id: 'lizenzen', name: 'Lizenzen', Inhalt: Lizenzen },
] as const satisfies readonly { id: string; name: string; Inhalt: ComponentType<Reiterseite> }[];

/**
 * A union of the literal ids, such as 'ablage' | 'bearbeiten'. `as const` keeps them literal, and
 * `satisfies` checks the entries without widening them to string.
 */
export type Reiterid = (typeof EINSTELLUNGSREITER)[number]['id'];

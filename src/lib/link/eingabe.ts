import type { Kategorie } from '../bibliothek/kategorien.ts';
import type { Plattform, Quellangaben } from './typen.ts';

/** How a fetched file shall be called and sorted. */
export interface Ablagewunsch {
  name: string;
  kategorie: Kategorie | '';
}

/** What stands in the panel for one web address. */
export interface Linkeingabe {
  adresse: string;
  /** Why it can't be fetched; empty for a good one. */
  grund: string;
  /** What went wrong with it last. It may well go right next time. */
  fehler: string;
  /** What lies behind it, once that was looked up. */
  quelle: { angaben: Quellangaben; plattform: Plattform } | null;
  wunsch: Ablagewunsch;
}

export const LEERE_EINGABE: Linkeingabe = {
  adresse: '',
  grund: '',
  fehler: '',
  quelle: null,
  wunsch: { name: '', kategorie: '' },
};

/** After typing. Another address has nothing of the one before, its name least of all. */
export const getippt = (eingabe: Linkeingabe, adresse: string): Linkeingabe =>
  adresse.trim() === eingabe.adresse.trim()
    ? { ...eingabe, adresse }
    : { ...LEERE_EINGABE, adresse, grund: eingabe.grund };

/** After a look at what lies behind the address. A name that the user has typed stays. */
export const nachgesehen = (eingabe: Linkeingabe, quelle: Linkeingabe['quelle']): Linkeingabe => {
  const { wunsch } = eingabe;
  const name = wunsch.name.trim() ? wunsch.name : (quelle?.angaben.titel ?? '');
  return { ...eingabe, fehler: '', quelle, wunsch: { ...wunsch, name } };
};

/** Whether there is an address to fetch from. */
export const istHolbar = ({ adresse, grund }: Linkeingabe): boolean => adresse.trim() !== '' && !grund;

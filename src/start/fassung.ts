import { velmo } from '../bruecke/zugang.ts';

let statusWort = '';

/** Keeps the development status, such as "beta", for the version texts. */
export function statusWortMerken(status: string | undefined): void {
  statusWort = status ? status.charAt(0).toUpperCase() + status.slice(1) : '';
}

/** A version as people read it, such as "Beta 5.9.0"; empty for none. */
export function anzeigeFassung(version: string): string {
  return version && [statusWort, version].filter(Boolean).join(' ');
}

/** The program's name with a version, such as "Velmo Beta 5.9.0". */
export function titelMitProdukt(version: string): string {
  return ['Velmo', anzeigeFassung(version)].filter(Boolean).join(' ');
}

let gefragt: Promise<string> | null = null;

/** The running version, asked once in a window; empty when nobody can tell. */
export function eigeneFassung(): Promise<string> {
  gefragt ??= Promise.resolve(velmo?.info()).then(
    (info) => {
      statusWortMerken(info?.status);
      return info?.version ?? '';
    },
    () => '',
  );
  return gefragt;
}

import { useEffect, useState } from 'react';
import { velmo } from '../../bruecke/zugang.ts';
import { grossBegonnen } from '../../lib/anzeige/werte.ts';

let statusWort = '';

/** Keeps the development status, such as "beta", for the version texts. */
export function statusWortMerken(status: string | undefined): void {
  statusWort = grossBegonnen(status ?? '');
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

/** Asked once in a window. */
function fassungFragen(): Promise<string> {
  gefragt ??= Promise.resolve(velmo?.info()).then(
    (info) => {
      statusWortMerken(info?.status);
      return info?.version ?? '';
    },
    () => '',
  );
  return gefragt;
}

/** The running version; empty until the host has told it. */
export function useFassung(): string {
  const [version, setVersion] = useState('');
  useEffect(() => {
    void fassungFragen().then(setVersion);
  }, []);
  return version;
}

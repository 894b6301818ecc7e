import { BlockList, isIP } from 'node:net';
import type { Adressbefund, Plattform } from '../../../src/lib/link/typen.ts';

/** Addresses that lead to this machine or into the network around it. IPv4 ones count in their IPv6 notation, too. */
const EIGENES_NETZ = new BlockList();
for (const [netz, bits] of [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['100.64.0.0', 10],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.168.0.0', 16],
] as const)
  EIGENES_NETZ.addSubnet(netz, bits, 'ipv4');
for (const [netz, bits] of [
  ['::', 127],
  ['fc00::', 7],
  ['fe80::', 10],
] as const)
  EIGENES_NETZ.addSubnet(netz, bits, 'ipv6');

const EIGENE_NAMEN = /(^|\.)(localhost|local)$/;

const PLATTFORMEN: readonly [Plattform, RegExp][] = [
  ['youtube', /(^|\.)youtube(-nocookie)?\.com$|^youtu\.be$/],
  ['twitch', /(^|\.)twitch\.tv$/],
  ['kick', /(^|\.)kick\.com$/],
];

function istEigenesNetz(host: string): boolean {
  const adresse = host.replace(/^\[|\]$/g, '');
  const art = isIP(adresse);
  return art ? EIGENES_NETZ.check(adresse, art === 6 ? 'ipv6' : 'ipv4') : EIGENE_NAMEN.test(host);
}

/**
 * Checks an address before any program gets it, and gives it in its normal form. A name and password in it are dropped:
 * Velmo only fetches what everybody may see.
 */
export function adressePruefen(text: string): Adressbefund {
  let url: URL;
  try {
    url = new URL(text.trim());
  } catch {
    return { gut: false, grund: 'Das ist keine gültige Adresse.' };
  }
  if (url.protocol !== 'http:' && url.protocol !== 'https:')
    return { gut: false, grund: 'Nur http- und https-Adressen.' };
  url.username = '';
  url.password = '';
  const host = url.hostname.toLowerCase().replace(/\.+$/, '');
  if (!host || istEigenesNetz(host))
    return { gut: false, grund: 'Adressen im eigenen Netz werden nicht geladen.' };
  const plattform = PLATTFORMEN.find(([, muster]) => muster.test(host.replace(/^www\./, '')))?.[0];
  return { gut: true, url: url.href, host, plattform: plattform ?? 'andere' };
}

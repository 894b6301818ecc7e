import { type ComponentType, type LazyExoticComponent, lazy } from 'react';
import { createStore } from 'zustand/vanilla';
import type { Projekteinstellungen } from '../lib/projekt/typen.ts';

/** The size of a frame that a dialog is opened for, such as that of a planned film. */
export type Dialogformat = Pick<Projekteinstellungen, 'width' | 'height'>;

export interface DialogProps {
  onClose: () => void;
  /** Opens another dialog over this one. */
  zeigen: typeof dialogZeigen;
  format?: Dialogformat | undefined;
}

type Dialog = LazyExoticComponent<ComponentType<DialogProps>>;

/** Every dialog that a command can open. */
export type Dialogname =
  | 'export'
  | 'einstellungen'
  | 'formatwechsel'
  | 'bericht'
  | 'update'
  | 'cloud'
  | 'auto'
  | 'untertitel'
  | 'befehl';

/**
 * The dialogs that exist. Commands, menu entries, keys and buttons of one that doesn't stand here
 * are not shown, so a new dialog appears everywhere by one line.
 */
export const DIALOGE: Partial<Record<Dialogname, Dialog>> = {
  befehl: lazy(() => import('./automatik/KiBefehl.tsx')),
  auto: lazy(() => import('./automatik/AutoSchnittDialog.tsx')),
  bericht: lazy(() => import('./bericht/BerichtMitBild.tsx')),
  cloud: lazy(() => import('./updates/CloudUpdateDialog.tsx')),
  einstellungen: lazy(() => import('./einstellungen/EinstellungenDialog.tsx')),
  export: lazy(() => import('./exportdialog/ExportDialog.tsx')),
  formatwechsel: lazy(() => import('./automatik/FormatwechselDialog.tsx')),
  untertitel: lazy(() => import('./automatik/CaptionDialog.tsx')),
  update: lazy(() => import('./updates/UpdateDialog.tsx')),
};

/** Finds an open dialog or popover in the page. What lies behind it takes neither keys nor files. */
export const IM_DIALOG = '[role=dialog], [role=alertdialog]';

/** The open dialogs, in the order in which they opened. */
export const dialogStore = createStore<{
  offen: { name: Dialogname; format?: Dialogformat | undefined }[];
}>()(() => ({ offen: [] }));

export const dialogGibtEs = (name: Dialogname): boolean => name in DIALOGE;

export function dialogZeigen(name: Dialogname, format?: Dialogformat): void {
  if (!dialogGibtEs(name)) return;
  dialogStore.setState(({ offen }) => ({
    offen: [...offen.filter((einer) => einer.name !== name), { name, format }],
  }));
}

export function dialogSchliessen(name: Dialogname): void {
  dialogStore.setState(({ offen }) => ({ offen: offen.filter((einer) => einer.name !== name) }));
}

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

/** The dialogs. Each needs a command that opens it, or another dialog. */
export const DIALOGE = {
  befehl: lazy(() => import('./automatik/KiBefehl.tsx')),
  auto: lazy(() => import('./automatik/AutoSchnittDialog.tsx')),
  bericht: lazy(() => import('./bericht/BerichtMitBild.tsx')),
  cloud: lazy(() => import('./updates/CloudUpdateDialog.tsx')),
  einstellungen: lazy(() => import('./einstellungen/EinstellungenDialog.tsx')),
  export: lazy(() => import('./exportdialog/ExportDialog.tsx')),
  formatwechsel: lazy(() => import('./automatik/FormatwechselDialog.tsx')),
  untertitel: lazy(() => import('./automatik/CaptionDialog.tsx')),
  update: lazy(() => import('./updates/UpdateDialog.tsx')),
} satisfies Record<string, Dialog>;

export type Dialogname = keyof typeof DIALOGE;

/** Finds an open dialog or popover in the page. What lies behind it takes neither keys nor files. */
export const IM_DIALOG = '[role=dialog], [role=alertdialog]';

/** The open dialogs, in the order in which they opened. */
export const dialogStore = createStore<{
  offen: { name: Dialogname; format?: Dialogformat | undefined }[];
}>()(() => ({ offen: [] }));

export function dialogZeigen(name: Dialogname, format?: Dialogformat): void {
  dialogStore.setState(({ offen }) => ({
    offen: [...offen.filter((einer) => einer.name !== name), { name, format }],
  }));
}

export function dialogSchliessen(name: Dialogname): void {
  dialogStore.setState(({ offen }) => ({ offen: offen.filter((einer) => einer.name !== name) }));
}

import { useEffect, useState } from 'react';
import { velmo } from '../../bruecke/zugang.ts';
import type { DialogProps } from '../dialoge.ts';
import { BerichtDialog } from './BerichtDialog.tsx';

/** Takes a picture of the window first, so that the dialog isn't in it. */
export default function BerichtMitBild({ onClose }: DialogProps) {
  const [bild, setBild] = useState<string | null>();
  useEffect(() => {
    Promise.resolve(velmo?.berichtBildschirm()).then(
      (aufnahme) => setBild(aufnahme ?? null),
      () => setBild(null),
    );
  }, []);
  return bild !== undefined && <BerichtDialog bild={bild} onClose={onClose} />;
}

import type { ComponentType } from 'react';
import { Inspektor } from '../inspektor/Inspektor.tsx';
import { Monitor } from '../monitor/Monitor.tsx';

/**
 * Panels of the workbench that come with later subsystems. A place without a panel leaves its room to the
 * others, so a new one appears by one line.
 */
export const PLAETZE: Partial<Record<'monitor' | 'inspektor', ComponentType>> = {
  monitor: Monitor,
  inspektor: Inspektor,
};

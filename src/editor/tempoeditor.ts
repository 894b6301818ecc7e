import type { ComponentType, LazyExoticComponent } from 'react';
import type { Clip } from '../lib/projekt/typen.ts';

/**
 * The editor of a clip's speed curve, once it exists. The inspector and the timeline's speed window both show
 * it from here.
 */
export const TEMPO_EDITOR: { kurve?: LazyExoticComponent<ComponentType<{ clip: Clip }>> } = {};

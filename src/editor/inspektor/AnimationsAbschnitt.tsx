/*
 * Puts the animation tabs of a clip into the inspector, either inside a collapsible section whose
 * header sums up the chosen animations, or open in a plain group.
 */
import { animationVoll } from '../../lib/animation/standard.ts';
import { animZeile } from '../../lib/animation/tabelle.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { Klappe } from '../../ui/Klappe.tsx';
import { AnimationReiter } from '../animation/AnimationReiter.tsx';
import styles from './Inspektor.module.css';

const SEITEN = ['ein', 'aus', 'kombo'] as const;

/** How a title or sticker comes, moves and goes. */
export function AnimationsAbschnitt({ clip }: { clip: Clip }) {
  const stand = animationVoll(clip.animation);
  // A side without a row in the table yields an empty array, which flatMap drops. The section
  // therefore starts open only when at least one side has a named animation.
  const gewaehlte = SEITEN.flatMap((seite) => animZeile(seite, stand[seite])?.name ?? []);
  return (
    <Klappe titel="Animation" kurz={gewaehlte.join(' · ')} start={gewaehlte.length > 0}>
      <AnimationReiter clip={clip} />
    </Klappe>
  );
}

/** The same on a tab of its own. */
export function OffenerAnimationsAbschnitt({ clip }: { clip: Clip }) {
  return (
    <div className={styles.gruppe}>
      <AnimationReiter clip={clip} />
    </div>
  );
}

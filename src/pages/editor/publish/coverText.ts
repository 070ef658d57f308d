import type { Translate } from '#common/lib/translateType.ts';
import './publishTexts.ts';

interface Named {
  readonly name: string;
  /** Covered where it takes all the room that it can. */
  readonly grown?: boolean;
}

/** So many are named; the others are counted. */
export const NAMED = 3;

export function namesOf(graphics: readonly string[], t: Translate): string {
  const names = graphics.slice(0, NAMED).join(', ');
  const more = graphics.length - NAMED;
  return more > 0 ? t('control.publish.cover.namesMore', { names, more }) : names;
}

/** What a graphic gets in the way of, for whoever switches it on. */
export function coverText(
  { covers, hiddenBy }: { readonly covers: readonly Named[]; readonly hiddenBy: readonly Named[] },
  t: Translate,
): string {
  const hiding = hiddenBy.map(({ name }) => name);
  const covered = covers.map(({ name }) => name).filter((name) => !hiding.includes(name));
  if (hiding.length === 0) {
    const isGrown = covers.some(({ grown }) => grown);
    return t(`control.publish.cover.warn${isGrown ? 'Grown' : ''}`, { names: namesOf(covered, t) });
  }
  if (covered.length === 0) return t('control.publish.cover.hidden', { names: namesOf(hiding, t) });
  const names = { names: namesOf(covered, t), hiding: namesOf(hiding, t) };
  return t('control.publish.cover.hiddenAndCovers', names);
}

/** On the key that takes those off. */
export const insteadText = (t: Translate) => t('control.publish.cover.instead');

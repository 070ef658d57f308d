// What a driver's record says, and which part of it is shown.
import type { CareerEntry, RecentFormEntry } from '#common/domain/live/payloads.ts';
import type { CareerCard } from '#common/domain/scene/careerCard.ts';

/** The category in which the driver has raced most; null for a driver who has not raced. */
export function pickCareerLine(career: readonly CareerEntry[] | null | undefined): CareerEntry | null {
  return (career ?? [])
    .filter(({ starts }) => starts > 0)
    .reduce<CareerEntry | null>((best, line) => (best && best.starts >= line.starts ? best : line), null);
}

/** What is asked for when there is any, else the other one. */
export function resolveBlock(
  block: CareerCard['block'],
  line: CareerEntry | null,
  form: readonly RecentFormEntry[],
): 'career' | 'form' | null {
  const hasForm = form.length > 0;
  if (block === 'form' && hasForm) return 'form';
  if (line) return 'career';
  return hasForm ? 'form' : null;
}

/** How long the name is by its longest word. */
export function careerNameLen(name: string): 's' | 'm' | 'l' {
  const longest = Math.max(...name.split(/\s+/).map((word) => [...word].length));
  if (longest > 13) return 'l';
  return longest > 10 ? 'm' : 's';
}

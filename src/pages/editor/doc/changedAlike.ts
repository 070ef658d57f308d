import equal from 'fast-deep-equal';
import type { MotionSpec } from '#common/document/format/motion.ts';
import { patched } from '#common/lib/patched.ts';

type Motion = MotionSpec | undefined;

/** What was changed from `before` to `next`, changed about the motion of another layer. The rest of it stays. */
export function changedAlike(own: Motion, before: Motion, next: Motion): Motion {
  if (!next) return undefined;
  // Whatever is there at once has no times of its own.
  if (!own) return before?.kind === next.kind ? undefined : next;
  const [from, to] = [before ?? {}, next] as readonly Readonly<Record<string, unknown>>[];
  const fields = Object.keys({ ...from, ...to }).filter((field) => !equal(from?.[field], to?.[field]));
  return patched(own, Object.fromEntries(fields.map((field) => [field, to?.[field]])));
}

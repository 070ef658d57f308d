// When a graphic shows, where the operator has it differ from its design.
import type { GraphicDoc, GraphicTrigger } from '#common/document/format/document.ts';
import { triggerLimits } from '#common/document/format/limits.ts';
import type { RaceDayShowWhen } from '#common/domain/scene/customGraphicLive.ts';
import { clamp } from '#common/lib/clamp.ts';

type Doc = Pick<GraphicDoc, 'triggers'>;
/** Null: as designed. */
type ShowWhen = RaceDayShowWhen | null;

export function hasTriggers({ triggers = [] }: Doc): boolean {
  return triggers.length > 0;
}

export function hasSessionTriggers({ triggers = [] }: Doc): boolean {
  // A trigger without a scope counts as one of the session.
  return triggers.some(({ scope }) => scope !== 'car');
}

export function setShowAlways(showWhen: ShowWhen, on: boolean): ShowWhen {
  // The mode is taken out in both cases, while the holds stay.
  const { mode: _, ...rest } = showWhen ?? {};
  return orNull(on ? { ...rest, mode: 'always' } : rest);
}

/** Without a time the trigger holds as designed. */
export function setTriggerHold(showWhen: ShowWhen, triggerId: string, ms: number | undefined): ShowWhen {
  const { holdMs: before = {}, ...rest } = showWhen ?? {};
  // The old hold is removed first, so without a finite number the trigger falls back to its
  // design.
  const { [triggerId]: _, ...others } = before;
  const isSet = ms !== undefined && Number.isFinite(ms);
  // Whole milliseconds within the limits: 1.6 becomes 2, and 1e9 becomes 120000.
  const holdMs = isSet ? { ...others, [triggerId]: clamp(Math.round(ms), ...triggerLimits.holdMs) } : others;
  return orNull(Object.keys(holdMs).length > 0 ? { ...rest, holdMs } : rest);
}

/**
 * Having no settings left means as designed, which is written as null and not as an empty object.
 */
function orNull(showWhen: RaceDayShowWhen): ShowWhen {
  return Object.keys(showWhen).length > 0 ? showWhen : null;
}

/** The same graphic when every trigger holds as designed. */
export function applyHolds<D extends Doc>(doc: D, showWhen: ShowWhen | undefined): D {
  const holds = showWhen?.holdMs;
  if (!holds || !doc.triggers) return doc;
  const triggers = doc.triggers.map((trigger): GraphicTrigger => {
    // Only own keys count, so an id such as 'constructor' doesn't find an inherited member.
    const holdMs = Object.hasOwn(holds, trigger.id) ? holds[trigger.id] : undefined;
    return holdMs === undefined || holdMs === trigger.holdMs ? trigger : { ...trigger, holdMs };
  });
  // Untouched triggers kept their reference, so comparing by identity shows whether any hold
  // differs.
  return triggers.every((trigger, index) => trigger === doc.triggers?.[index]) ? doc : { ...doc, triggers };
}

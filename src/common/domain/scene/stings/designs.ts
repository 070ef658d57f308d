import { clamp } from '#common/lib/clamp.ts';
import { filledText, int, list, optional, record, required, type ValueOf } from '../section.ts';

const MAX_DESIGN_MS = 10_000;
const time = int(0, 0, MAX_DESIGN_MS);

/** A studio design played as a sting, with its times from the start. One that never covers the picture is none. */
const design = record(
  {
    id: required(filledText(200)),
    name: optional(filledText(60)),
    durationMs: required(int(200, 200, MAX_DESIGN_MS)),
    coverStartMs: required(time),
    coverEndMs: required(time),
    revealLeadMs: optional(time),
  },
  (value) => {
    const within = (ms: number): number => clamp(ms, 0, value.durationMs);
    const held = {
      ...value,
      coverStartMs: within(value.coverStartMs),
      coverEndMs: within(value.coverEndMs),
      ...(value.revealLeadMs !== undefined && { revealLeadMs: within(value.revealLeadMs) }),
    };
    return held.coverStartMs < held.coverEndMs ? held : undefined;
  },
);
export type DesignSting = ValueOf<typeof design>;

export const designStings = optional(list(design, { max: 24, by: (one) => one.id, filled: true }));

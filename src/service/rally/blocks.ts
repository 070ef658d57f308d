import type { RallyBlock } from '#common/domain/bridge/rally.ts';

/** What the simulator shares of itself, in the order in which it is read. */
export const blockBytes: Readonly<Record<RallyBlock, number>> = { physics: 296, graphics: 268, static: 200 };

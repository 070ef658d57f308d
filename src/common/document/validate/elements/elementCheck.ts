import type { DocContext } from '../context.ts';

/** Checks a whole element; handed to the checks of those that hold others. */
export type ElementCheck = (element: unknown, context: DocContext) => string | null;

import { useMemo, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';

/** Longer than anybody looks at it. */
const DAY_MS = 24 * 3600_000;

/** What cars set off, like a penalty, has happened to one of them. */
export function useAllFired({ triggers }: Pick<GraphicDoc, 'triggers'>): Readonly<Record<string, number>> {
  const [until] = useState(() => Date.now() + DAY_MS);
  return useMemo(() => Object.fromEntries((triggers ?? []).map(({ id }) => [id, until])), [triggers, until]);
}

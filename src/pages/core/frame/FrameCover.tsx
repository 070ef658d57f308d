import { use } from 'react';
import { useCoverReport } from './covers.tsx';
import type { CoverKey } from './coverTable.ts';
import { FrameRootContext } from './frameContexts.ts';

/** Stands in an overlay while it is shown: what lies below it gives way. */
export function FrameCover({ overlay }: { overlay: CoverKey }) {
  useCoverReport(overlay, use(FrameRootContext), true);
  return null;
}

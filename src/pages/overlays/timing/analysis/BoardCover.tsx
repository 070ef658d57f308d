import { use } from 'react';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';

/** Stands in a board while it is shown: what lies below it gives way. */
export function BoardCover({ overlay }: { overlay: 'ones-to-watch' | 'position-chart' }) {
  useCoverReport(overlay, use(FrameRootContext), true);
  return null;
}

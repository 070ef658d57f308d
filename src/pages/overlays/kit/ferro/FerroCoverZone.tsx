import { type ReactNode, useState } from 'react';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import type { CoverKey } from '../../../core/frame/coverTable.ts';

interface Props {
  /** Its own for each graphic. */
  coverKey: CoverKey;
  active: boolean;
  /** Its place, where that isn't the foot of the picture. */
  className?: string;
  children: ReactNode;
}

/** The place of panels. While active, other graphics make room for the first one inside. */
export function FerroCoverZone({ coverKey, active, className = 'ferro-foot', children }: Props) {
  const [host, setHost] = useState<HTMLElement | null>(null);
  useCoverReport(coverKey, host, active);
  return (
    <div ref={setHost} className={className}>
      {children}
    </div>
  );
}

import { type ReactNode, useState } from 'react';
import { useCoverReport } from '../../../core/frame/covers.tsx';

interface Props {
  /** Its own for each graphic. */
  coverKey: string;
  active: boolean;
  className?: string;
  children: ReactNode;
}

/** The cards that have the same place. */
const covered = ['driver-card', 'laps-led', 'stayed-out', 'sponsors', 'broadcast-team'];

/** While active, they make room for the first element inside. */
export function FerroCoverZone({ coverKey, active, className, children }: Props) {
  const [host, setHost] = useState<HTMLElement | null>(null);
  useCoverReport(coverKey, host, active, covered);
  return (
    <div ref={setHost} className={className}>
      {children}
    </div>
  );
}

import { type ReactNode, useState } from 'react';
import { useCoverReport } from '../../../../core/frame/covers.tsx';

interface Props {
  /** Its own for each graphic. */
  coverKey: string;
  active: boolean;
  className?: string;
  children: ReactNode;
}

const covered = ['driver-card'];

/** While active, the driver card makes room for the first element inside. */
export function FerroCoverZone({ coverKey, active, className, children }: Props) {
  const [host, setHost] = useState<HTMLElement | null>(null);
  useCoverReport(coverKey, host, active, covered);
  return (
    <div ref={setHost} className={className}>
      {children}
    </div>
  );
}

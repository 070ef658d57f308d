import { type CSSProperties, type ReactNode, useRef } from 'react';
import { leftLimit } from '../flags/leftLimit.ts';
import { useFit } from '../flags/StatusCard.tsx';

interface Props {
  themeId: string;
  /** The size that the operator has chosen. */
  style?: CSSProperties | undefined;
  children: ReactNode;
}

/** Where the status strip stands: beside the tower, and smaller when it would be too wide. */
export function StatusPlace({ themeId, style, children }: Props) {
  const place = useRef<HTMLDivElement>(null);
  useFit(place, leftLimit(themeId));
  return (
    <div ref={place} className="status" style={style}>
      {children}
    </div>
  );
}

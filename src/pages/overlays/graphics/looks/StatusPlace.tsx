import { type CSSProperties, type ReactNode, useRef } from 'react';
import { useFit } from '../flags/StatusCard.tsx';
import { useLeftLimit } from '../flags/useLeftLimit.ts';

interface Props {
  themeId: string;
  /** The size that the operator has chosen. */
  style?: CSSProperties | undefined;
  children: ReactNode;
}

/** Where the status strip stands: beside the tower, and smaller when it would be too wide. */
export function StatusPlace({ themeId, style, children }: Props) {
  const place = useRef<HTMLDivElement>(null);
  useFit(place, useLeftLimit(themeId));
  return (
    <div ref={place} className="status" style={style}>
      {children}
    </div>
  );
}

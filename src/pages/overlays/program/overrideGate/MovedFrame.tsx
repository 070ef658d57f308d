import { type ReactNode, useState } from 'react';
import { EMPTY_ATTRIBUTE, useHasContent } from '../../../core/frame/overlayContent.ts';

interface Props {
  transform: string;
  /** Of the transformation. */
  origin: string;
  children: ReactNode;
}

/** The whole picture in another size or place. Without anything in it, it leaves the overlay's place to others. */
export function MovedFrame({ transform, origin, children }: Props) {
  const [root, setRoot] = useState<HTMLElement | null>(null);
  const hasContent = useHasContent(root, true);
  return (
    <div
      ref={setRoot}
      style={{ position: 'fixed', inset: 0, transform, transformOrigin: origin }}
      {...(!hasContent && { [EMPTY_ATTRIBUTE]: '' })}
    >
      {children}
    </div>
  );
}

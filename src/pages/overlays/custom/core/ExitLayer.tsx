import { type CSSProperties, type ReactNode, useEffect, useEffectEvent, useRef } from 'react';
import { isExit } from './isExit.ts';

interface Props {
  /** What leaves, drawn in its exit. */
  children: ReactNode;
  onGone(): void;
  style?: CSSProperties;
  testId?: string;
}

/** Holds what has been taken away for as long as any part of it still moves out. */
export function ExitLayer({ children, onGone, style, testId }: Props) {
  const layer = useRef<HTMLDivElement>(null);
  const gone = useEffectEvent(onGone);
  useEffect(() => {
    let isLeaving = false;
    const exits = (layer.current?.getAnimations({ subtree: true }) ?? []).filter(isExit);
    // One that is cancelled has ended too.
    void Promise.allSettled(exits.map(({ finished }) => finished)).then(() => {
      if (!isLeaving) gone();
    });
    return () => {
      isLeaving = true;
    };
  }, []);
  return (
    <div ref={layer} style={{ ...place, ...style }} data-testid={testId}>
      {children}
    </div>
  );
}

const place: CSSProperties = { position: 'absolute', left: 0, top: 0, pointerEvents: 'none' };

import { type ReactNode, useState } from 'react';
import { useLeaveKeyboard } from '../../../core/ui/useLeaveKeyboard.ts';

const DEAF_MS = 500;

/**
 * Messages take each other's place by themselves, also under the pointer: a press that was meant for the one before does
 * nothing. Its key is that of the message.
 */
export function FreshGuard({ children }: { children: ReactNode }) {
  const [shownAt] = useState(Date.now);
  const guard = useLeaveKeyboard();
  return (
    <div
      ref={guard}
      style={{ display: 'contents' }}
      onClickCapture={(event) => {
        if (Date.now() - shownAt < DEAF_MS) event.stopPropagation();
      }}
    >
      {children}
    </div>
  );
}

import { type ReactNode, useState } from 'react';

const DEAF_MS = 500;

/**
 * Messages take each other's place by themselves, also under the pointer: a press that was meant for the one before does
 * nothing. Its key is that of the message.
 */
export function FreshGuard({ children }: { children: ReactNode }) {
  const [shownAt] = useState(Date.now);
  return (
    <div
      style={{ display: 'contents' }}
      onClickCapture={(event) => {
        if (Date.now() - shownAt < DEAF_MS) event.stopPropagation();
      }}
    >
      {children}
    </div>
  );
}

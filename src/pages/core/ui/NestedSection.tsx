import { type ReactNode, useEffect, useState } from 'react';
import { useStoredSwitch } from '../storage/useStoredSwitch.ts';
import { Disclosure } from './Disclosure.tsx';
import { onNestedReveal } from './nestedReveal.ts';

interface Props {
  title: string;
  hint?: ReactNode;
  /** Until the operator has opened or closed it himself. */
  defaultOpen?: boolean;
  /** Opens it for now, whatever the operator left. */
  forceOpen?: boolean;
  children: ReactNode;
}

/** A `Disclosure` that stays open or closed as the operator left it; a search that finds a row in it opens it. */
export function NestedSection({ title, hint, defaultOpen, forceOpen = false, children }: Props) {
  const [isLeftOpen, leaveOpen] = useStoredSwitch(`qor.settings.nested.${title}`, defaultOpen);
  const [isRevealed, reveal] = useState(forceOpen);
  useEffect(() => {
    if (forceOpen) reveal(true);
  }, [forceOpen]);
  useEffect(
    () =>
      onNestedReveal((request) => {
        if (request.title === title) reveal(request.open);
      }),
    [title],
  );
  const toggle = (open: boolean) => {
    reveal(false);
    leaveOpen(open);
  };
  return (
    <Disclosure title={title} hint={hint} open={isLeftOpen || isRevealed} onToggle={toggle}>
      {children}
    </Disclosure>
  );
}

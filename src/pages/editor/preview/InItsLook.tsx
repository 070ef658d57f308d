import { type ReactNode, use } from 'react';
import { ThemeStateContext } from '../../core/theme/ThemeStateContext.ts';
import { useLook } from '../look/lookEditor.ts';
import { LookScope } from './LookScope.tsx';

/** Draws a graphic in the look within which it is edited; without one in the look on air. */
export function InItsLook({ children }: { children: ReactNode }) {
  return use(ThemeStateContext) ? <Scoped>{children}</Scoped> : children;
}

function Scoped({ children }: { children: ReactNode }) {
  const look = useLook((now) => now);
  return <LookScope look={look}>{children}</LookScope>;
}

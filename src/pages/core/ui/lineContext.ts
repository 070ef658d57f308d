import { createContext, use } from 'react';

interface LineValues {
  readonly label?: string;
  readonly size?: 's';
}

/** What a line gives to the controls in it. */
export const LineContext = createContext<LineValues>({});

/** What a control is called: by itself, or else by its line. */
export function useLabel(own: string | undefined): string {
  const { label = '' } = use(LineContext);
  return own ?? label;
}

/** In the editors' panels controls are as small as can be: numbers have no buttons there. */
export function useIsSmallLine(): boolean {
  return use(LineContext).size === 's';
}

/** How large a control is: small in small lines, if it doesn't say. */
export function useSize<S extends string>(own: S | undefined): S | 's' | 'm' {
  const { size = 'm' } = use(LineContext);
  return own ?? size;
}

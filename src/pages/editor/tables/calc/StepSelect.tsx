import type { ReactNode } from 'react';
import { Line } from '../../../core/ui/Line.tsx';
import { Select, type SelectOption } from '../../../core/ui/Select.tsx';

interface Props<V extends string> {
  /** What is chosen, and of which step. */
  label: string;
  value: V;
  options: readonly SelectOption<V>[];
  onChange: (value: V) => void;
  /** Beside it in the same line. */
  children?: ReactNode;
}

/** A choice of a step, below the name of the step. */
export function StepSelect<V extends string>({ children, ...choice }: Props<V>) {
  return (
    <Line label="">
      <Select {...choice} />
      {children}
    </Line>
  );
}

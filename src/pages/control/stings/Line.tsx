import type { ReactNode } from 'react';

interface Props {
  label: string;
  title?: string;
  children: ReactNode;
}

/** What is set at the left, how at the right. */
export function Line({ label, title, children }: Props) {
  return (
    <div className="ui-line" title={title}>
      <span>{label}</span>
      <span className="stg-set">{children}</span>
    </div>
  );
}

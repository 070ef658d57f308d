import type { ReactNode } from 'react';
import './form.css';

interface Props {
  label: string;
  tip?: string;
  children: ReactNode;
}

/** A row for what no table describes: what it is at the left, how it is set at the right. */
export function FormLine({ label, tip, children }: Props) {
  return (
    <div className="ui-line">
      <span title={tip}>{label}</span>
      <span className="form-set">{children}</span>
    </div>
  );
}

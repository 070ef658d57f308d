import './ui.css';
import { type ReactNode, useId, useMemo } from 'react';
import { LineContext } from './lineContext.ts';

interface Props {
  /** Also the name of each control in the line that has no label of its own. */
  label: string;
  /** Explains the label to the pointer. */
  tip?: string;
  /** Explains it below; for large lines. */
  hint?: ReactNode;
  /** "s" for the editors' panels, where all controls are small too; "l" for pages of settings. */
  size?: 's' | 'm' | 'l';
  className?: string;
  /** Beside the label: the way back to the usual value. */
  mark?: ReactNode;
  children: ReactNode;
}

/** What it is at the left, how it is set at the right. */
export function Line({ label, tip, hint, size = 'm', className = '', mark, children }: Props) {
  const id = useId();
  const values = useMemo(() => (size === 's' ? { label, size } : { label }), [label, size]);
  const controls = <LineContext value={values}>{children}</LineContext>;
  return size === 'l' ? (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out in columns.
    <div role="group" aria-labelledby={id} title={tip} className={`set-field ${className}`}>
      <div className="set-field-head">
        <span id={id} className="set-field-label">
          {label}
          {mark}
        </span>
        {hint && <span className="set-field-hint">{hint}</span>}
      </div>
      <div className="set-field-control">{controls}</div>
    </div>
  ) : (
    <div className={`ui-line ${size === 's' ? 's' : ''} ${className}`}>
      <span title={tip}>
        {label}
        {mark}
      </span>
      <span className="ui-line-set">{controls}</span>
    </div>
  );
}

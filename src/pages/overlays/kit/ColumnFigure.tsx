import type { ComponentProps } from 'react';
import { useCommonMost } from '../../core/frame/CommonMost.tsx';

interface Props extends ComponentProps<'span'> {
  /** The column, among others of the graphic. */
  of: string;
  children: string;
}

/** A figure in a column that is as wide as its widest one, in every font. */
export function ColumnFigure({ of, className, children, ...span }: Props) {
  const digits = useCommonMost(`${of} digits`, digitsWide(children));
  return (
    <span {...span} className={`air-num air-column ${className ?? ''}`} data-widest={'0'.repeat(digits)}>
      {children}
    </span>
  );
}

/** "+241.5" is as wide as six. */
function digitsWide(figure: string): number {
  const points = figure.match(/[.,]/g)?.length ?? 0;
  return Math.ceil(figure.length - points / 2);
}

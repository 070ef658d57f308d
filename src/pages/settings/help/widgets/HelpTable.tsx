/*
 * Frames the help tables: text keys become the translated head row, and the caller's rows go into
 * the body as they are, so their cells must follow the order of the heads.
 */
import type { ReactNode } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';

interface Props {
  /** Keys of the texts over the columns. */
  heads: readonly string[];
  children: ReactNode;
}

export function HelpTable({ heads, children }: Props) {
  const t = useTranslate();
  return (
    <table className="help-table">
      <thead>
        <tr>
          {heads.map((key) => (
            <th key={key}>{t(key)}</th>
          ))}
        </tr>
      </thead>
      <tbody>{children}</tbody>
    </table>
  );
}

/** A key of the keyboard. */
export function HelpKey({ children }: { children: ReactNode }) {
  return <kbd className="help-kbd">{children}</kbd>;
}

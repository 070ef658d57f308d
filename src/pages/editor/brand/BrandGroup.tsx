import './brandTexts.ts';
import './brand.css';
import type { ReactNode } from 'react';

interface Props {
  title: string;
  hint?: string;
  /** At the right end of the title. */
  end?: ReactNode;
  children: ReactNode;
}

/** One subject of a look: its name, what it means, and what changes it. */
export function BrandGroup({ title, hint, end, children }: Props) {
  return (
    <section className="bd-group" aria-label={title}>
      <header>
        <h3>{title}</h3>
        {end}
      </header>
      {hint && <p className="bd-hint">{hint}</p>}
      {children}
    </section>
  );
}

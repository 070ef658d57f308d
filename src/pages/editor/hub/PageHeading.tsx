import type { ReactNode } from 'react';

interface Props {
  title: string;
  /** What the page is for, below its title. */
  hint?: string;
  /** Keys at its right. */
  children?: ReactNode;
}

/** The keyboard is here when a page of the home opens. */
export function PageHeading({ title, hint, children }: Props) {
  return (
    <header className="hub-head">
      <div>
        <h1 tabIndex={-1} data-hub-heading>
          {title}
        </h1>
        {hint && <p>{hint}</p>}
      </div>
      {children}
    </header>
  );
}

/*
 * Puts a heading and a common frame around a commentator card's content.
 */
import type { ReactNode } from 'react';

export function Card({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="cm-card">
      <h2>{title}</h2>
      {children}
    </section>
  );
}

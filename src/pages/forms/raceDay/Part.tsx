import { type ReactNode, useId } from 'react';
import '../kit/form.css';
import './raceDayTexts.ts';
import './raceDay.css';

/** A subject of what can be changed live. */
export function Part({ title, children }: { title: string; children: ReactNode }) {
  const id = useId();
  return (
    <section className="rd-part" aria-labelledby={id}>
      <h4 id={id}>{title}</h4>
      {children}
    </section>
  );
}

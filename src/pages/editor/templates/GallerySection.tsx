import { type ReactNode, useId, useRef } from 'react';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import './templates.css';

/** A page of its own, in place of the canvas, or the narrow list in a panel. */
export type GalleryView = 'page' | 'panel' | 'rail';

interface Props {
  view: GalleryView;
  /** Within the built-in ones. */
  isInner?: boolean;
  title: string;
  count: number;
  hint?: ReactNode;
  /** Its cards. */
  children: ReactNode;
}

/** Some of what there is to begin from, under its name. */
export function GallerySection({ view, isInner = false, title, count, hint, children }: Props) {
  const id = useId();
  const level = (view === 'page' ? 2 : 4) + (isInner ? 1 : 0);
  const Heading = `h${level}` as 'h2';
  return (
    <section aria-labelledby={id} className="tp-section">
      <Heading>
        <span id={id}>{title}</span> <span className="tp-number">{count}</span>
      </Heading>
      {hint && <p className="tp-hint">{hint}</p>}
      <Cards>{children}</Cards>
    </section>
  );
}

/** One stop of the Tab key; the arrows lead from card to card. */
function Cards({ children }: { children: ReactNode }) {
  const list = useRef<HTMLUListElement>(null);
  const keys = useArrowKeys(list, 'grid');
  return (
    <ul ref={list} className="tp-cards" {...keys}>
      {children}
    </ul>
  );
}

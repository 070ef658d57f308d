import { type KeyboardEvent, type ReactNode, useId, useRef } from 'react';
import { focusableIn } from '../../core/ui/moveFocus.ts';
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

/** One stop of the Tab key; the arrows lead from card to card, up and down also into the next section. */
function Cards({ children }: { children: ReactNode }) {
  const list = useRef<HTMLUListElement>(null);
  const { onFocus, onKeyDown } = useArrowKeys(list, 'grid');
  const move = (event: KeyboardEvent<HTMLElement>) => {
    const before = document.activeElement;
    onKeyDown(event);
    if (event.defaultPrevented && document.activeElement === before) leaveSection(event);
  };
  return (
    <ul ref={list} className="tp-cards" onFocus={onFocus} onKeyDown={move}>
      {children}
    </ul>
  );
}

function leaveSection({ key, currentTarget }: KeyboardEvent<HTMLElement>): void {
  const lists = [...document.querySelectorAll('.tp-cards')];
  const here = lists.indexOf(currentTarget);
  if (key === 'ArrowDown')
    lists
      .slice(here + 1)
      .flatMap((list) => focusableIn(list))[0]
      ?.focus();
  if (key === 'ArrowUp')
    lists
      .slice(0, here)
      .flatMap((list) => focusableIn(list))
      .at(-1)
      ?.focus();
}

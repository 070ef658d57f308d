import './ui.css';
import { type ReactNode, use, useId } from 'react';
import { GroupTitleContext } from './GroupTitleContext.ts';
import { Icon } from './Icon.tsx';

interface SectionProps {
  title?: string;
  /** What it is good for, in one line. */
  hint?: ReactNode;
  /** Beside the title. */
  end?: ReactNode;
  /** A value of `data-tour`: a guided tour leads here. */
  tourAnchor?: string;
  className?: string;
  children: ReactNode;
}

/** A subject of an editor's panel; a rule parts it from the next one. */
export function PanelSection({
  title: named,
  hint,
  end,
  tourAnchor,
  className = '',
  children,
}: SectionProps) {
  const id = useId();
  const title = use(GroupTitleContext) === named && !end ? undefined : named;
  return (
    <section className={`ui-section ${className}`} aria-labelledby={title && id} data-tour={tourAnchor}>
      {title && (
        <header>
          <h3 id={id}>{title}</h3>
          {end}
        </header>
      )}
      {hint && <p className="ui-section-hint">{hint}</p>}
      {children}
    </section>
  );
}

interface FoldProps {
  label: string;
  /** What is set now: an icon or a swatch, and a word. */
  face: ReactNode;
  open: boolean;
  onToggle: (open: boolean) => void;
  children: ReactNode;
}

/** One setting that needs more room than its line: what is set stands on the key, its controls open below it. */
export function FoldRow({ label, face, open, onToggle, children }: FoldProps) {
  const id = useId();
  return (
    <>
      <div className="ui-line s">
        <span id={id}>{label}</span>
        <span className="ui-line-set">
          <button
            type="button"
            className={`ui-btn s ui-fold ${open ? 'on' : ''}`}
            aria-labelledby={id}
            aria-expanded={open}
            onClick={() => onToggle(!open)}
          >
            <span>{face}</span>
            <Icon name={open ? 'chevron-up' : 'chevron-down'} size={14} />
          </button>
        </span>
      </div>
      {open && (
        // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out as its content wants.
        <div role="group" className="ui-fold-body" aria-labelledby={id}>
          {children}
        </div>
      )}
    </>
  );
}

import { useState } from 'react';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { Menu, type MenuItem } from '../../core/ui/Menu.tsx';

interface Props {
  /** What it chooses. */
  label: string;
  /** The choice that holds, as a sign. */
  glyph: string;
  items: readonly MenuItem[];
  className?: string;
}

/** A small key beside an overlay that chooses what it shows. */
export function ShowDropdown({ label, glyph, items, className = '' }: Props) {
  const [anchor, setAnchor] = useState<Element | null>(null);
  return (
    <>
      <Button
        kind="quiet"
        size="s"
        label={label}
        className={`ob-mvdd-btn ${className}`}
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
      >
        <span className="ob-mvdd-glyph" aria-hidden>
          {glyph}
        </span>
        <Icon name="chevron-down" size={12} />
      </Button>
      {anchor && <Menu label={label} items={items} anchor={anchor} onClose={() => setAnchor(null)} />}
    </>
  );
}

/*
 * Draws a toolbar item in one of three ways: as its own `Field`, as a key that runs something, or
 * as a key that opens a panel. A panel goes through `ItemFloat`, which places it and provides the
 * function that closes it, to `ItemPanel`, which loads the component. The latter two are exported,
 * so a panel can also be opened from another key.
 */
import { type ComponentType, type CSSProperties, useRef, useState } from 'react';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Loading } from '../../core/ui/Empty.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { PanelFloat } from '../../core/ui/PanelFloat.tsx';
import { useTriedChoices } from '../../core/ui/rehearsal.ts';
import { CloseToolContext } from './CloseToolContext.ts';
import type { ToolbarItem } from './items.ts';

/** A tool as a key: it does something, or its panel opens beside it. */
export function ItemKey({ item, size }: { item: ToolbarItem; size?: 's' | 'm' }) {
  const { label, hasWords, pressed, Field, run, panel, value } = item;
  const key = useRef<HTMLButtonElement>(null);
  const [isOpen, setOpen] = useState(false);
  // Those that are on or off change the graphic, and nothing else.
  const { bind } = useTriedChoices<true>(() => run?.(), true);
  if (Field) return <Field />;
  return (
    <>
      <Button
        ref={key}
        kind={value === 'list' ? 'key' : 'quiet'}
        size={size}
        label={hasWords ? undefined : label}
        on={pressed || isOpen || undefined}
        iconEnd={value === 'list' ? 'chevron-down' : undefined}
        title={label}
        aria-haspopup={run ? undefined : 'dialog'}
        aria-expanded={run ? undefined : isOpen}
        {...(run && pressed !== undefined ? bind(true, label) : { onClick: run ?? (() => setOpen(!isOpen)) })}
      >
        <ItemFace item={item} />
        {hasWords && <span className="ui-cut">{label}</span>}
      </Button>
      {isOpen && panel && key.current && (
        <ItemFloat label={label} anchor={key.current} load={panel} onClose={() => setOpen(false)} />
      )}
    </>
  );
}

/** Its colour, or its icon. */
export function ItemFace({ item: { swatch, icon } }: { item: ToolbarItem }) {
  // A colour wins over an icon when an item has both.
  if (swatch) return <i className="ui-swatch" style={{ '--swatch': swatch } as CSSProperties} />;
  return icon ? <Icon name={icon} /> : null;
}

interface FloatProps {
  label: string;
  anchor: HTMLElement;
  load: () => Promise<ComponentType>;
  onClose: () => void;
}

/**
 * The same `onClose` serves the float and, through the context, whatever is inside the panel.
 */
export function ItemFloat({ label, anchor, load, onClose }: FloatProps) {
  return (
    <PanelFloat label={label} anchor={anchor} className="tb-float" bodyClass="tb-panel" onClose={onClose}>
      {() => (
        <CloseToolContext value={onClose}>
          <ItemPanel load={load} />
        </CloseToolContext>
      )}
    </PanelFloat>
  );
}

/** Items are made anew with every change: the panel that was opened stays. */
export function ItemPanel({ load }: { load: () => Promise<ComponentType> }) {
  // The initializer runs on the first drawing alone. Calling `lazyPage` on each drawing could give
  // React a new component type, and the panel would be mounted again and lose its state. A
  // different `load` passed later has no effect while this stays mounted.
  const [Panel] = useState(() => lazyPage(load, Loading));
  return <Panel />;
}

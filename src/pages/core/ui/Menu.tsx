import './ui.css';
import './uiTexts.ts';
import { type CSSProperties, type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react';
import { useTranslate } from '../texts/useTranslate.ts';
import { Button, type ButtonProps } from './Button.tsx';
import { Float, type FloatAnchor } from './Float.tsx';
import { Icon } from './Icon.tsx';
import type { IconName } from './icons.ts';
import { focusableIn, moveFocus } from './moveFocus.ts';

interface MenuAction {
  readonly label: string;
  /** A second line. */
  readonly note?: string;
  readonly hint?: string;
  readonly icon?: IconName;
  /** A colour in place of the icon. */
  readonly swatch?: string;
  /** The hotkey that does the same. */
  readonly keys?: string;
  /** The same for programs that read the page out: "Control+D". */
  readonly ariaKeys?: string;
  /** Ticked or not; absent for an action. */
  readonly on?: boolean;
  /** Ticked in place of the others. */
  readonly radio?: true;
  readonly disabled?: boolean;
  /** Greyed, but it can be chosen: then it tells why it can't be done. */
  readonly refused?: boolean;
  /** Closes or removes something: stands last, after a rule. */
  readonly warn?: boolean;
  /** Takes away what the operator has arranged himself: only a second press does it. */
  readonly replaces?: true;
  readonly onSelect: () => void;
}
export type MenuItem = MenuAction | { readonly heading: string } | 'rule';

interface Props {
  label: string;
  items: readonly MenuItem[];
  anchor: FloatAnchor;
  /** "right-start": for a place in the window, whose menu may lie above and below it. */
  placement?: 'bottom-start' | 'bottom-end' | 'right-start';
  onClose: () => void;
}

/** A menu at its anchor. Gives the focus back where it came from. */
export function Menu({ label, items, anchor, placement = 'bottom-start', onClose }: Props) {
  const list = useRef<HTMLDivElement>(null);
  const before = useRef<Element | null>(null);

  useLayoutEffect(() => {
    before.current = document.activeElement;
    const first = list.current && focusableIn(list.current)[0];
    first?.focus({ preventScroll: true });
  }, []);

  const leave = () => {
    onClose();
    if (before.current instanceof HTMLElement) before.current.focus();
  };
  const onKeyDown = (event: KeyboardEvent) => {
    // What stands around the menu has its own use for these keys.
    event.stopPropagation();
    if (event.key === 'Escape' || event.key === 'Tab') {
      event.preventDefault();
      leave();
      return;
    }
    const rows = list.current ? focusableIn(list.current) : [];
    if (!moveFocus(event, rows, 'column') && event.key.length === 1)
      rowBeginningWith(event.key, rows)?.focus();
  };

  return (
    <Float anchor={anchor} placement={placement} onClose={onClose} className="ui-menu">
      <div ref={list} role="menu" aria-label={label} tabIndex={-1} onKeyDown={onKeyDown}>
        {items.map((item, index) => {
          // biome-ignore-start lint/suspicious/noArrayIndexKey: rules and headings have nothing else.
          if (item === 'rule') return <hr key={index} className="ui-rule" />;
          if ('heading' in item) {
            return (
              <div key={index} className="ui-menu-head">
                {item.heading}
              </div>
            );
          }
          // biome-ignore-end lint/suspicious/noArrayIndexKey: see above.
          return (
            <MenuRow
              key={`${index} ${item.label}`}
              item={item}
              onSelect={() => {
                leave();
                item.onSelect();
              }}
            />
          );
        })}
      </div>
    </Float>
  );
}

function MenuRow({ item, onSelect }: { item: MenuAction; onSelect: () => void }) {
  const { label, hint, icon, swatch, keys, ariaKeys, on, radio, disabled, refused, replaces } = item;
  const t = useTranslate();
  const [isAsked, ask] = useState(false);
  const warn = item.warn || isAsked;
  const note = isAsked ? t('ui.menu.sure') : item.note;
  const ticked = radio ? 'menuitemradio' : 'menuitemcheckbox';
  return (
    // biome-ignore lint/a11y/useAriaPropsSupportedByRole: it is ticked only as a check box.
    <button
      type="button"
      role={on === undefined ? 'menuitem' : ticked}
      aria-checked={on}
      aria-disabled={refused || undefined}
      aria-keyshortcuts={ariaKeys}
      disabled={disabled}
      title={hint}
      className={`ui-row ${warn ? 'warn' : ''}`}
      onClick={() => (replaces && !isAsked ? ask(true) : onSelect())}
      onBlur={() => ask(false)}
    >
      {icon && <Icon name={icon} />}
      {swatch && <i className="ui-swatch" style={{ '--swatch': swatch } as CSSProperties} />}
      <span className="ui-row-text">
        {label}
        {note && <small className="ui-row-note">{note}</small>}
      </span>
      {keys && <kbd>{keys}</kbd>}
      {on !== undefined && <Icon name="check" className={on ? '' : 'ui-away'} />}
    </button>
  );
}

/** The next row after the focused one that begins with the letter. */
function rowBeginningWith(letter: string, rows: readonly HTMLElement[]): HTMLElement | undefined {
  const now = rows.indexOf(document.activeElement as HTMLElement) + 1;
  const wanted = letter.toLocaleLowerCase();
  return [...rows.slice(now), ...rows.slice(0, now)].find((row) =>
    row.querySelector('.ui-row-text')?.textContent?.toLocaleLowerCase().startsWith(wanted),
  );
}

interface MenuButtonProps extends Omit<ButtonProps, 'onClick'> {
  items: readonly MenuItem[];
  /** Names the menu, and the button where it has no words. */
  label: string;
}

/** A key that opens a menu; without words and icon it shows three dots. */
export function MenuButton({ items, label, children, icon, ...rest }: MenuButtonProps) {
  const [anchor, setAnchor] = useState<Element | null>(null);
  return (
    <>
      <Button
        label={children === undefined ? label : undefined}
        icon={icon ?? (children === undefined ? 'dots' : undefined)}
        iconEnd={children === undefined ? undefined : 'chevron-down'}
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
        onKeyDown={(event) => {
          if (event.key !== 'ArrowDown') return;
          event.preventDefault();
          event.stopPropagation();
          setAnchor(event.currentTarget);
        }}
        {...rest}
      >
        {children}
      </Button>
      {anchor && (
        <Menu
          label={label}
          items={items}
          anchor={anchor}
          placement={children === undefined ? 'bottom-end' : 'bottom-start'}
          onClose={() => setAnchor(null)}
        />
      )}
    </>
  );
}

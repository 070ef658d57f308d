import './ui.css';
import './uiTexts.ts';
import type { ReactNode } from 'react';
import { useTranslate } from '../texts/useTranslate.ts';
import { Button } from './Button.tsx';
import { Icon } from './Icon.tsx';

interface Props {
  /** Its name, or what it waits for. */
  when: string;
  /** What it does then. */
  then: string;
  /** At the right end: a time limit, "at once". */
  end?: ReactNode;
  on: boolean;
  onToggle: (on: boolean) => void;
  onRemove?: () => void;
  open?: boolean;
  /** A press on the rule opens or closes its fields. */
  onOpen?: (open: boolean) => void;
  /** Takes the place of the name while the rule is open. */
  nameField?: ReactNode;
  /** `RuleField`s, while it is open. */
  children?: ReactNode;
}

/** When this happens, then that is done. */
export function RuleRow(props: Props) {
  const { when, then, end, on, onToggle, onRemove, open = false, onOpen, nameField, children } = props;
  const t = useTranslate();
  const words = (
    <>
      <b className="ui-cut">{when}</b>
      <span className="ui-when-then">
        <Icon name="arrow-narrow-right" size={14} />
        <span className="ui-cut">{then}</span>
      </span>
    </>
  );
  return (
    <li className={`ui-when ${on ? '' : 'off'} ${open ? 'open' : ''}`}>
      <div className="ui-when-head">
        <label className="ui-check">
          <input
            type="checkbox"
            aria-label={when}
            checked={on}
            onChange={(event) => onToggle(event.target.checked)}
          />
        </label>
        {open && nameField}
        {(!open || !nameField) &&
          (onOpen ? (
            <button
              type="button"
              className="ui-when-words"
              aria-expanded={open}
              onClick={() => onOpen(!open)}
            >
              {words}
            </button>
          ) : (
            <div className="ui-when-words">{words}</div>
          ))}
        {!open && <span className="ui-when-end">{end}</span>}
        {open && onOpen && (
          <Button
            kind="quiet"
            size="s"
            icon="chevron-up"
            label={`${t('ui.close')}: ${when}`}
            onClick={() => onOpen(false)}
          />
        )}
        {onRemove && (
          <Button kind="quiet" size="s" icon="x" label={`${t('ui.remove')}: ${when}`} onClick={onRemove} />
        )}
      </div>
      {open && children && <div className="ui-when-fields">{children}</div>}
    </li>
  );
}

/** A caption with its controls behind it. */
export function RuleField({ label, children }: { label: string; children: ReactNode }) {
  return (
    <>
      <span className="ui-soft">{label}</span>
      <div className="ui-when-field">{children}</div>
    </>
  );
}

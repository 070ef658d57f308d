/*
 * A button shows the bound value as subject and field, or a prompt to choose while nothing is
 * bound, and toggles a floating panel anchored to itself. The panel gets the same props as the
 * button, except that the resolved label replaces the given one and onPick is wrapped so that a
 * choice also closes the float. The binding itself stays with the parent; only the open state is
 * kept here.
 */
import { useRef, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { useLabel, useSize } from '../../core/ui/lineContext.ts';
import { PanelFloat } from '../../core/ui/PanelFloat.tsx';
import { useTables } from '../data/customData.ts';
import { BindingPanel, type BindingProps } from './BindingPanel.tsx';
import { fieldName, subjectLabel } from './valueNames.ts';
import './values.css';

/** A live value as one key, "Car in picture › Gap ahead". It opens the panel in which another one is chosen. */
export function BindingPicker({ onPick, ...props }: BindingProps) {
  const { binding } = props;
  const t = useTranslate();
  const tables = useTables();
  const label = useLabel(props.label);
  const size = useSize(undefined);
  // Null until the button is mounted. The float needs it as its anchor, which works because isOpen
  // starts false and only a press of the mounted button sets it.
  const key = useRef<HTMLButtonElement>(null);
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <button
        ref={key}
        type="button"
        className={`ui-btn ${size} val-key`}
        aria-label={label}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {binding ? (
          <>
            <span className="val-whose">{subjectLabel(binding, t)}</span>
            <Icon name="chevron-right" size={12} />
            <span className="val-what">{fieldName(binding, tables, t)}</span>
          </>
        ) : (
          <span className="val-what">{t('control.builder.bind.choose')}</span>
        )}
        <Icon name="chevron-down" size={14} />
      </button>
      {isOpen && key.current && (
        <PanelFloat
          startsInSearch
          label={label}
          anchor={key.current}
          className="val-float"
          onClose={() => setOpen(false)}
        >
          {(leave) => (
            <BindingPanel
              {...props}
              label={label}
              onPick={(picked) => {
                // The float is told to go first, and the pick is reported after that.
                leave();
                onPick(picked);
              }}
            />
          )}
        </PanelFloat>
      )}
    </>
  );
}

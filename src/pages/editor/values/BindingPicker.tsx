import { useLayoutEffect, useRef, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Float } from '../../core/ui/Float.tsx';
import { floatExits } from '../../core/ui/floatExits.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { useLabel, useSize } from '../../core/ui/lineContext.ts';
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
          {...props}
          label={label}
          anchor={key.current}
          onClose={() => setOpen(false)}
          onPick={onPick}
        />
      )}
    </>
  );
}

interface FloatProps extends BindingProps {
  anchor: HTMLElement;
  onClose: () => void;
}

function PanelFloat({ anchor, onClose, onPick, ...props }: FloatProps) {
  const panel = useRef<HTMLDivElement>(null);
  const { leave, onKeyDown } = floatExits(anchor, onClose);
  // The search has the keyboard at once.
  useLayoutEffect(() => panel.current?.querySelector('input')?.focus({ preventScroll: true }), []);
  return (
    <Float anchor={anchor} className="val-float" onClose={onClose} onKeyDown={onKeyDown}>
      <div ref={panel}>
        <BindingPanel
          {...props}
          onPick={(picked) => {
            leave();
            onPick(picked);
          }}
        />
      </div>
    </Float>
  );
}

import { type CSSProperties, useLayoutEffect, useRef, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Float } from '../../core/ui/Float.tsx';
import { floatExits } from '../../core/ui/floatExits.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { useLabel, useSize } from '../../core/ui/lineContext.ts';
import { ColourPanel, type ColourProps } from './ColourPanel.tsx';
import { useColourFace } from './colourFace.ts';

interface Props extends ColourProps {
  /** Its name, where no `Line` gives one. */
  label?: string;
  /** What stands there while no colour is set. */
  noneLabel?: string;
  /** Offers none. */
  onClear?: () => void;
}

/** A colour as one key, with its name. It opens the panel in which another one is chosen. */
export function ColourControl({ noneLabel, onClear, ...props }: Props) {
  const t = useTranslate();
  const label = useLabel(props.label);
  const size = useSize(undefined);
  const key = useRef<HTMLButtonElement>(null);
  const [isOpen, setOpen] = useState(false);
  const face = useColourFace(props.value);
  return (
    <>
      <button
        ref={key}
        type="button"
        className={`ui-btn ${size} sty-colour-key`}
        aria-label={`${label}: ${face?.name ?? noneLabel ?? t('control.builder.style.slotNone')}`}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        <i
          className={`ui-swatch ${face && !face.css ? 'sty-no-value' : ''}`}
          style={(face?.css ? { '--swatch': face.css } : {}) as CSSProperties}
        />
        <span className="ui-cut">{face?.name ?? noneLabel ?? t('control.builder.style.slotNone')}</span>
        <Icon name="chevron-down" size={14} />
      </button>
      {isOpen && key.current && (
        <PanelFloat
          {...props}
          label={label}
          anchor={key.current}
          onClose={() => setOpen(false)}
          onClear={onClear}
        />
      )}
    </>
  );
}

interface FloatProps extends ColourProps {
  label: string;
  anchor: HTMLElement;
  onClose: () => void;
  onClear?: () => void;
}

function PanelFloat({ anchor, onClose, onClear, ...props }: FloatProps) {
  const t = useTranslate();
  const box = useRef<HTMLDivElement>(null);
  const { leave, onKeyDown } = floatExits(anchor, onClose);
  // The search has the keyboard at once.
  useLayoutEffect(() => box.current?.querySelector('input')?.focus({ preventScroll: true }), []);
  return (
    <Float
      anchor={anchor}
      className="sty-float"
      role="dialog"
      aria-label={props.label}
      onClose={onClose}
      onKeyDown={onKeyDown}
    >
      <div ref={box}>
        <ColourPanel {...props} />
        {onClear && props.value && (
          <button
            type="button"
            className="ui-btn quiet s"
            onClick={() => {
              onClear();
              leave();
            }}
          >
            {t('control.builder.style.slotNone')}
          </button>
        )}
      </div>
    </Float>
  );
}

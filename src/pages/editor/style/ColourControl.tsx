/*
 * Shows a colour as a key with swatch, name and strength, and opens a floating panel to choose
 * another. The key draws a plain form of the value, while the panel gets the props untouched and
 * does that conversion itself. Choosing a colour leaves the panel open here; clearing it closes
 * the panel.
 */
import { type CSSProperties, useRef, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { useLabel, useSize } from '../../core/ui/lineContext.ts';
import { PanelFloat } from '../../core/ui/PanelFloat.tsx';
import { roundTo } from '../../core/ui/roundTo.ts';
import { ColourPanel, type ColourProps } from './ColourPanel.tsx';
import { useColourFace } from './colourFace.ts';
import { withPlainCode } from './colourValue.ts';

/**
 * Takes all that `ColourPanel` takes and passes it on, apart from the two props that only the key
 * and its clear button need.
 */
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
  // The float is anchored to this button. The ref is filled once the button is mounted, so it is
  // there by the time a click opens the panel.
  const key = useRef<HTMLButtonElement>(null);
  const [isOpen, setOpen] = useState(false);
  const value = withPlainCode(props.value);
  // May be missing, or come without `css`: then the swatch gets no colour, and a face without
  // `css` is marked as having no value.
  const face = useColourFace(value);
  // The colour's own name goes first, then the caller's word for none, then the general one. The
  // strength joins it only when an alpha is set: 0.35 gives 35, and no alpha gives false, which
  // the label filters out.
  const name = face?.name ?? noneLabel ?? t('control.builder.style.slotNone');
  // Else a white of which a third shows would pass for a grey.
  const strength =
    value?.alpha !== undefined &&
    t('control.studio.allSettings.percent', { n: roundTo(value.alpha * 100, 0) });
  return (
    <>
      <button
        ref={key}
        type="button"
        className={`ui-btn ${size} sty-colour-key`}
        aria-label={`${label}: ${[name, strength].filter(Boolean).join(', ')}`}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        <i
          className={`ui-swatch ${face && !face.css ? 'sty-no-value' : ''}`}
          style={(face?.css ? { '--swatch': face.css } : {}) as CSSProperties}
        />
        <span className="ui-cut">{name}</span>
        {strength && <small>{strength}</small>}
        <Icon name="chevron-down" size={14} />
      </button>
      {isOpen && key.current && (
        <PanelFloat
          startsInSearch
          label={label}
          anchor={key.current}
          className="sty-float"
          onClose={() => setOpen(false)}
        >
          {(leave) => (
            <>
              <ColourPanel {...props} label={label} />
              {onClear && props.value && (
                <Button
                  kind="quiet"
                  size="s"
                  onClick={() => {
                    // The button disappears with the value it clears, so the panel is left in the
                    // same go.
                    onClear();
                    leave();
                  }}
                >
                  {t('control.builder.style.slotNone')}
                </Button>
              )}
            </>
          )}
        </PanelFloat>
      )}
    </>
  );
}

import './ui.css';
import './uiTexts.ts';
import type { ComponentProps, CSSProperties } from 'react';
import { useTranslate } from '../texts/useTranslate.ts';

interface Props extends ComponentProps<'button'> {
  /**
   * `held`: the operator keeps all graphics back; `lost`: nobody knows, for the service can't be reached; `still`: what
   * the window shows is old.
   */
  state: 'off' | 'air' | 'held' | 'lost' | 'still';
  /** "6 graphics". */
  detail: string;
  /** 24 px high, for a panel in a window of its own. */
  strip?: boolean;
}

/** The top left corner of every window: do viewers see graphics? */
export function CornerLamp({ state, detail, strip = false, className = '', ...rest }: Props) {
  const t = useTranslate();
  const words = {
    off: t('ui.lamp.offAir'),
    air: t('ui.lamp.air'),
    held: t('ui.lamp.hidden'),
    lost: t('ui.lamp.lost'),
    still: t('ui.lamp.still'),
  };
  return (
    <button type="button" className={`ui-corner ${state} ${strip ? 'strip' : ''} ${className}`} {...rest}>
      <b style={{ '--len': words[state].length } as CSSProperties}>{words[state]}</b>
      <span>{detail}</span>
    </button>
  );
}

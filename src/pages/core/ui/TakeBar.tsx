import './ui.css';
import './uiTexts.ts';
import type { ReactNode } from 'react';
import { useTranslate } from '../texts/useTranslate.ts';

interface Props {
  /** In the preview, on air, or kept from the air by something. */
  state: 'next' | 'air' | 'warn';
  /** "Podium is lined up. Viewers don’t see it." */
  text: string;
  /** The buttons, 40 px high; the one that goes live is primary. */
  children: ReactNode;
  className?: string;
}

/** From the preview onto the air, and back. */
export function TakeBar({ state, text, children, className = '' }: Props) {
  const t = useTranslate();
  const words = { next: t('ui.lamp.next'), air: t('ui.lamp.air'), warn: t('ui.lamp.notAir') };
  return (
    <div className={`ui-take ${state} ${className}`}>
      <b>{words[state]}</b>
      <span>{text}</span>
      {children}
    </div>
  );
}

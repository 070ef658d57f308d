import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import type { Rect } from '#common/lib/rects.ts';
import { measureOverlay } from '../../../core/edit/measureOverlayBox.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Float } from '../../../core/ui/Float.tsx';
import { floatExits } from '../../../core/ui/floatExits.ts';
import type { IconName } from '../../../core/ui/icons.ts';
import { ThemeColourNames } from '../../style/ThemeColourNames.tsx';
import { pagePicture } from './lookView.ts';
import './scenes.css';

interface Props {
  label: string;
  icon: IconName;
  /** What opens beside the graphic; `close` is for choices that end it. */
  children: (close: () => void) => ReactNode;
}

/** A key of the toolbar above the page, and what it opens. */
export function ToolKey({ label, icon, children }: Props) {
  const [key, setKey] = useState<HTMLElement | null>(null);
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Button
        ref={setKey}
        kind="quiet"
        icon={icon}
        on={isOpen || undefined}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        title={label}
        onClick={() => setOpen(!isOpen)}
      >
        <span className="sc-word">{label}</span>
      </Button>
      {isOpen && key && (
        <Popover label={label} anchor={key} onClose={() => setOpen(false)}>
          {children}
        </Popover>
      )}
    </>
  );
}

interface PopoverProps extends Pick<Props, 'label' | 'children'> {
  anchor: HTMLElement;
  onClose: () => void;
}

function Popover({ label, anchor, onClose, children }: PopoverProps) {
  const { leave, onKeyDown } = floatExits(anchor, onClose);
  const content = useRef<HTMLDivElement>(null);
  // Not the first control in it: choices are tried out as soon as they have the focus.
  useLayoutEffect(() => content.current?.focus({ preventScroll: true }), []);
  return (
    <Float
      anchor={anchor}
      avoid={graphicInWindow}
      className="sc-float"
      role="dialog"
      aria-label={label}
      onClose={onClose}
      onKeyDown={onKeyDown}
    >
      <div ref={content} tabIndex={-1} className="sc-popover">
        <ThemeColourNames>{children(leave)}</ThemeColourNames>
      </div>
    </Float>
  );
}

function graphicInWindow(): Rect | null {
  const picture = pagePicture.get();
  return picture && measureOverlay(picture);
}

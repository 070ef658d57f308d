/*
 * Joins a toolbar button to a float that opens beside it and keeps clear of the graphic. The
 * contents come as a function that is called only while the float is open, and it receives a way
 * to close it. Each key holds its own open state, so a key does not know of the others.
 */
import { type ReactNode, useState } from 'react';
import type { Rect } from '#common/lib/rects.ts';
import { measureOverlay } from '../../../core/edit/measureOverlayBox.ts';
import { Button } from '../../../core/ui/Button.tsx';
import type { IconName } from '../../../core/ui/icons.ts';
import { PanelFloat } from '../../../core/ui/PanelFloat.tsx';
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
  // Held in state and not in a ref, so that the float renders with the real element as its anchor.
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
        <PanelFloat
          label={label}
          anchor={key}
          avoid={graphicInWindow}
          className="sc-float"
          bodyClass="sc-popover"
          onClose={() => setOpen(false)}
        >
          {(leave) => <ThemeColourNames>{children(leave)}</ThemeColourNames>}
        </PanelFloat>
      )}
    </>
  );
}

/**
 * Measured when asked, not stored, as the picture may move or change size. Null while no page is
 * drawn means there is nothing to avoid.
 */
function graphicInWindow(): Rect | null {
  const picture = pagePicture.get();
  return picture && measureOverlay(picture);
}

/*
 * Places the programme dock beside the content and lets the operator set its width by dragging, by
 * keys or by the dock's buttons. The width is a fraction of the whole element and reaches the
 * style sheet as a percentage in a custom property. A drag lives in local state and is stored on
 * release; the other ways store at once through setSize.
 */
import {
  type CSSProperties,
  type KeyboardEvent,
  type PointerEvent,
  type ReactNode,
  useRef,
  useState,
} from 'react';
import { clamp } from '#common/lib/clamp.ts';
import { useStoredState } from '../../../core/storage/useStoredState.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { dockSize, PreviewDock } from './PreviewDock.tsx';

const { min, max, step, atFirst } = dockSize;

interface Props {
  /** The programme stands beside the content. */
  isOpen: boolean;
  onClose: () => void;
  children: ReactNode;
}

/** The content, and the programme at its right as wide as the operator drags it. */
export function DockedMain({ isOpen, onClose, children }: Props) {
  const t = useTranslate();
  const main = useRef<HTMLDivElement>(null);
  const [stored, store] = useStoredState('qor.jask.dockSize', readSize, String);
  /** While it is being dragged. */
  const [dragged, setDragged] = useState<number | null>(null);
  const size = dragged ?? stored;
  // Rounding removes floating-point residue: 0.4 - 0.1 gives 0.30000000000000004, which would miss
  // the dock's `size <= 0.3` check and leave its button enabled.
  const setSize = (next: number) => store(clamp(Number(next.toFixed(3)), min, max));

  // The dock is at the right, so its width runs from the pointer to the right edge: with right
  // 1600, width 1000 and the pointer at 1200 it is 0.4. Without a measured width the stored size
  // stands, which avoids dividing by zero.
  const sizeAt = ({ clientX }: PointerEvent) => {
    const { right = 0, width = 0 } = main.current?.getBoundingClientRect() ?? {};
    return width > 0 ? clamp((right - clientX) / width, min, max) : stored;
  };
  const release = () => {
    if (dragged !== null) setSize(dragged);
    setDragged(null);
  };
  // Left widens, because the rule is the dock's left edge. Other keys return before preventDefault
  // and keep their usual effect.
  const onKeyDown = (event: KeyboardEvent) => {
    const next = { ArrowLeft: stored + step / 2, ArrowRight: stored - step / 2, Home: atFirst }[event.key];
    if (next === undefined) return;
    event.preventDefault();
    setSize(next);
  };

  const style = { '--jask-dock': `${Math.round(size * 100)}%` } as CSSProperties;
  return (
    <div ref={main} className={`jask-main ${isOpen ? 'docked' : ''}`} style={style}>
      {children}
      {isOpen && (
        <>
          {/* biome-ignore lint/a11y/useSemanticElements: a rule can't be moved. */}
          <div
            role="separator"
            tabIndex={0}
            className={`jask-split ${dragged === null ? '' : 'dragged'}`}
            aria-orientation="vertical"
            aria-label={t('control.jask.preview.resize')}
            title={t('control.jask.preview.resize')}
            aria-valuemin={Math.round(min * 100)}
            aria-valuemax={Math.round(max * 100)}
            aria-valuenow={Math.round(size * 100)}
            onPointerDown={(event) => {
              // Captured, the pointer keeps sending its moves here after it has left the narrow
              // rule.
              event.currentTarget.setPointerCapture(event.pointerId);
              setDragged(stored);
            }}
            onPointerMove={(event) => dragged !== null && setDragged(sizeAt(event))}
            onPointerUp={release}
            onPointerCancel={release}
            onDoubleClick={() => setSize(atFirst)}
            onKeyDown={onKeyDown}
          />
          <PreviewDock size={stored} onSize={setSize} onClose={onClose} />
        </>
      )}
    </div>
  );
}

/**
 * Missing or unreadable text gives the starting size; a stored 0.9 comes back as 0.7.
 */
function readSize(text: string | null): number {
  const size = Number.parseFloat(text ?? '');
  return Number.isFinite(size) ? clamp(size, min, max) : atFirst;
}

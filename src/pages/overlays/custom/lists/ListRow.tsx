import { type CSSProperties, memo, type ReactNode, useContext, useMemo, useRef, useState } from 'react';
import { rowSweepDefaults } from '#common/document/format/defaults.ts';
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import type { MotionSpec } from '#common/document/format/motion.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useMotionFeel } from '../../../core/theme/motionFeel.tsx';
import { MotionSwitchContext } from '../contexts.ts';
import type { Assets, DrawElement } from '../elements/registry.ts';
import { enterAnimation, exitStyle } from '../look/useElementMotion.ts';
import { RowContexts, type RowSubject } from './RowContexts.tsx';
import { useRowMove } from './useRowMove.ts';
import { useTurn } from './useTurn.ts';
import './lists.css';

export interface ListEntry extends RowSubject {
  key: string;
  /** Counted from 1, in each group anew. */
  number: number;
}

/** How late a row comes, ms. */
export interface RowEntrance {
  rowMs: number;
  elementsMs: number;
  /** Until the rows that leave have made room. */
  waitMs: number;
  /** It comes together with its list. */
  isFirst: boolean;
}

interface Props extends Partial<RowEntrance> {
  /** Or its index: then the row isn't drawn again whenever something of the car changes. */
  car: StandingsCar | number | null;
  item: ListEntry['item'];
  number: number;
  el: RepeaterElement;
  elements: readonly GraphicElement[];
  assets: Assets;
  drawChild: DrawElement;
  index: number;
  left: number;
  top: number;
  width: number;
  height: number;
  exiting?: boolean;
  /** Beside or over the elements. */
  children?: ReactNode;
}

/** One row of a list, and what its elements are told of it. */
export const ListRow = memo(function ListRow(props: Props) {
  const { el, elements, assets, drawChild, car, item, number, index, left, top, width, height } = props;
  const { exiting = false, children } = props;
  const moves = useContext(MotionSwitchContext);
  const feel = useMotionFeel();
  const node = useRef<HTMLDivElement>(null);
  useRowMove(node, { left, top }, moves && el.rowMotion === 'reflow');
  // It comes once, wherever it has moved since.
  const [elementsMs] = useState(props.elementsMs ?? 0);
  const [enter] = useState(() => {
    const { rowMs = 0, waitMs = 0 } = props;
    const motion = el.rowEnter ?? (waitMs > 0 ? atOnce : undefined);
    return enterAnimation(motion && { ...motion, delayMs: (motion.delayMs ?? 0) + waitMs }, rowMs, feel);
  });
  const motion = exiting ? exitStyle(el.rowExit, feel) : enter && { animation: enter };
  const lateMs = useTurn(index, elements.length, props.isFirst ?? false);
  const cells = useMemo(
    () =>
      lateMs === null ? null : elements.map((cell) => drawChild(cell, assets, elementsMs - lateMs, exiting)),
    [elements, drawChild, assets, elementsMs, lateMs, exiting],
  );
  return (
    <RowContexts car={car} item={item} number={number}>
      <div
        ref={node}
        data-row-index={index}
        style={{
          position: 'absolute',
          left,
          top,
          width,
          height,
          // What is behind the row stays before all else.
          ...(children && { isolation: 'isolate' }),
          ...(moves && motion),
        }}
      >
        {cells}
        {moves && el.rowSweep && <i className="gl-sweep" style={sweepStyle(el, index)} />}
        {children}
      </div>
    </RowContexts>
  );
});

const atOnce: MotionSpec = { kind: 'fade', durationMs: 0 };

/** The light stays within the corners of the card that the row lies on. */
function sweepStyle({ rowSweep, row }: RepeaterElement, index: number): CSSProperties {
  const { periodMs, stepMs } = { ...rowSweepDefaults, ...rowSweep };
  return {
    borderRadius: row[0]?.style?.radius,
    '--sweep-ms': `${periodMs}ms`,
    '--sweep-delay-ms': `${index * stepMs}ms`,
  } as CSSProperties;
}

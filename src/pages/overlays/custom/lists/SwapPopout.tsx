/*
 * Shows a popout inside the list itself: a value takes the place of another element in its row,
 * and a label above the first row says what the values are. The value is turned into a text
 * element and handed to drawChild, which draws it as it does other elements. The label is markup
 * of its own that finds its place and animation here.
 */
import { use } from 'react';
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import { overStyle } from '#common/document/format/paints.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { isDeletedLap } from '#common/race/laps.ts';
import { useMotionFeel } from '../../../core/theme/motionFeel.tsx';
import { DeletedLapContext, MotionSwitchContext } from '../contexts.ts';
import type { Assets, DrawElement } from '../elements/registry.ts';
import { LetterLayer } from '../look/LetterLayer.tsx';
import type { ListPlace } from './listGrid.ts';
import { popoutAnimation, popoutLabelHeight, type ShownPopout, usePopoutLook } from './popoutLook.ts';
import { usePopoutTexts } from './usePopoutTexts.ts';

interface ValueProps extends ShownPopout {
  target: GraphicElement;
  car: StandingsCar;
  assets: Assets;
  drawChild: DrawElement;
}

/** Stands in the row where the value stood that it takes the place of, and looks like it. */
export function SwapPopoutValue({ cfg, stat, exiting, target, car, assets, drawChild }: ValueProps) {
  const text = usePopoutTexts(stat)(car) || '—';
  const { id, frame, visible } = target;
  // Keeps the id and frame of the target, so the value stands where that stood, with
  // cfg.look.value laid over its style.
  const value: GraphicElement = {
    id,
    type: 'text',
    text,
    frame,
    style: overStyle(target.style, cfg.look?.value ?? {}),
    fit: 'shrink',
    enter: cfg.enter ?? usualEnter,
    exit: cfg.exit ?? { kind: 'fade', durationMs: 250 },
    ...(visible && { visible }),
  };
  return (
    <DeletedLapContext value={isDeletedLap(stat, car)}>
      {drawChild(value, assets, 0, exiting)}
    </DeletedLapContext>
  );
}

const usualEnter = { kind: 'slide', from: 'left', durationMs: 300 } as const;

interface LabelProps extends ShownPopout {
  target: GraphicElement;
  el: RepeaterElement;
  assets: Assets;
  /** The first one. */
  row: ListPlace | undefined;
}

/** Says over the first row what the values are. */
export function SwapPopoutLabel({ cfg, heading, exiting, target, el, assets, row }: LabelProps) {
  const { panel, label, letters } = usePopoutLook(cfg, assets, el.rowHeight);
  const feel = useMotionFeel();
  const moves = use(MotionSwitchContext);
  const height = popoutLabelHeight(el.rowHeight);
  const { left, top } = row ?? { left: 0, top: 0 };
  // The label ends where the first row begins and is as wide as the target. With a row at top 0
  // and a height of 20 its top is -20, above the list. With no row it is placed as if one stood at
  // 0, 0.
  const place = { left: left + target.frame.x, top: top - height, width: target.frame.w, height };
  const motion = moves && popoutAnimation(cfg, 'right', exiting, feel);
  return (
    <div
      data-testid="repeater-popout"
      data-popout-style="swap"
      data-popout-part="label"
      style={{ ...panel, ...label, ...place, ...motion }}
    >
      {heading}
      <LetterLayer paint={letters.label}>{heading}</LetterLayer>
    </div>
  );
}

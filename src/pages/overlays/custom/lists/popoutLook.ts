/*
 * Works out how a popout looks, moves and where its card lies, as plain styles and motion specs
 * for the components that draw it. Sizes follow from the row height, and styles set in the
 * document are laid over the defaults. Movements fall back step by step to one that fits the side
 * or placement, so a popout without settings still comes out from its rows.
 */
import type { CSSProperties } from 'react';
import { popoutDefaults } from '#common/document/format/defaults.ts';
import type { PopoutCard, RepeaterPopout } from '#common/document/format/elements.ts';
import { popoutLimits } from '#common/document/format/limits.ts';
import type { MotionSpec } from '#common/document/format/motion.ts';
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { MotionFeelTiming } from '../../../core/theme/motionFeel.tsx';
import type { Assets } from '../elements/registry.ts';
import { enterAnimation, exitStyle } from '../look/useElementMotion.ts';
import { useElementStyle } from '../look/useElementStyle.tsx';

export interface ShownPopout {
  cfg: RepeaterPopout;
  stat: PopoutStat;
  heading: string;
  exiting: boolean;
}

type Side = NonNullable<RepeaterPopout['side']>;

/** A statistic is taken away so long after it has begun to leave. */
const EXIT_MS = 300;

/**
 * A missing or non-finite width gives the default. The result is a whole number within the limits,
 * whatever the document says.
 */
export function popoutWidth({ width }: Pick<RepeaterPopout, 'width'>): number {
  const wanted = Number.isFinite(width) ? (width as number) : popoutDefaults.width;
  return clamp(Math.round(wanted), ...popoutLimits.width);
}

/**
 * Six tenths of the row, but at least 12px: a row of 40 gives 24, a row of 15 would give 9 and
 * gets 12.
 */
export function popoutLabelHeight(rowHeight: number): number {
  return Math.max(12, Math.round(rowHeight * 0.6));
}

const cell: CSSProperties = {
  position: 'absolute',
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  whiteSpace: 'nowrap',
  overflow: 'hidden',
  boxSizing: 'border-box',
};

export interface PopoutLook {
  panel: CSSProperties;
  label: CSSProperties;
  value: CSSProperties;
  /** For their `LetterLayer`. */
  letters: Readonly<Record<'label' | 'value', CSSProperties | undefined>>;
}

/**
 * A row of 40px gives a label of 15px (24 × 0.62, rounded) and a value of 18px. The document's own
 * style comes last and wins over both.
 */
export function usePopoutLook({ look = {} }: RepeaterPopout, assets: Assets, rowHeight: number): PopoutLook {
  const panel = useElementStyle(look.panel, assets).css;
  const label = useElementStyle(look.label, assets, { text: true });
  const value = useElementStyle(look.value, assets, { text: true });
  // Any of the three counts as a ground of its own; the default must then stay away, or it would
  // show beneath a colour or picture that lets it through.
  const hasGround = ['background', 'backgroundColor', 'backgroundImage'].some((name) => name in panel);
  return {
    panel: { ...(!hasGround && { background: 'var(--panel)' }), ...panel },
    label: {
      ...cell,
      fontSize: Math.max(8, Math.round(popoutLabelHeight(rowHeight) * 0.62)),
      fontWeight: 700,
      letterSpacing: '0.06em',
      textTransform: 'uppercase',
      ...label.css,
    },
    value: { ...cell, fontSize: Math.max(9, Math.round(rowHeight * 0.45)), ...value.css },
    letters: { label: label.letters, value: value.letters },
  };
}

/** Without a movement of its own it slides out from behind the rows. */
export function popoutAnimation(
  { enter, exit }: Pick<RepeaterPopout, 'enter' | 'exit'>,
  side: Side,
  exiting: boolean,
  feel: MotionFeelTiming,
): CSSProperties | undefined {
  // It starts from the side that faces the rows: a popout on the left comes from the right.
  const usual: MotionSpec = { kind: 'slide', from: side === 'left' ? 'right' : 'left', durationMs: EXIT_MS };
  if (exiting) {
    const way = exit ?? usual;
    // An exit of 800 ms is cut to 300, as the popout would otherwise be gone before its movement
    // ends. For the same reason the delay is dropped and the feel may shorten the exit, but not
    // stretch it.
    const durationMs = Math.min(way.durationMs, EXIT_MS);
    return exitStyle({ ...way, durationMs, delayMs: 0 }, { ...feel, duration: Math.min(1, feel.duration) });
  }
  const animation = enterAnimation(enter ?? usual, 0, feel);
  return animation ? { animation } : undefined;
}

const cardMotions: Readonly<Record<NonNullable<PopoutCard['placement']>, MotionSpec>> = {
  right: { kind: 'slide', from: 'left', durationMs: 300 },
  left: { kind: 'slide', from: 'right', durationMs: 300 },
  below: { kind: 'slide', from: 'top', durationMs: 300 },
  over: { kind: 'fade', durationMs: 250 },
};

export function popoutCardMotion(
  defaults: Pick<RepeaterPopout, 'enter' | 'exit'>,
  { placement = 'right', enter, exit }: Pick<PopoutCard, 'placement' | 'enter' | 'exit'>,
): { enter: MotionSpec; exit: MotionSpec } {
  const usual = cardMotions[placement];
  // The card's own movement comes first, then that of the popout, then the usual one for the
  // placement. Enter and exit are chosen apart from each other.
  return { enter: enter ?? defaults.enter ?? usual, exit: exit ?? defaults.exit ?? usual };
}

/** Where a card lies that belongs to a row of this size. */
export function popoutCardBox(
  { placement = 'right', gap = 0, w, h }: Pick<PopoutCard, 'placement' | 'gap' | 'w' | 'h'>,
  row: { width: number; height: number },
): CSSProperties {
  const size = { position: 'absolute', width: w, height: h } as const;
  // It comes out from behind its row, not over the row's last value.
  const behind = { ...size, zIndex: -1 } as const;
  switch (placement) {
    case 'left':
      // With a gap of 8 and a width of 120 it starts at -128, so its right edge ends 8px before
      // the row.
      return { ...behind, left: -gap - w, top: 0 };
    case 'below':
      return { ...size, left: 0, top: row.height + gap };
    case 'over':
      return { ...size, left: 0, top: 0 };
    default:
      return { ...behind, left: row.width + gap, top: 0 };
  }
}

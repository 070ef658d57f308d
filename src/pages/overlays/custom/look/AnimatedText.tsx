import { type CSSProperties, type ReactNode, useContext, useLayoutEffect, useRef } from 'react';
import { motionLimits } from '#common/document/format/limits.ts';
import type { MotionSpec, TextAnimator } from '#common/document/format/motion.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { useMotionFeel } from '../../../core/theme/motionFeel.tsx';
import { MotionSwitchContext } from '../contexts.ts';
import { easingCss } from './easing.ts';
import { isGradient } from './gradients.ts';
import { enterClassName, enterDelayMs } from './useElementMotion.ts';

interface Props {
  text: string;
  animator: TextAnimator;
  /** Of the box around the text. */
  style: StyleSpec;
  /** The element's own entrance, with which the text begins. */
  enter: MotionSpec | undefined;
  staggerMs: number;
}

/** A text that comes in letter by letter, word by word or line by line. */
export function AnimatedText({ text, animator, style, enter, staggerMs }: Props) {
  const moves = useContext(MotionSwitchContext);
  const feel = useMotionFeel();
  const root = useRef<HTMLSpanElement>(null);
  const { by, kind, from, durationMs, easing = 'ease-out' } = animator;
  const showsBackground = isGradient(style.textGradient);

  useLayoutEffect(() => {
    if (!root.current || !moves) return;
    const pieces = [...root.current.querySelectorAll<HTMLElement>('[data-piece]')];
    if (showsBackground) pieces.forEach(continueBackground);
    // Where lines end is known only now.
    if (by === 'line') numberLines(pieces);
  }, [text, by, moves, showsBackground]);

  // A picture in the letters can't be taken apart.
  if (!moves || style.textImage) return text;
  const name = enterClassName({ kind, ...(from && { from }) });
  const stepMs = Math.round(animator.staggerMs * feel.stagger);
  const delay = `calc(${enterDelayMs(enter, staggerMs, feel)}ms + var(--piece)*${stepMs}ms)`;
  const pieceStyle: CSSProperties = {
    display: 'inline-block',
    whiteSpace: 'pre',
    animation: `${name} ${Math.round(durationMs * feel.duration)}ms ${easingCss(easing)} ${delay} backwards`,
  };
  let count = 0;
  const piece = (content: string): ReactNode => {
    const number = Math.min(count++, motionLimits.textUnits - 1);
    return (
      <span key={count} data-piece="" style={{ ...pieceStyle, '--piece': number } as CSSProperties}>
        {content}
      </span>
    );
  };
  return (
    <span ref={root}>
      {text.split(/(\s+)/).map((word, index) => {
        if (word === '' || /^\s/.test(word)) return word;
        // Letters that move together are one piece.
        if (by !== 'letter' || count >= motionLimits.textUnits) return piece(word);
        return (
          // A word stays in one line.
          <span key={`word ${index}`} style={{ display: 'inline-block' }}>
            {[...word].map(piece)}
          </span>
        );
      })}
    </span>
  );
}

/** What moves by itself is no longer cut out of the background over the text: each piece brings its part of it along. */
function continueBackground(piece: HTMLElement): void {
  const box = piece.closest<HTMLElement>('[data-letters]');
  if (!box) return;
  let x = 0;
  let y = 0;
  for (
    let node: Element | null = piece;
    node instanceof HTMLElement && node !== box;
    node = node.offsetParent
  ) {
    x += node.offsetLeft;
    y += node.offsetTop;
  }
  const { style } = piece;
  style.backgroundImage = getComputedStyle(box).backgroundImage;
  style.backgroundSize = `${box.clientWidth}px ${box.clientHeight}px`;
  style.backgroundPosition = `${-x}px ${-y}px`;
  style.setProperty('-webkit-background-clip', 'text');
  piece.addEventListener('animationend', () => style.removeProperty('background-image'), { once: true });
}

function numberLines(pieces: readonly HTMLElement[]): void {
  const lines = [...new Set(pieces.map(({ offsetTop }) => offsetTop))];
  for (const piece of pieces) piece.style.setProperty('--piece', String(lines.indexOf(piece.offsetTop)));
}

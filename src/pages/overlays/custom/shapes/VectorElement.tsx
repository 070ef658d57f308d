/*
 * Draws the paths of an element as inline SVG, stretched or fitted into the element's box. The
 * colours of all paths are resolved together in VectorElement, and the resulting `colour` function
 * is passed down to Path and Paint. Path chooses between a plain colour and a gradient, which
 * Paint defines beside it. A sheen is taken off the element first and laid on top last, cut out
 * along the same paths.
 */
import { type CSSProperties, useId, useMemo } from 'react';
import type { VectorPath } from '#common/document/format/elements.ts';
import type { ColourValue } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { ElementProps } from '../elements/registry.ts';
import type { ColourCss } from '../look/colourCss.ts';
import { gradientLine } from '../look/glow.tsx';
import { gradientAngle, isGradient, stopAt } from '../look/gradients.ts';
import { Sheen } from '../look/Sheen.tsx';
import { useColours } from '../look/useColours.ts';
import { useElementBox } from '../look/useElementBox.ts';
import { withoutSheen } from '../look/withoutSheen.ts';
import { aspectRatio, drawablePaths, hasViewBox, vectorMaskStyle } from './vectorMask.ts';

/** A small drawing of paths in its own coordinates. */
export function VectorElement(props: ElementProps<'vector'>) {
  const { el } = props;
  // Not made from the element's id, which all rows of a list share.
  const id = useId().replace(/[^\w-]/g, '');
  // The light runs over the drawing, not over its box.
  const [boxed, sheen] = useMemo(() => withoutSheen(el), [el]);
  const { box, layers } = useElementBox({ ...props, el: boxed });
  // Without a usable view box the list is empty. The SVG below relies on this, as it reads the
  // width and height of `viewBox` unchecked.
  const paths = hasViewBox(el) ? drawablePaths(el.paths) : [];
  const colour = useColours(useMemo(() => paths.flatMap(pathColours), [paths]));
  // Also undefined when no path can be drawn, in which case the sheen is left out too.
  const mask = useMemo(() => sheen && vectorMaskStyle(el), [sheen, el]);
  return (
    <div {...box}>
      {paths.length > 0 && (
        <svg
          width="100%"
          height="100%"
          viewBox={`0 0 ${el.viewBox.w} ${el.viewBox.h}`}
          preserveAspectRatio={aspectRatio(el)}
          style={{ display: 'block' }}
          aria-hidden
          focusable={false}
        >
          {paths.map((path, index) => (
            <Path key={index} path={path} paintId={`${id}-${index}`} colour={colour} />
          ))}
        </svg>
      )}
      {layers}
      {sheen && mask && <Sheen sheen={sheen} clip={mask} />}
    </div>
  );
}

/**
 * Has to list what Path and Paint ask `colour` for: a solid fill, the stops of a gradient and the
 * stroke. A new kind of paint belongs here as well.
 */
function pathColours({ fill, stroke }: VectorPath): ColourValue[] {
  const inside =
    fill?.kind === 'solid' ? [fill.color] : isGradient(fill) ? fill.stops.map(({ color }) => color) : [];
  return stroke ? [...inside, stroke.color] : inside;
}

interface PathProps {
  path: VectorPath;
  paintId: string;
  colour: ColourCss;
}

function Path({ path, paintId, colour }: PathProps) {
  const { d, fill, stroke, fillRule, opacity } = path;
  const isPainted = isGradient(fill);
  // A path without a fill takes the text colour of its surroundings; only the kind 'none' leaves
  // it hollow.
  const ink = fill?.kind === 'solid' ? colour(fill.color) : fill?.kind === 'none' ? 'none' : 'currentColor';
  // The reference is looked up in the whole document, so `paintId` must be unique on the page and
  // equal the id given to Paint. An opacity of 1.4 counts as 1; one that isn't a finite number is
  // left out.
  const style: CSSProperties = {
    fill: isPainted ? `url(#${paintId})` : ink,
    ...(stroke && { stroke: colour(stroke.color), strokeDasharray: stroke.dash?.join(' ') }),
    ...(stroke && Number.isFinite(stroke.width) && { strokeWidth: stroke.width }),
    strokeLinejoin: stroke?.join,
    strokeLinecap: stroke?.cap,
    fillRule,
    ...(Number.isFinite(opacity) && { opacity: clamp(opacity as number, 0, 1) }),
  };
  return (
    <>
      {isPainted && <Paint id={paintId} gradient={fill} colour={colour} />}
      <path d={d} style={style} />
    </>
  );
}

type Gradient = Parameters<typeof gradientAngle>[0] &
  Extract<VectorPath['fill'], { kind: 'linear' | 'radial' }>;

/** Over the path's own box, as a CSS gradient lies over an element's. */
function Paint({ id, gradient, colour }: { id: string; gradient: Gradient; colour: ColourCss }) {
  const stops = gradient.stops.map(({ at, color }, index) => (
    <stop key={index} offset={stopAt(at)} style={{ stopColor: colour(color) }} />
  ));
  // Lengths are fractions of the path's box. From its centre to a corner is √(0.5² + 0.5²) ≈
  // 0.707, so the last stop of a radial gradient falls on the corners.
  return gradient.kind === 'radial' ? (
    <radialGradient id={id} r={Math.SQRT1_2}>
      {stops}
    </radialGradient>
  ) : (
    <linearGradient id={id} {...gradientLine(gradientAngle(gradient), 1, 1)}>
      {stops}
    </linearGradient>
  );
}

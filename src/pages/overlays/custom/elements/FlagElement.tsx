/*
 * Fills a box with the colour or pattern of a flag that is read live, and leaves it clear where
 * the value has no look. The element's own background is taken off first, so it can't show in
 * place of a flag.
 */
import type { CSSProperties } from 'react';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { bindingTopics } from '#common/domain/data/bindingTopics.ts';
import type { CarFlag, SimFlag } from '#common/domain/enums.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { builtinTextures } from '../builtinTextures.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import { useElementBox } from '../look/useElementBox.ts';
import type { ElementProps } from './registry.ts';

const sessionFlag: DataBinding = { scope: 'session', field: 'flag' };

const plain = (backgroundColor: string): CSSProperties => ({ backgroundColor });

/**
 * The check at the end makes the compiler ask for a look for every flag but 'none', while the
 * wider type allows a lookup by any string.
 */
const looks: Readonly<Record<string, CSSProperties>> = {
  green: plain('var(--race-green)'),
  yellow: plain('var(--race-yellow)'),
  caution: plain('var(--race-yellow)'),
  red: plain('var(--race-red)'),
  white: plain('var(--race-white)'),
  checkered: builtinTextures.chequer,
  black: plain('#121212'),
  dsq: plain('#121212'),
  meatball: plain('var(--race-repair)'),
  warning: plain('var(--race-repair)'),
  blue: plain('var(--race-blue)'),
} satisfies Record<Exclude<SimFlag | CarFlag, 'none'>, CSSProperties>;

/** A box in the colour of a flag; clear while there is none. */
export function FlagElement(props: ElementProps<'flag'>) {
  const { binding = sessionFlag } = props.el;
  const { box, layers } = useElementBox(props);
  // A missing value becomes the text 'null' or 'undefined', which has no look either.
  const flag = useLiveValue(bindingTopics(binding), (context) => String(resolveDataPoint(binding, context)));
  const { background: _, backgroundColor: _colour, backgroundImage: _image, ...style } = box.style;
  return (
    <div {...box} style={{ ...style, ...(Object.hasOwn(looks, flag) && looks[flag]) }}>
      {layers}
    </div>
  );
}

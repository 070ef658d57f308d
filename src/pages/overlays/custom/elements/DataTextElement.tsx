/*
 * Draws one bound value as a text, a rolling number or a country's flag, with prefix, suffix and
 * fallback. LiveText subscribes to the topics that the binding needs and reads the value;
 * WrittenText, which is memoised, turns that reading into what is shown. Where changes are to be
 * noticed, Flashing wraps the figure and compares the value with the one it saw last.
 */
import { type CSSProperties, memo, type ReactNode, use, useCallback, useMemo, useState } from 'react';
import { readFallback } from '#common/document/format/readFallback.ts';
import { bindingTopics } from '#common/domain/data/bindingTopics.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import type { Topic } from '#common/domain/live/payloads.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { flagImageUrl } from '../../../core/logos/flagImage.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { LapFigure } from '../../kit/LastLap.tsx';
import { useFirstPicture } from '../../kit/pictures.ts';
import { MotionSwitchContext } from '../contexts.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import { DesignCanvasContext } from '../DesignCanvasContext.ts';
import { formatValue } from '../formats/formatValue.ts';
import { StandInContext } from '../StandInContext.ts';
import './elements.css';
import { followText, formatOf, useFollowed } from './followOverlay.ts';
import { nameFormats, readDataText, readsSame, saysNothing } from './readDataText.ts';
import type { ElementProps } from './registry.ts';
import { TextBox } from './TextBox.tsx';
import { useCountRoll } from './useCountRoll.ts';

/** A live value, written as a text. */
export function DataTextElement(props: ElementProps<'dataText'>) {
  const el = useFollowed(props.el, followText);
  // Where following leaves no element, nothing is drawn.
  return el && <LiveText {...props} el={el} />;
}

/**
 * drawChild is taken out here, so it is one prop less that could make the memoised text render
 * again.
 */
function LiveText({ drawChild: _, ...props }: ElementProps<'dataText'>) {
  const { el } = props;
  const { binding } = el;
  const overlayKey = use(StandInContext)?.overlayKey;
  // Read again when the texts of another language arrive.
  const t = useTranslate();
  // Formats listed in nameFormats need the standings too. For the others this repeats 'session',
  // which the Set below drops.
  const also = nameFormats[formatOf(el)] ? 'standings' : 'session';
  const topics = useMemo(
    () => [...new Set<Topic>([...bindingTopics(binding), 'session', also])],
    [binding, also],
  );
  // The function doesn't use t; as a dependency it gives a new reader when the texts change.
  const read = useCallback(
    (context: BindingContext) => readDataText(el, context, overlayKey),
    [el, overlayKey, t],
  );
  const live = useLiveValue(topics, read, (a, b) => readsSame(el, a, b));
  return <WrittenText {...props} live={live} />;
}

interface WrittenProps extends Omit<ElementProps<'dataText'>, 'drawChild'> {
  live: ReturnType<typeof readDataText>;
}

/** Apart from the reading: something of a row's car changes with every frame, the text seldom. */
const WrittenText = memo(function WrittenText({ live, ...props }: WrittenProps) {
  const { el } = props;
  const { binding, prefix = '', suffix = '', animateValue, flashOnChange = false } = el;
  const moves = use(MotionSwitchContext);
  const isDesign = use(DesignCanvasContext);
  useTranslate();
  const { value, words, decimals } = live;

  // Ready words hold no number that could run, and with motion switched off the value jumps.
  const rolls = moves && words === undefined && (animateValue === 'count' || animateValue === 'roll');
  // Anything but a number goes in as null, because the hook has to run on every render.
  const rolled = useCountRoll(typeof value === 'number' ? value : null, rolls, live.carIdx);

  const format = formatOf(el);
  const isFlag = format === 'countryFlag';
  const flag = useFirstPicture([isFlag && typeof value === 'string' ? flagImageUrl(value) : null]);
  const fallback = readFallback(el.fallback);
  // A flag counts as empty while there is no picture for it, even if the value names a country.
  // The fallback then applies as it does to a missing value.
  const isEmpty = isFlag ? flag === null : saysNothing(live, el);
  if (isEmpty && fallback.mode === 'hide') return null;
  // On the design canvas the flag stays, even where hidesFlags is set.
  if (isFlag && live.hidesFlags && !isDesign) return null;

  const placeholder = fallback.mode === 'text' ? fallback.text : '—';
  const shown = typeof value === 'number' ? rolled : value;
  const write = (one: typeof value) => formatValue(format, one, placeholder, decimals, { ...live, binding });
  const written = words ?? write(shown);
  // Prefix and suffix stay around the placeholder too.
  const text = prefix + (isEmpty ? placeholder : written) + suffix;
  const point = findDataPoint(binding.scope, binding.field);
  const draw = (): ReactNode => {
    if (flag) return <FlagText src={flag} {...{ prefix, suffix }} style={flagSize(el)} />;
    const figure = <LapFigure isDeleted={live.isStruck}>{text}</LapFigure>;
    if (!moves || !flashOnChange) return figure;
    // The value itself goes in, not the rolled figure, or each step of a roll would look like a
    // change.
    const news = words === undefined ? { value, said: write(value) } : { value: words, said: words };
    return <Flashing {...news}>{figure}</Flashing>;
  };
  return <TextBox {...props} text={text} draw={draw} base={isNumeric(point) ? numberBox : oneLine} />;
});

const oneLine: CSSProperties = { whiteSpace: 'nowrap', overflow: 'clip visible' };
const numberBox: CSSProperties = { ...oneLine, fontFamily: 'var(--qor-font-numbers, inherit)' };

function isNumeric(point: ReturnType<typeof findDataPoint>): boolean {
  // A binding that findDataPoint doesn't know keeps the ordinary font.
  return point !== undefined && ['number', 'timeSec', 'gapSec'].includes(point.valueType);
}

/** As long as the flash in elements.css. */
const FLASH_MS = 700;

interface FlashingProps {
  value: unknown;
  /** As it is written, which may leave decimals out. */
  said: string | null;
  children: ReactNode;
}

/**
 * Flashes when one value takes the place of another, not when one comes or goes. Nor while what is written runs, as a gap
 * does in a closing field: flash upon flash would keep it dark.
 */
function Flashing({ value, said, children }: FlashingProps) {
  // Minus infinity makes the first change count as one after a long rest, so it may flash.
  const [seen, setSeen] = useState({ value, said, flashes: 0, at: -Infinity, saidAt: -Infinity });
  // Setting state while rendering makes React render again at once, now with equal values, so this
  // runs once per change.
  if (seen.value !== value) {
    const at = performance.now();
    const isEmpty = (one: unknown) => one === null || one === '';
    const isOther = said !== seen.said;
    // Due when the value has rested for 700 ms, or when its writing has. Say a gap is written with
    // one decimal: steps from 1.21 to 1.22 keep renewing the value's time but not that of '1.2'.
    // If '1.2' has stood for 700 ms, the step to '1.3' flashes.
    const hasStood = at - seen.at >= FLASH_MS || (isOther && at - seen.saidAt >= FLASH_MS);
    const isNews = !isEmpty(value) && !isEmpty(seen.value) && hasStood;
    // The times move on without a flash too, so a figure whose writing keeps changing faster than
    // that stays quiet until it has rested.
    setSeen({
      ...{ value, said, at },
      flashes: seen.flashes + (isNews ? 1 : 0),
      saidAt: isOther ? at : seen.saidAt,
    });
  }
  const { flashes } = seen;
  // A new key makes React replace the span, which starts the animation afresh; the same class on
  // the same node would not play it again.
  return (
    <span
      key={flashes}
      className={flashes > 0 ? 'qor-value-flash' : undefined}
      data-flash={flashes || undefined}
    >
      {children}
    </span>
  );
}

function FlagText({
  src,
  prefix,
  suffix,
  style,
}: Record<'src' | 'prefix' | 'suffix', string> & { style: CSSProperties }) {
  return (
    <span style={{ display: 'flex', alignItems: 'center', whiteSpace: 'pre' }}>
      {prefix}
      <img src={src} alt="" draggable={false} style={style} />
      {suffix}
    </span>
  );
}

/** As large as the frame allows without cutting much off. */
function flagSize({ frame, style }: ElementProps<'dataText'>['el']): CSSProperties {
  const { padding = 0 } = style ?? {};
  // At most one and a half times as wide as high. A frame of 100 by 40 with a padding of 5 leaves
  // 90 by 30, so the width is 45 and the height 30. In a narrow frame of 30 by 40 without padding
  // the width is 30 and the height 22.5.
  const width = Math.max(0, Math.min(frame.w - 2 * padding, (frame.h - 2 * padding) * 1.5));
  const height = Math.min(frame.h - 2 * padding, width * 0.75);
  return { flexShrink: 0, width, height, objectFit: 'cover' };
}

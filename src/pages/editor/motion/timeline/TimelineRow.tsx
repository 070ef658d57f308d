/*
 * Shows a layer's name, the length of its exit, the bar of its entrance and its keyframe marks.
 * During a drag a trial entrance in local state takes the place of the stored one on screen, and
 * the builder hears of it when the drag ends. Arrow keys skip the trial and store at once.
 * Keyframes take a path of their own, from KeyMarks straight into a change of the element.
 */
import { type CSSProperties, type KeyboardEvent, type PointerEvent, useRef, useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { MotionSpec } from '#common/document/format/motion.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { drag } from '../../../core/ui/drag.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { changeElements } from '../../doc/elements.ts';
import { type LayerTiming, retimeLayer } from '../../doc/timing.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { playOnCanvas } from '../../graphic/canvasShows.ts';
import { useSeconds } from '../../style/motion/useSeconds.ts';
import { useElementName } from '../../values/useElementName.ts';
import { moves } from '../recipes/feels.ts';
import { KeyMarks } from './KeyMarks.tsx';
import { type RetimeMode, retimeEntrance } from './retimeEntrance.ts';

interface Props {
  element: GraphicElement;
  /**
   * Its `minimumStart` is the moment from which the entrance's delay is counted.
   */
  timing: LayerTiming;
  /**
   * The time that the full width of the track line stands for.
   */
  spanMs: number;
  isSelected: boolean;
}

/** One layer: its name and how long it takes to go, and below them when it comes in. */
export function TimelineRow({ element, timing, spanMs, isSelected }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const seconds = useSeconds(2);
  const name = useElementName()(element);
  const track = useRef<HTMLDivElement>(null);
  const [dragged, setDragged] = useState<MotionSpec | null>(null);
  const { id, visible, emphasis, keyframes } = element;
  const { minimumStart, exitDuration } = timing;
  // The trial entrance wins while a drag is on, so bar, spoken value and output follow the hand.
  const enter = dragged ?? element.enter;
  // With a `minimumStart` of 400, a delay of 200 and a length of 400 the bar runs from 600 to
  // 1000. Where nothing moves, start and end are both 0, and no bar is drawn.
  const start = moves(enter) ? minimumStart + (enter.delayMs ?? 0) : 0;
  const end = moves(enter) ? start + enter.durationMs : 0;

  /** False when it is as it was. */
  const store = (mode: RetimeMode, next: MotionSpec) =>
    builder.change(
      retimeLayer(
        id,
        mode === 'move'
          ? { type: 'start', value: minimumStart + (next.delayMs ?? 0) }
          : { type: 'duration', value: next.durationMs },
      ),
    );
  // The press fixes `before` and the width for the whole drag. Each move is worked out from
  // `before`, as `ms` counts from the press; adding to `latest` would count the way twice.
  const onPress = (event: PointerEvent<Element>, mode: RetimeMode) => {
    const before = element.enter;
    const width = Math.max(1, track.current?.clientWidth ?? 1);
    if (!before) return;
    // Kept in a variable because `dragged`, as seen from this handler, stays what it was in the
    // render of the press.
    let latest = before;
    drag(event, {
      scale: width / spanMs,
      move(ms) {
        latest = retimeEntrance(before, mode, ms);
        setDragged(latest);
      },
      end() {
        setDragged(null);
        // retimeEntrance gives back the same object when nothing changes, so a plain click, or a
        // drag back to its beginning, selects the layer. The canvas plays only if the builder took
        // the change.
        if (latest === before) builder.select([id]);
        else if (store(mode, latest)) playOnCanvas('entrance');
      },
      // A drag that is broken off neither stores nor selects.
      cancel: () => setDragged(null),
    });
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const side = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
    // Enter selects the layer and then leaves at the check below, as it has no side.
    if (event.key === 'Enter') {
      event.preventDefault();
      builder.select([id]);
    }
    // Alt is let through here, unlike on the keyframe marks, because it turns a move into a
    // stretch.
    if (!side || !element.enter || event.ctrlKey || event.metaKey) return;
    // Alt with an arrow can also be the browser's key for going through its history.
    event.preventDefault();
    const mode = event.altKey ? 'stretch' : 'move';
    const next = retimeEntrance(element.enter, mode, side * (event.shiftKey ? 100 : 10));
    // At the limit the same object comes back, and no change is sent. Unlike a drag, a key press
    // does not start the canvas.
    if (next !== element.enter) store(mode, next);
  };
  // True when the bar is pulled back as far as it goes: with a `minimumStart` of 400 and no delay
  // left, the output names the earliest start instead of start and end.
  const isWaiting = dragged !== null && minimumStart > 0 && !dragged.delayMs;
  return (
    <li className={`mo-row ${isSelected ? 'on' : ''}`}>
      <button type="button" tabIndex={-1} title={name} onClick={() => builder.select([id])}>
        {visible && <Icon name="git-branch" size={12} />}
        <span className="ui-cut">{name}</span>
      </button>
      <span title={t('control.studio.animate.exit')}>
        {exitDuration > 0 && t('control.studio.animate.exitMs', { seconds: seconds(exitDuration) })}
      </span>
      <div ref={track} className="mo-track-line" style={placed(start / spanMs, end / spanMs)}>
        <i
          className={emphasis ? 'loops' : ''}
          title={
            emphasis &&
            t('control.studio.animate.emphasisOn', {
              kind: t(`control.builder.motion.emph.${emphasis.kind}`),
            })
          }
        >
          {emphasis?.when && <Icon name="git-branch" size={12} />}
        </i>
        {end > start && (
          <div
            role="slider"
            tabIndex={0}
            className="mo-bar"
            aria-label={t('control.studio.animate.barAria', { name })}
            aria-valuemin={0}
            aria-valuemax={spanMs}
            aria-valuenow={start}
            aria-valuetext={t('control.studio.animate.barValue', {
              start: seconds(start),
              end: seconds(end),
            })}
            onPointerDown={(event) => onPress(event, 'move')}
            onKeyDown={onKeyDown}
          >
            <b onPointerDown={(event) => onPress(event, 'stretch')} />
          </div>
        )}
        {keyframes && (
          <KeyMarks
            name={name}
            tracks={keyframes}
            spanMs={spanMs}
            onCommit={(tracks) =>
              builder.change((doc) =>
                changeElements(doc, { ids: [id] }, (one) => patched(one, { keyframes: tracks })),
              )
            }
          />
        )}
      </div>
      {dragged && (
        <output>
          {isWaiting
            ? t('control.studio.animate.earliest', { seconds: seconds(minimumStart) })
            : t('control.studio.animate.barValue', { start: seconds(start), end: seconds(end) })}
        </output>
      )}
    </li>
  );
}

/**
 * Shares of the span, capped at the right edge. The span does not grow during a drag, so an end at
 * 1200 of 1000 ms is drawn at 1.
 */
const placed = (from: number, to: number) =>
  ({ '--from': Math.min(1, from), '--to': Math.min(1, to) }) as CSSProperties;

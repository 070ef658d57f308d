/*
 * Lays out the keys of a layer's tracks as focusable marks and lets one be moved in time by
 * pointer or arrow keys. A pointer drag changes a local copy of the track, which is drawn in place
 * of the stored one until the drag ends. Both ways of moving go through `moved` and `commit`,
 * which hands the parent a whole new list of tracks.
 */
import { type CSSProperties, type KeyboardEvent, type PointerEvent, useState } from 'react';
import type { KeyframeTrack } from '#common/document/format/motion.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { drag } from '../../../core/ui/drag.ts';
import { useSeconds } from '../../style/motion/useSeconds.ts';
import { replaceTrack, setKeyTime } from '../keyframes/tracks.ts';

interface Props {
  /** Of the layer. */
  name: string;
  tracks: readonly KeyframeTrack[];
  spanMs: number;
  onCommit: (tracks: readonly KeyframeTrack[]) => void;
}

/** The keyframes of one layer, each where it is reached. */
export function KeyMarks({ name, tracks, spanMs, onCommit }: Props) {
  const t = useTranslate();
  const seconds = useSeconds(2);
  const [dragged, setDragged] = useState<KeyframeTrack | null>(null);
  // The shift is rounded, not the time it leads to: a key at 305 ms moved by 14 asks for 315.
  const moved = (track: KeyframeTrack, index: number, by: number) =>
    setKeyTime(track, index, (track.keys[index]?.t ?? 0) + Math.round(by / 10) * 10);
  // Compares by identity, so a press without a move commits nothing.
  const commit = (track: KeyframeTrack, before: KeyframeTrack) => {
    if (track !== before) onCommit(replaceTrack(tracks, track));
  };
  const onPress = (event: PointerEvent<Element>, track: KeyframeTrack, index: number) => {
    // `spanMs` is spread over the parent's width, not the mark's own. At least 1 keeps the scale
    // above zero.
    const width = Math.max(1, event.currentTarget.parentElement?.clientWidth ?? 1);
    let latest = track;
    drag(event, {
      scale: width / spanMs,
      move(ms) {
        // `ms` counts from the press, so each step starts again from the unchanged `track`.
        latest = moved(track, index, ms);
        setDragged(latest);
      },
      end() {
        setDragged(null);
        commit(latest, track);
      },
      cancel: () => setDragged(null),
    });
  };
  const onKeyDown = (event: KeyboardEvent, track: KeyframeTrack, index: number) => {
    const side = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
    // Other keys, and arrows with Alt, Ctrl or Meta, keep their usual effect.
    if (!side || event.altKey || event.ctrlKey || event.metaKey) return;
    event.preventDefault();
    commit(moved(track, index, side * (event.shiftKey ? 100 : 10)), track);
  };
  // The dragged copy is matched by `prop`, so a layer needs one track per `prop`.
  return tracks.flatMap((track) =>
    (dragged?.prop === track.prop ? dragged : track).keys.map(({ t: at }, index) => (
      <span
        key={`${track.prop} ${index}`}
        role="slider"
        tabIndex={0}
        className={`mo-key ${track.repeat === 'loop' ? 'loops' : ''}`}
        style={{ '--at': Math.min(1, at / spanMs) } as CSSProperties}
        aria-label={t('control.studio.animate.kf.markAria', {
          name,
          prop: t(`control.studio.animate.kf.prop.${track.prop}`),
        })}
        aria-valuemin={0}
        aria-valuemax={spanMs}
        aria-valuenow={at}
        aria-valuetext={t('control.studio.animate.kf.markValue', { seconds: seconds(at) })}
        onPointerDown={(event) => onPress(event, track, index)}
        onKeyDown={(event) => onKeyDown(event, track, index)}
      />
    )),
  );
}

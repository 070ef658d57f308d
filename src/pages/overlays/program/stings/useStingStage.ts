// What the overlay shows now. Every sting is taken off by the clock, whatever its picture does.
import { useCallback, useRef, useState } from 'react';
import type { StingFire } from '#common/domain/scene/stings/section.ts';
import { isTakeoverStyle, type StingKind, TAKEOVER_STYLES } from '#common/domain/stings.ts';
import type { StingPlay } from '../../../logic/stings/stingPlay.ts';

/** Some looks have bands for more moments. */
export type ShownMoment = StingKind | 'finalLap' | 'red';

export interface ShownBand {
  readonly kind: 'band';
  readonly moment: ShownMoment;
  /** In place of the moment's own words. */
  readonly labelKey?: string;
  /** Green again after a caution. */
  readonly restart?: boolean;
}

export type ShownPlay = Exclude<StingPlay, { kind: 'band' }> | ShownBand;

export interface ShownSting {
  /** Each play is a new one, also of the same sting. */
  readonly key: number;
  readonly play: ShownPlay;
  readonly about: Pick<StingFire, 'subjectCarNumber' | 'subjectCarIdx' | 'incident'>;
}

export interface StingStage {
  readonly shown: readonly ShownSting[];
  show(play: ShownPlay, lifeMs: number, about?: ShownSting['about']): void;
  end(key: number): void;
  clear(): void;
}

export function useStingStage(): StingStage {
  const [shown, setShown] = useState<readonly ShownSting[]>([]);
  const count = useRef(0);
  const end = useCallback((key: number) => setShown((all) => all.filter((one) => one.key !== key)), []);
  const show = useCallback<StingStage['show']>(
    (play, lifeMs, about = {}) => {
      count.current += 1;
      const key = count.current;
      const coverMs = coverMsOf(play);
      const isOver = (one: ShownSting) => one.key < key && endsWith(one.play, play);
      // The race below may have jumped by now: what covers it stays until the new one does.
      const isNeeded = (one: ShownSting) => coverMs > 0 && coverMsOf(one.play) > 0;
      setShown((all) => [...all.filter((one) => !isOver(one) || isNeeded(one)), { key, play, about }]);
      setTimeout(() => setShown((all) => all.filter((one) => !isOver(one))), coverMs);
      setTimeout(end, lifeMs, key);
    },
    [end],
  );
  const clear = useCallback(() => setShown([]), []);
  return { shown, show, end, clear };
}

/**
 * A new sting takes the place of the one on its layer. The others run to their end, unless they tell of a flag that is
 * no longer out.
 */
function endsWith(old: ShownPlay, play: ShownPlay): boolean {
  const [was, is] = [flagOf(old), flagOf(play)];
  return layerOf(old) === layerOf(play) || (was !== null && is !== null && was !== is);
}

/** When it covers the whole picture; 0 for one that never does. */
function coverMsOf(play: ShownPlay): number {
  if (play.kind === 'design') return play.design.coverStartMs;
  const style = play.kind === 'takeover' ? play.preset.style : '';
  return isTakeoverStyle(style) ? TAKEOVER_STYLES[style].coverMs : 0;
}

function flagOf(play: ShownPlay): ShownMoment | null {
  return play.kind === 'clip' || play.moment === 'replay' || play.moment === 'live' ? null : play.moment;
}

function layerOf({ kind }: ShownPlay): 'takeover' | 'design' | 'band' {
  return kind === 'clip' ? 'band' : kind;
}

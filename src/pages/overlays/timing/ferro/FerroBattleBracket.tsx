import { useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { Battle } from '../tower/battleRows.ts';

interface Props {
  /** Of the row that is attacked, px below the first row. */
  top: number;
  gap: string;
  t: Translate;
}

/** Names the closest fight beside its two rows. */
export function FerroBattleBracket({ top, gap, t }: Props) {
  return (
    <div className="fe-duel" style={{ transform: `translateY(${top}px)` }} data-beside="">
      <i />
      <span>
        <b>{t('overlay.leaderboard.ferro.battle')}</b> {gap}
      </span>
    </div>
  );
}

/** In a pack another fight is the closest with every update, so one stands for so long. */
const HOLD_MS = 5000;

/** The car that attacks; null without a fight. */
export function useClosestAttacker(
  cars: readonly StandingsCar[],
  battles: ReadonlyMap<number, Battle> | null,
): StandingsCar | null {
  const [held] = useState({ carIdx: -1, until: 0 });
  const attackers = cars.filter(({ carIdx }) => battles?.has(carIdx));
  const now = Date.now();
  const same = now < held.until ? attackers.find(({ carIdx }) => carIdx === held.carIdx) : undefined;
  if (same) return same;
  const [closest] = attackers.toSorted((a, b) => (a.classIntervalSec ?? 0) - (b.classIntervalSec ?? 0));
  if (!closest) return null;
  Object.assign(held, { carIdx: closest.carIdx, until: now + HOLD_MS });
  return closest;
}

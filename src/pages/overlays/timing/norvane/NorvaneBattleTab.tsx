import { type CSSProperties, useState } from 'react';
import { type NorvaneFlagMode, norvaneBattlePair } from '../tower/norvaneFlag.ts';
import { battleFacts, type NorvaneRow } from './norvaneRows.ts';

interface Props {
  rows: readonly NorvaneRow[];
  flag: NorvaneFlagMode;
}

/** Joins the two rows of the closest fight and tells its gap. */
export function NorvaneBattleTab({ rows, flag }: Props) {
  const battle = useClosestBattle(rows, flag);
  if (!battle) return null;
  return (
    <div
      key={battle.pair}
      className="twA-battle"
      data-beside=""
      style={{ '--i': battle.i - 1 } as CSSProperties}
    >
      <i className="br" />
      <b className="nv-lb">
        <small>BATTLE</small>
        {battle.g.toFixed(2)}s
      </b>
    </div>
  );
}

/** A fight is told for at least so long while it goes on: in a pack another one is the closest with every update. */
const HOLD_MS = 5000;

function useClosestBattle(rows: readonly NorvaneRow[], flag: NorvaneFlagMode) {
  const [held] = useState({ pair: '', until: 0 });
  const facts = battleFacts(rows);
  const now = Date.now();
  const at = now < held.until ? rows.findIndex((_, index) => pairAt(rows, index) === held.pair) : -1;
  const goingOn = at > 0 ? norvaneBattlePair(facts.slice(at - 1, at + 1), flag) : null;
  if (goingOn) return { i: at, g: goingOn.g, pair: held.pair };

  const closest = norvaneBattlePair(facts, flag);
  if (!closest) return null;
  const pair = pairAt(rows, closest.i);
  Object.assign(held, { pair, until: now + HOLD_MS });
  return { ...closest, pair };
}

/** The two cars, whoever is ahead. */
function pairAt(rows: readonly NorvaneRow[], index: number): string {
  return [rows[index - 1]?.car.carIdx ?? -1, rows[index]?.car.carIdx ?? -1].sort((a, b) => a - b).join();
}

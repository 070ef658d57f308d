// Leagues that draw the battle in their own way, one line each: theme → its drawing.
import type { ComponentType } from 'react';
import type { BattlePair } from '#common/race/battles.ts';
import type { BattleStory } from './useBattleStory.ts';

export interface BattleLookProps extends BattleStory {
  readonly pair: BattlePair;
}

export const battleLooks: Readonly<Record<string, () => Promise<ComponentType<BattleLookProps>>>> = {
  'ferro-signal': () => import('../looks/FerroBattle.tsx').then((m) => m.FerroBattle),
  norvane: () => import('../looks/NorvaneBattle.tsx').then((m) => m.NorvaneBattle),
};

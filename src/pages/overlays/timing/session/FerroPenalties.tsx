/*
 * Draws the penalty stack with lamps as its signs and hands all other props on to PenaltyStack.
 */
import '../../kit/ferro/ferro.css';
import type { CarFlag } from '#common/domain/enums.ts';
import { FerroLamps } from '../../kit/ferro/FerroLamps.tsx';
import { PenaltyStack } from './PenaltyStack.tsx';
import type { PenaltyLookProps } from './penaltyLooks.ts';

/**
 * Flags without an entry get the 'penalty' tone.
 */
const tones: Partial<Record<CarFlag, 'yellow' | 'red'>> = { warning: 'yellow', dsq: 'red' };

/** Signal lamps in place of flags. */
export function FerroPenalties(props: PenaltyLookProps) {
  return <PenaltyStack {...props} signOf={(flag) => <FerroLamps tone={tones[flag] ?? 'penalty'} />} />;
}

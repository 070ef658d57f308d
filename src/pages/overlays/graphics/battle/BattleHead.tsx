/*
 * Draws the head of a battle from the leader alone: a fixed title, the class and, when there is
 * one, the place fought for. The texts module is imported just for its side effect.
 */
import './battleTexts.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { useBattlePlace } from './useBattlePlace.ts';

/** What the two race for. Both are of one class, so it is named once. */
export function BattleHead({ leader }: { leader: StandingsCar }) {
  const t = useTranslate();
  const classStyle = useClassStyle();
  // Null leaves the place out; title and class stay.
  const place = useBattlePlace()(leader);
  return (
    <header className="air-head battle-head" style={classStyle(leader.classColor)} data-slot="header">
      <span className="air-say" data-slot="headerTitle">
        {t('overlay.battle.tag')}
      </span>
      <ClassChip name={leader.className} />
      {place !== null && (
        <span className="air-say" data-slot="position">
          {t('overlay.battle.forPos', { n: place })}
        </span>
      )}
    </header>
  );
}

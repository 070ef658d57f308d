/*
 * Shows a battle as a card with a title, both cars with the gap between them and, once there is a
 * history, a small chart of it. The pair and its gaps come in as props, while names, places and
 * decimals are read through hooks. The overtake flag switches the title and data-state together,
 * so the wording and the styling change at the same moment.
 */
import './lookTexts.ts';
import './ferroBattle.css';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { gapDecimals } from '#common/domain/scene/features.ts';
import { decimalsOfCar } from '#common/race/relativeGap.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { battlePairKey } from '../../../logic/race/focusedBattle.ts';
import type { GapPoint } from '../../../logic/race/gapHistory.ts';
import { positionText } from '../../../logic/race/positionText.ts';
import { useShownPlace } from '../../../logic/tower/shownPlaces.ts';
import { AlikeDriverName } from '../../kit/AlikeDriverName.tsx';
import type { BattleLookProps } from '../battle/battleLooks.ts';
import { SPARK, sparkPoints } from './gapCharts.ts';
import { useOvertakeFlag } from './useOvertakeFlag.ts';

/**
 * The room and type size that AlikeDriverName gets for a name, the same for both cars.
 */
const NAME_PX = 172;
const NAME_SIZE = 25;

/** The two cars side by side; a change of places is called out before the fight goes on. */
export function FerroBattle({ pair: { leader, chaser, gap }, gaps, isBattleCam }: BattleLookProps) {
  const t = useTranslate();
  const decimals = useSceneValue(gapDecimals);
  // Follows the leader's index alone, as that is what changes when the two cars swap places.
  const isOvertake = useOvertakeFlag(leader.carIdx);
  // Both cars hand this one key to AlikeDriverName, which ties their names together as a pair.
  const pair = battlePairKey({ leader, chaser }, true);
  const title = isOvertake ? 'overlay.battle.ferro.overtakeFor' : 'overlay.battle.ferro.battleFor';
  // A gap below zero is printed as zero, since -0.04 to one decimal would read "-0.0". The footer
  // needs two points, because one makes no line. The call of useShownPlace inside the markup is a
  // hook, so it has to stay outside the conditional parts.
  return (
    <div className="air-card fe-battle" data-state={isOvertake ? 'overtake' : 'battle'} data-slot="card">
      <i className="fe-battle-line" />
      <header className="air-head" data-slot="header">
        <b className="air-say" data-slot="headerTitle">
          {t(title, { n: positionText(useShownPlace()(leader)) })}
        </b>
        {isBattleCam && (
          <span className="fe-battle-cam">
            <svg viewBox="0 0 22 14" width="22" height="14" aria-hidden="true">
              <path fill="currentColor" d="M0 0h14v14H0zM15 5l7-4v12l-7-4z" />
            </svg>
            {t('overlay.battle.ferro.battleCam')}
          </span>
        )}
      </header>
      <div className="air-solid fe-battle-cars">
        <FerroBattleCar car={leader} side="a" pair={pair} />
        <div className="fe-battle-gap">
          <b className="air-big" data-slot="gap">
            {Math.max(0, gap).toFixed(decimalsOfCar(chaser, decimals))}
          </b>
          <span className="air-note">{t('overlay.battle.ferro.interval')}</span>
        </div>
        <FerroBattleCar car={chaser} side="b" pair={pair} />
      </div>
      {gaps.length > 1 && (
        <footer className="air-solid">
          <span className="air-note">{t('overlay.battle.ferro.history', { n: gaps.length })}</span>
          <GapSparkline gaps={gaps} />
        </footer>
      )}
    </div>
  );
}

function FerroBattleCar({ car, side, pair }: { car: StandingsCar; side: 'a' | 'b'; pair: string }) {
  const chosen = useOverlayName('battle')(car);
  return (
    <div className="fe-battle-car" data-side={side} data-slot="row">
      <span className="air-note">
        <b data-slot="carNumber">#{car.carNumber}</b> · P{positionText(useShownPlace()(car))}
      </span>
      <AlikeDriverName of={pair} car={car} chosen={chosen} room={NAME_PX} size={NAME_SIZE} />
    </div>
  );
}

function GapSparkline({ gaps }: { gaps: readonly GapPoint[] }) {
  const points = sparkPoints(gaps);
  // Without points the marker rests on the base line. It is placed in percent of the height and
  // lies outside the drawing, which is stretched to its box without keeping proportions and would
  // distort it. Were the height 40, a newestY of 10 would put it at 25.0%.
  const [, newestY = SPARK.base] = points.at(-1) ?? [];
  return (
    <div className="fe-spark">
      <svg viewBox={`0 0 ${SPARK.width} ${SPARK.height}`} preserveAspectRatio="none" aria-hidden="true">
        <path className="fe-spark-base" d={`M0 ${SPARK.base}H${SPARK.width}`} />
        <polyline points={points.map(([x, y]) => `${x.toFixed(1)},${y.toFixed(2)}`).join(' ')} />
      </svg>
      <i style={{ top: `${((newestY / SPARK.height) * 100).toFixed(1)}%` }} />
    </div>
  );
}

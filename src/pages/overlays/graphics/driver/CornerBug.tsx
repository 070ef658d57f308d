import './bugs.css';
import { isPlaced } from '../../../../common/domain/enums.ts';
import { themeDisplayName } from '../../../core/lib/brandMark.ts';
import { useSessionThemeId } from '../../../core/lib/useSessionThemeId.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useRaceFlag } from '../kit/useRaceFlag.ts';
import { useCardCar } from './useCardCar.ts';

/** Whose broadcast it is, and the place of the car in the picture. */
export function CornerBug() {
  const car = useCardCar();
  const league = useTopic('session', ({ theme }) => theme?.brand.leagueName)?.trim();
  const themeName = themeDisplayName(useSessionThemeId());
  const mark = (league || themeName || 'QOR').toUpperCase();
  return (
    <div className="air-card corner-bug" data-race-flag={useRaceFlag()} data-slot="card">
      <span className="air-head air-say">{mark}</span>
      {isPlaced(car?.position) && (
        <b className="air-big air-point" data-slot="position">
          <small>P</small>
          {car?.position}
        </b>
      )}
    </div>
  );
}

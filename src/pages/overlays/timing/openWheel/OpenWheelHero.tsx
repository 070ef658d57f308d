/*
 * Turns the state of the tower into one of two cards, for the winner or for the fastest lap, and
 * renders nothing in other states. It gathers what the cards can't know themselves, such as the
 * winning margin, the car's picture and the place shown, and hands them translated labels.
 */
import type { RacePhase } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { carAssetUrl } from '../../../core/cars/carImage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { isOpenWheelOut } from '../tower/openWheelTiming.ts';
import { OpenWheelFastestLapCard } from './OpenWheelFastestLapCard.tsx';
import { OpenWheelWinnerCard } from './OpenWheelWinnerCard.tsx';
import { type OpenWheelState, shownPlace, winningMargin } from './openWheelState.ts';

interface Props {
  state: OpenWheelState;
  cars: readonly StandingsCar[];
  /** Of gaps. */
  decimals: number;
  /** Distance of the race; null while it isn't known. */
  laps: number | null;
  showWinnerCar: boolean;
  showMfr: boolean;
  /** Of a race; null in other sessions. */
  racePhase: RacePhase | null;
  t: Translate;
}

/** The card that takes the place of a car's row: of the winner, or of the fastest lap. */
export function OpenWheelHero({ state, cars, decimals, laps, showWinnerCar, showMfr, racePhase, t }: Props) {
  // Null in other states or with the picture switched off. The hook below still runs on each
  // render, as React requires, and then just yields null.
  const winner = state.kind === 'race-winner' && showWinnerCar ? state.winner : null;
  const carImage = useSceneValue((config) => winner && carAssetUrl(config, winner));
  if (state.kind === 'race-winner') {
    return (
      <OpenWheelWinnerCard
        winner={state.winner}
        laps={laps ?? state.winner.lapsCompleted}
        margin={winningMargin(cars)}
        decimals={decimals}
        label={t('overlay.openWheel.winner')}
        lapsLabel={t('overlay.openWheel.laps')}
        lapLabel={t('overlay.openWheel.lap')}
        fromLabel={t('overlay.openWheel.from')}
        wonByLabel={t('overlay.openWheel.wonBy')}
        carImage={carImage}
        showMfr={showMfr}
      />
    );
  }
  if (state.kind !== 'fastest-lap') return null;
  // Undefined once the car has left the standings; the card copes with that.
  const car = cars.find(({ carIdx }) => carIdx === state.event.carIdx);
  // Lap times get three decimals whatever `decimals` says, since that setting is for gaps.
  return (
    <OpenWheelFastestLapCard
      event={state.event}
      position={shownPlace(car, car !== undefined && isOpenWheelOut(car, racePhase))}
      decimals={3}
      title={t('overlay.fastestLap.title')}
      lapLabel={t('overlay.progress.lapShort')}
      showMfr={showMfr}
      car={car}
    />
  );
}

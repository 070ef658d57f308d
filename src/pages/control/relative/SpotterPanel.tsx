/*
 * Shows the focused car between its two neighbours in the order of positions, with the closest
 * battles below. spotterView works out all of this from the standings on each render, and a trend
 * function kept for the life of the panel remembers earlier gaps to tell whether they shrink or
 * grow. Slot and Place draw the three cars; CameraKeys and the battle buttons send the director
 * commands.
 */
import { type ReactNode, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { mayFight } from '#common/race/battles.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { useIsNonRace } from '../../core/live/sessionHooks.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import type { IconName } from '../../core/ui/icons.ts';
import { Panel } from '../../core/ui/Panel.tsx';
import { PersonName } from '../../core/ui/PersonName.tsx';
import { classPositionText } from '../../logic/race/positionText.ts';
import { CameraKeys } from './CameraKeys.tsx';
import { createGapTrends, type SpotterSlot, spotterView, type Trend } from './spotterView.ts';
import './relativeTexts.ts';
import './relative.css';

const noCars: readonly never[] = [];

/** Who is ahead of and behind the car in the picture, and where else it is close. */
export function SpotterPanel() {
  const t = useTranslate();
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const flag = useTopic('liveData', (live) => live.flag) ?? 'none';
  // Needs both a race session and mayFight's consent under the current flag. While it is false, as
  // it is before the session is known, spotterView returns no battles.
  const isRace =
    useTopic('session', (session) => !isNonRace(session.sessionKind) && mayFight(session, flag)) ?? false;
  const closenessSec = useSceneValue((config) => config.battles.closenessSec);
  // The function itself is passed, not its result: React calls it for the first render and keeps
  // the trend function it returns. Calling it here would build a new memory on each render, and a
  // memory that is replaced would answer flat forever.
  const [trendOf] = useState(createGapTrends);
  // The gap ahead is the focused car's own interval, the gap behind is the interval of the car
  // behind. A focused car without a place is still returned as focus, but with both neighbours
  // null.
  const { focus, ahead, behind, battles } = spotterView(cars, focusedIdx, { closenessSec, isRace });
  // Asking also records the gap, by the neighbour's index, so a new neighbour starts as flat. With
  // 1.20 s noted first and 1.10 s at least 3000 ms later the answer is closing; renders in between
  // repeat the stored trend.
  const trend = (slot: SpotterSlot | null) =>
    slot ? trendOf(slot.car.carIdx, slot.gapSec, Date.now()) : 'flat';
  // Battles are keyed by the car behind, which is unique: in a train of three the middle car is
  // behind in one battle and ahead in the next. A click focuses the car ahead.
  return (
    <Panel id="spotter">
      <Slot tag={t('control.spotter.ahead')} slot={ahead} trend={trend(ahead)} />
      {focus ? (
        <Place tag={t('control.spotter.live')} car={focus} look="air">
          <b className="spt-end">{classPositionText(focus.position)}</b>
        </Place>
      ) : (
        <p className="spt-none">{t('control.spotter.followCar')}</p>
      )}
      <Slot tag={t('control.spotter.behind')} slot={behind} trend={trend(behind)} />
      <h3 className="spt-head">{t('control.spotter.battlesHead')}</h3>
      {battles.length === 0 && <p className="spt-none">{t('control.spotter.noBattles')}</p>}
      {battles.map(({ ahead: a, behind: b, gapSec }) => (
        <button
          key={b.carIdx}
          type="button"
          className="ui-row spt-battle"
          title={t('control.spotter.cutBattle', { a: a.carNumber, b: b.carNumber })}
          onClick={() => sendDirectorCommand('focus-number', { n: a.carNumber, ci: a.carIdx })}
        >
          <span>{classPositionText(a.position)}</span>
          <CarNumber n={a.carNumber} />
          <i>◂</i>
          <CarNumber n={b.carNumber} />
          <span>{gapSec.toFixed(1)} s</span>
        </button>
      ))}
    </Panel>
  );
}

/**
 * The arrow follows the number and not the car: a shrinking gap points down, whether the car is
 * ahead or behind. The Record type demands an icon for each Trend.
 */
const arrows: Readonly<Record<Trend, IconName>> = {
  closing: 'trending-down',
  pulling: 'trending-up',
  flat: 'arrow-narrow-right',
};

/**
 * The trend comes from the panel because the memory of earlier gaps lives there; a slot that is
 * null shows a dash.
 */
function Slot({ tag, slot, trend }: { tag: string; slot: SpotterSlot | null; trend: Trend }) {
  const t = useTranslate();
  // Both hooks have to run before the early return below, since React needs the same hooks in the
  // same order when a slot becomes empty or fills.
  const decimals = inGapDecimals(useIsNonRace(), 1);
  if (!slot) {
    return (
      <div className="spt-slot">
        <small>{tag}</small>
        <span className="spt-empty">—</span>
      </div>
    );
  }
  // A neighbour may be known while its gap is null. Then the number is left out and the trend is
  // flat.
  const { car, gapSec } = slot;
  const vars = { n: car.carNumber, driver: car.driverName };
  return (
    <Place tag={tag} car={car}>
      <span className="spt-end">
        {gapSec !== null && `${gapSec.toFixed(decimals)} s`}
        <span className={`spt-trend ${trend}`} role="img" aria-label={t(`control.spotter.trend.${trend}`)}>
          <Icon name={arrows[trend]} size={14} />
        </span>
        <CameraKeys
          className="spt-keys"
          carNumber={car.carNumber}
          carIdx={car.carIdx}
          onboardLabel={t('control.spotter.onboard', vars)}
          tvLabel={t('control.spotter.tvCam', vars)}
        />
      </span>
    </Place>
  );
}

interface PlaceProps {
  tag: string;
  car: StandingsCar;
  /**
   * Extra class beside spt-slot; the focused car passes air.
   */
  look?: string;
  children: ReactNode;
}

function Place({ tag, car, look = '', children }: PlaceProps) {
  return (
    <div className={`spt-slot ${look}`}>
      <small>{tag}</small>
      <CarNumber n={car.carNumber} />
      <PersonName name={car.driverName} />
      {children}
    </div>
  );
}

function CarNumber({ n }: { n: string }) {
  return (
    <b className="spt-no">
      <i className="ui-hash">#</i>
      {n}
    </b>
  );
}

/*
 * Draws the open-wheel timing tower: a head with progress and an optional popout label, then a
 * band and a column of placed rows, one of which may be a large card. The field and the session
 * come from useTowerField, and useOpenWheelState picks the one thing to tell. That state and the
 * available room go to towerSlots, which decides which cars stay and at what height they stand.
 * Each car is then drawn as a row or as the hero card inside an OpenWheelSlot that glides to its
 * place. All hooks run before the early return, and the slots are computed after it.
 */
import '../tower/tower.css';
import '../../../core/texts/graphics/graphicsTexts.ts';
import './openWheelTower.css';
import equal from 'fast-deep-equal';
import type { CSSProperties } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { gapDecimals } from '#common/domain/scene/features.ts';
import type { LayoutBox } from '#common/domain/scene/layout.ts';
import { pitsAreNews } from '#common/race/raceStates.ts';
import { useDriverCode } from '../../../core/drivers/useDriverCode.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useFlagKnown, useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { placesGained } from '../../../logic/race/places.ts';
import { endOfSessionLabel } from '../../../logic/race/sessionEnd.ts';
import { fastestLapSec } from '../../../logic/tower/popoutFire.ts';
import { popoutStatHeading } from '../../../logic/tower/popoutStats.ts';
import { useTowerPopout } from '../../../logic/tower/useTowerPopout.ts';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { useHasMakes } from '../../kit/useHasMakes.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { listedRows } from '../tower/listedRows.ts';
import { OpenWheelRow } from '../tower/OpenWheelRow.tsx';
import {
  isOpenWheelPopped,
  openWheelPopoutColumns,
  openWheelPopoutTiming,
} from '../tower/openWheelTiming.ts';
import { DEFAULT_ROWS } from '../tower/selectRows.ts';
import { TowerTakeovers } from '../tower/TowerTakeovers.tsx';
import { usePositionChanges } from '../tower/usePositionChanges.ts';
import { useTowerField } from '../tower/useTowerField.ts';
import { useTowerHead } from '../tower/useTowerHead.ts';
import { wholeField } from '../tower/wholeField.ts';
import { OpenWheelFlagBand } from './OpenWheelFlagBand.tsx';
import { OpenWheelHero } from './OpenWheelHero.tsx';
import { nonRaceCountdown, OpenWheelProgress } from './OpenWheelProgress.tsx';
import { OpenWheelSlot } from './OpenWheelSlot.tsx';
import { HEAD_PX, towerRoom, towerSlots } from './openWheelSizes.ts';
import type { OpenWheelState } from './openWheelState.ts';
import texts from './texts.en.json' with { type: 'json' };
import { useOpenWheelState } from './useOpenWheelState.ts';

// Runs once when the module loads, so the texts are registered before the tower first draws.
addTexts(texts);

/**
 * The Record over each kind makes the type check fail when a new state is added without an accent.
 * Both safety car states share one, so the colour holds while the wording changes.
 */
const accents: Readonly<Record<OpenWheelState['kind'], string>> = {
  'race-winner': 'winner',
  'safety-car': 'caution',
  'safety-car-ending': 'caution',
  'fastest-lap': 'best',
  'green-flag': 'green',
  neutral: 'none',
};
/**
 * Both fallbacks are made once, so that each render passes on the same object instead of a fresh
 * empty one.
 */
const noBox: LayoutBox = {};
const noCars: readonly StandingsCar[] = [];

/** The running order in three letters each, and one thing at a time told large: a flag, a fastest lap, the winner. */
export function OpenWheelTower() {
  const view = useTowerField(wholeField);
  const t = useTranslate();
  // The selector builds a new object at each call. The deep comparison tells by content whether
  // anything has changed, where identity would report a change each time.
  const { tower, decimals, countdownMode, hasNameFormat, box } = useSceneValue(
    (config) => ({
      tower: config.leaderboard,
      decimals: gapDecimals(config),
      countdownMode: config.sessionCountdownMode,
      hasNameFormat: config.overlayNameFormats.leaderboard !== undefined,
      box: config.layout.leaderboard ?? noBox,
    }),
    equal,
  );
  const name = useOverlayName('leaderboard');
  const codeOf = useDriverCode(!hasNameFormat);
  // The share is a fraction that becomes the width of the rail: 0.4567 is written as 45.67%.
  const { progress, share } = useTowerHead(view);
  const raceFlag = useRaceFlag();
  const cautionCount = useTopic('liveData', (live) => live.cautionCount) ?? 0;
  // A band that comes a moment later would push the rows down.
  const isFlagKnown = useFlagKnown();
  const { session, kind, phase, flag, isRace, field, focusedIdx } = view;
  const order = view.rows.cars;
  // Looked up by overall position in the whole field, not in the listed rows. Without a car in
  // first place it is null, and the state can't become race-winner.
  const leader = field.find((car) => car.position === 1) ?? null;
  const state = useOpenWheelState(view, leader);

  const { col: stat, exiting } = useTowerPopout({
    popout: tower.popout,
    look: 'openWheel',
    fastestSec: useTopic('liveData', fastestLapSec) ?? null,
    // Takes only the stats that this look has a column for.
    accepts: (one) => openWheelPopoutColumns.includes(one),
    beside: order,
  });
  // With makes switched off the hook still has to run, so it gets an empty field instead of being
  // skipped.
  const showMfr = useHasMakes(tower.showMfr ? field : noCars);
  // Zero stands for no flash: the style variable for its length is then left out too.
  const flashMs = tower.owPositionFlash ? tower.flashMs : 0;
  const changes = usePositionChanges(field, flashMs, view.isNonRace);
  // This return must stay below the hooks, since React needs the same hooks in the same order at
  // each render.
  if (!session || !isFlagKnown || order.length === 0) return null;

  // A setting of 0 also falls to the default, which keeps towerRoom from dividing by zero.
  const maxRows = tower.maxRows || DEFAULT_ROWS;
  const { heightPx: logoPx, scalePct } = tower.owHeaderLogo;
  // With a logo of 72 px the head takes 72 + 56 = 128 px. For 17 rows that gives floor((612 - 128)
  // / 17) = 28 px a row.
  const room = towerRoom(logoPx + HEAD_PX, maxRows, box);
  const { slots, heightPx } = towerSlots(order, state, focusedIdx, room);
  // Gets the cars that towerSlots has kept, in slot order, because a band or a card can push the
  // last ones out.
  const { isAfterGap, gapsOf } = listedRows(
    slots.map(({ car }) => car),
    field,
    'field',
    !isRace,
  );
  // Rows and card get a race phase only in a race; elsewhere it is null.
  const rowPhase = isRace ? phase : null;
  const gained = placesGained(field, kind, phase, false);
  // Asked of the whole field, so one car with a known compound opens the tyre column in all rows
  // and they stay aligned.
  const showTyre = tower.showCompound && field.some((car) => car.tyreCompound);
  const timingOptions = {
    t,
    isRace,
    racePhase: rowPhase ?? phase,
    decimals,
    swapGapInt: tower.swapGapInt,
  };
  // The index is the car's rank among the slots, taken before they are sorted by carIdx for the
  // page. Counting after that sort would tie it to the car's number instead of the running order.
  const row = (car: StandingsCar, index: number) => {
    const options = {
      ...timingOptions,
      gaps: gapsOf(car),
      pitLive: pitsAreNews(car, kind, phase),
      gained: gained.get(car.carIdx) ?? null,
    };
    return (
      <OpenWheelRow
        car={car}
        index={index}
        name={hasNameFormat ? name(car) : codeOf(car.driverName)}
        leader={car.position === 1}
        isAfterGap={isAfterGap(car)}
        focused={tower.followHighlight !== 'off' && car.carIdx === focusedIdx}
        timing={openWheelPopoutTiming(car, stat, options)}
        showTyre={showTyre}
        showMfr={showMfr}
        racePhase={rowPhase}
        popped={isOpenWheelPopped(car, stat, options)}
        change={changes.get(car.carIdx) ?? null}
      />
    );
  };
  // This element is mounted only where a slot is marked as a card; otherwise it is dropped unused.
  // The card's slot has a key of its own, so when a row gives way to a card React mounts a new
  // slot at its place instead of turning the old one into it.
  const hero = (
    <OpenWheelHero
      state={state}
      cars={field}
      decimals={decimals}
      laps={session.raceDistanceCompleted}
      showWinnerCar={tower.showWinnerCar}
      showMfr={showMfr}
      racePhase={rowPhase}
      t={t}
    />
  );
  return (
    <section className="lb-tower ow-wrap" data-slot="tower" data-race-flag={raceFlag}>
      <div
        className="air-card ow-tower"
        style={
          {
            '--ow-row': `${room.rowPx}px`,
            ...(flashMs > 0 && { '--ow-flash-ms': `${flashMs}ms` }),
          } as CSSProperties
        }
        data-accent={accents[state.kind]}
        data-state={state.kind}
        data-pop={stat ? (exiting ? 'out' : 'in') : undefined}
        data-names={hasNameFormat ? 'long' : undefined}
      >
        {logoPx > 0 && (
          <div
            className="air-head ow-logo"
            style={{ '--ow-logo-h': `${logoPx}px`, '--ow-logo-s': scalePct / 100 } as CSSProperties}
          >
            <BrandMark slot="logo" />
          </div>
        )}
        <header className="air-head ow-head" data-slot="header">
          <i className="ow-cap" />
          <OpenWheelProgress
            countdown={isRace ? (progress?.countdown ?? null) : nonRaceCountdown(countdownMode, session)}
            endLabel={endOfSessionLabel(kind, phase, flag)}
            t={t}
          />
          {stat && (
            <b className="air-say ow-pop" data-slot="popoutLabel">
              {popoutStatHeading(stat, t)}
            </b>
          )}
          <i className="ow-rule" data-slot="headerRule" />
          <i
            className="ow-rail"
            style={{ '--ow-prog': `${(share * 100).toFixed(2)}%` } as CSSProperties}
            data-slot="lapRail"
          >
            <i />
          </i>
        </header>
        <div className="air-rows ow-rows" style={{ height: heightPx }} data-slot="rows">
          <OpenWheelFlagBand state={state.kind} session={session} cautionCount={cautionCount} t={t} />
          {slots
            .map((slot, index) => ({ ...slot, index }))
            // In an order that never changes: a row that the browser moves in the page would not glide.
            .toSorted((a, b) => a.car.carIdx - b.car.carIdx)
            .map(({ car, isCard, index, topPx }) => (
              <OpenWheelSlot key={isCard ? `card-${car.carIdx}` : car.carIdx} topPx={topPx}>
                {isCard ? hero : row(car, index)}
              </OpenWheelSlot>
            ))}
        </div>
      </div>
      <TowerTakeovers looks={['openWheel']} />
    </section>
  );
}

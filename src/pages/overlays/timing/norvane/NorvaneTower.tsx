/*
 * Draws the leaderboard as a column of rows under a head and a flag bar, with an optional tab for
 * the closest fight and a footer for the fastest lap. The field comes from the live topics, is cut
 * to the rows that have room, and each car left becomes a set of row facts that feed both its row
 * and the battle tab. Sizes are worked out in unscaled px and brought to the screen by one scale
 * factor. The switches for the card's parts go into heights, grid tracks and name width alike, so
 * these have to agree with what is rendered.
 */
import '../tower/tower.css';
import './norvaneTower.css';
import equal from 'fast-deep-equal';
import type { CSSProperties } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { clamp } from '#common/lib/clamp.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { isHome, isRaceLive } from '#common/race/raceStates.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useFlagOfLap } from '../../../logic/race/useFlagOfLap.ts';
import { topWithFocus } from '../../../logic/tower/topWithFocus.ts';
import { useClassStyle } from '../../kit/classStyle.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { teamColour } from '../../kit/norvane/teamColour.ts';
import { useCardParts } from '../../kit/norvane/useCardParts.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { listedRows } from '../tower/listedRows.ts';
import { norvaneFlagMode } from '../tower/norvaneFlag.ts';
import { TowerRowMoves } from '../tower/TowerRowMoves.tsx';
import { TowerTakeovers } from '../tower/TowerTakeovers.tsx';
import { usePositionChanges } from '../tower/usePositionChanges.ts';
import { useTowerField } from '../tower/useTowerField.ts';
import { wholeField } from '../tower/wholeField.ts';
import { NorvaneBattleTab } from './NorvaneBattleTab.tsx';
import { NorvaneFastestLap } from './NorvaneFastestLap.tsx';
import { NorvaneFlagBar } from './NorvaneFlagBar.tsx';
import { NorvaneHead } from './NorvaneHead.tsx';
import { NorvaneRowView } from './NorvaneRowView.tsx';
import { norvaneRow } from './norvaneRows.ts';
import {
  norvaneHeights,
  norvaneNamePx,
  norvaneScale,
  norvaneTracks,
  TOWER_PX,
  TRACK_PX,
} from './norvaneSizes.ts';
import { usePositionDeltas } from './usePositionDeltas.ts';

/**
 * Stands in when the configured number of rows is 0. The result is then held between 1 and
 * `MOST_ROWS`, so 0 gives 20 rows and 60 gives 40.
 */
const USUAL_ROWS = 20;
const MOST_ROWS = 40;
/** Between a column and its words. */
const EDGE_PX = 8;

/**
 * The running order on the contour lines of the land: large surnames, and a red tab for the closest fight. The words of
 * this league are fixed, as on all its cards.
 */
export function NorvaneTower() {
  const view = useTowerField(wholeField);
  const tower = useSceneValue((config) => config.leaderboard, equal);
  const towToDnfSec = useSceneValue((config) => config.towToDnfSec);
  const isOn = useCardParts('tower');
  const classStyleOf = useClassStyle();
  // `??` rather than `||`, because car index 0 is a valid holder of the fastest lap.
  const fastestIdx = useTopic('liveData', (live) => live.fastestLap?.carIdx) ?? null;
  // Without data from the director the tower counts as live and stays visible.
  const inReplay = useTopic('director', ({ replay }) => replay.state !== 'live') ?? false;
  const { session, kind, phase, field, focusedIdx } = view;
  const flag = norvaneFlagMode(useFlagOfLap(session), view.isRace);
  const raceFlag = useRaceFlag();
  const flashes = usePositionChanges(field, tower.flashMs, view.isNonRace);
  // Needs the flashes of this same render: a move is remembered at once but shown only when its
  // car flashes. Both hooks get the whole field and not just the rows in view, so a car that
  // climbs from place 21 into a tower of 20 rows already has a place to count from.
  const deltas = usePositionDeltas(field, flashes);

  const order = view.rows.cars;
  const rowCount = clamp(tower.maxRows || USUAL_ROWS, 1, MOST_ROWS);
  const cars = topWithFocus(order, rowCount, focusedIdx);
  // Stays below the hooks: React needs them called in the same order on every render, also while
  // there is no session or no car.
  if (!session || cars.length === 0) return null;

  const moment = { kind, phase, gapMode: tower.swapGapInt, towToDnfSec };
  const { isAfterGap, gapsOf } = listedRows(cars, field, 'field', kind !== 'race');
  // Gets the full `order` and not the cut list, since a car that is out and has no place is
  // numbered by its index there. The lookup is by object identity, so a copied car would read 0.
  // Passing the gaps in keeps `norvaneRow` from working them out again for each row.
  const rows = cars.map((car) => norvaneRow(car, order, moment, gapsOf(car)));
  // While this is false the tab is unmounted, and whatever state it keeps is gone; the next fight
  // starts afresh.
  const mayFight = isOn('battle') && isRaceLive(kind, phase) && view.flag !== 'red';
  const fastest = carByIdx(field, fastestIdx);
  // The footer counts only when there is a car to show in it, the same condition as in the markup
  // below; otherwise 60 px would stay empty.
  const heights = norvaneHeights(
    rows.length,
    flag,
    (part) => isOn(part) && (part !== 'footer' || fastest !== null),
  );
  // Goes by the configured number of rows and not by the cars present, so rows keep their size as
  // cars join or leave. With rows of 36 px, a scale of 24/36 makes each 24 px high on the screen.
  const scale = norvaneScale(rowCount, isOn);
  // Undefined leaves the tracks to the style sheet. Otherwise there is one track per cell, so
  // header and rows must leave out the same parts.
  const tracks = norvaneTracks(isOn);
  // In unscaled px: at a scale of 24/36 the 420 px of the tower are 630, and 432 remain for the
  // name when changes and number are both on.
  const namePx = norvaneNamePx(scale, isOn);
  const colourOf = (car: StandingsCar) => teamColour(session.theme?.teamTable, car, view.isMulticlass);
  // The section takes the size on the screen, while the content inside is laid out unscaled and
  // gets the factor as `--scale`. Rows are keyed by car and not by index, so a row's element goes
  // with its car when places change. The order is passed as a string, which compares equal as long
  // as nobody has moved.
  return (
    <section
      className="lb-tower twA-home"
      style={{ width: TOWER_PX, height: heights.all * scale } as CSSProperties}
      data-hidden={inReplay ? '' : undefined}
      data-slot="tower"
      data-race-flag={raceFlag}
    >
      <div
        className="nvv8 tw twA intro"
        style={{ '--scale': scale, '--name-room': namePx } as CSSProperties}
        data-flag={flag}
      >
        <NorvaneHead session={session} leader={order[0]} isFinal={flag === 'fin'} isOn={isOn} />
        {isOn('flag') && <NorvaneFlagBar flag={flag} view={view} />}
        <div className="twA-under" style={{ top: heights.top, transform: `translateY(${heights.slide}px)` }}>
          {isOn('columns') && (
            <div
              className="air-head twA-cols"
              style={{ gridTemplateColumns: tracks }}
              data-slot="columnHeader"
            >
              <ColumnWord text="POS" room={TRACK_PX.pos} />
              {isOn('changes') && <span />}
              {isOn('number') && <span />}
              <ColumnWord text="DRIVER" room={namePx - EDGE_PX} />
              <ColumnWord text={tower.swapGapInt ? 'GAP' : 'INTERVAL'} room={TRACK_PX.gap - EDGE_PX} />
            </div>
          )}
          <div
            className="air-rows tw-body"
            style={{ '--body': `${heights.body}px` } as CSSProperties}
            data-slot="rows"
          >
            <TowerRowMoves
              order={rows.map(({ car }) => car.carIdx).join(' ')}
              uid={String(session.sessionNum)}
              reduced={motionReduced()}
            >
              {rows.map(({ car, ...row }, index) => (
                <NorvaneRowView
                  key={car.carIdx}
                  {...row}
                  carIdx={car.carIdx}
                  index={index}
                  carNumber={car.carNumber}
                  driverName={car.driverName}
                  isLeader={car.position === 1}
                  isWinner={isHome(car)}
                  isAfterGap={isAfterGap(car)}
                  isFastest={car.carIdx === fastestIdx}
                  change={flashes.get(car.carIdx) ?? null}
                  delta={deltas.get(car.carIdx) ?? null}
                  followStyle={
                    car.carIdx === focusedIdx && tower.followHighlight !== 'off'
                      ? tower.followHighlight
                      : null
                  }
                  colour={colourOf(car)}
                  classStyle={classStyleOf(car.classColor)}
                  tracks={tracks}
                  isOn={isOn}
                  nameRoom={namePx - 12}
                  scale={scale}
                />
              ))}
            </TowerRowMoves>
            {mayFight && <NorvaneBattleTab rows={rows} flag={flag} />}
          </div>
          {isOn('footer') && fastest && <NorvaneFastestLap car={fastest} />}
        </div>
      </div>
      <TowerTakeovers looks={['norvane']} />
    </section>
  );
}

/**
 * `room` is in unscaled px, like the tracks: the gap column leaves 92 - 8 = 84 px for its word.
 */
function ColumnWord({ text, room }: { text: string; room: number }) {
  return (
    <span>
      <FittedText text={text} room={room} size={22} className="" />
    </span>
  );
}

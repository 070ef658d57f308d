/*
 * Puts the tower together. Shared hooks give the cars, the facts of each row and the columns; the
 * hooks of this look add flags, sectors and results. Height is reckoned twice: the number of rows
 * from the room that is left with both strips open, the pitch from what is open at the moment. A
 * row is drawn from its shared facts first and from extrasOf after them, so the extras win. The
 * helpers at the end choose the progress, the mark and the sign behind the name.
 */
import '../../kit/ferro/ferro.css';
import '../tower/tower.css';
import './ferroTexts.ts';
import './ferroTower.css';
import { type CSSProperties, type ReactNode, useMemo } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isBeforeStart, isHome } from '#common/race/raceStates.ts';
import { roundForTrack } from '#common/race/roundForTrack.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { ferroLapOf } from '../../../logic/ferro/ferroLapOf.ts';
import { localYellowCars } from '../../../logic/ferro/localYellows.ts';
import { formatInterval } from '../../../logic/race/gapText.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { battleRows } from '../tower/battleRows.ts';
import { ClassHeading } from '../tower/ClassHeading.tsx';
import { PopoutColumn } from '../tower/PopoutColumn.tsx';
import { rowsWithin, useRowsRoom } from '../tower/rowsInPicture.ts';
import { TowerRow } from '../tower/TowerRow.tsx';
import { TowerRowList, towerItems } from '../tower/TowerRowList.tsx';
import { TowerTakeovers } from '../tower/TowerTakeovers.tsx';
import { usePopoutColumn } from '../tower/usePopoutColumn.ts';
import { type TowerField, useTowerField } from '../tower/useTowerField.ts';
import { type TowerHeadFacts, useTowerHead } from '../tower/useTowerHead.ts';
import { useTowerLayout } from '../tower/useTowerLayout.ts';
import { type TowerRowFacts, useTowerRows } from '../tower/useTowerRows.ts';
import { FerroBattleBracket, useClosestAttacker } from './FerroBattleBracket.tsx';
import { BAND_PX, FerroFlagBands, FerroFlagTakeover, FerroPaceRow } from './FerroFlagBands.tsx';
import { FerroTowerHead, PageDots } from './FerroTowerHead.tsx';
import { type FerroProgress, ferroProgressChip } from './ferroProgress.ts';
import { ferroPitch, ferroRowMotion, ferroSkin } from './ferroSkin.ts';
import { Passing } from './Passing.tsx';
import { useFerroFlagBands } from './useFerroFlagBands.ts';
import { useFerroFlagInput } from './useFerroFlagInput.ts';
import { useFerroResultFlash } from './useFerroResultFlash.ts';
import { useFerroSectors } from './useFerroSectors.tsx';

const PACE_PX = 32;
const HEAD_PX = 72;

/** The running order under signal lamps: sectors as they are driven, and what race control says below the head. */
export function FerroTower() {
  const roomPx = useRowsRoom(HEAD_PX);
  // Both strips, 68 px together, are taken off even while they are closed. Otherwise a flag would
  // change how many rows fit, and cars would move to other pages just as it comes out.
  const view = useTowerField(rowsWithin(roomPx - BAND_PX - PACE_PX));
  const look = useTowerRows(view);
  const head = useTowerHead(view);
  const rounds = useSceneValue((config) => config.leagueSchedule.rounds);
  const { cells, columns, width } = useTowerLayout(view, look, undefined, ferroSkin);
  const popout = usePopoutColumn(view, look, 'ferro-signal', columns);
  const flags = useFerroFlagBands(useFerroFlagInput(view, look));
  const sectors = useFerroSectors();
  // In a race an empty list goes in instead of leaving the call out, since a hook has to run at
  // every render. Outside a race, cars without a result drop out and the others carry their carIdx
  // along, by which the row finds its flash.
  const results = useFerroResultFlash(
    view.isRace ? [] : sectors.cars.flatMap(({ carIdx, result }) => (result ? [{ ...result, carIdx }] : [])),
  );
  const asides = useAsides(look.t);
  const raceFlag = useRaceFlag();
  const { session, rows, isRace } = view;
  const { t, tower } = look;
  // With the highlight off this is null, which leaves no attacker and so no bracket either.
  const battles = tower.battleHighlight ? battleRows(view, tower.battleThresholdSec) : null;
  const attacker = useClosestAttacker(rows.cars, battles);
  // Stands below the last hook on purpose: a return further up would change the number of hooks
  // from one render to the next, which React doesn't allow.
  if (!session || rows.cars.length === 0) return null;

  const items = towerItems(rows);
  const motion = ferroRowMotion[isRace ? 'race' : 'session'];
  const isPaced = isRace && view.flag === 'caution';
  // Counts only what is open now: 36 px for the band, 32 for the safety car, 68 for both. The
  // pitch follows from it, so rows make way for the strips instead of being pushed down at their
  // old height.
  const abovePx = (flags?.band ? BAND_PX : 0) + (isPaced ? PACE_PX : 0);
  const pitch = ferroPitch(items.length, abovePx, roomPx);
  const yellowCars = localYellowCars(session.raceControl);
  const round = roundForTrack(rounds, session.trackId);
  // The bracket belongs to the row ahead of the attacker, hence one less. An attacker at item 5
  // gives 4, and with a pitch of 30 the bracket stands at 120 px. An attacker in the first item
  // gives -1 and one that isn't found -2; neither draws a bracket. The index is into the items and
  // not the cars, because headings are items too.
  const attackedAt = items.findIndex((item) => item.kind === 'car' && item.car === attacker) - 1;

  function extrasOf(car: StandingsCar, row: TowerRowFacts): Partial<TowerRowFacts> {
    const { carIdx } = car;
    const flash = flags?.rowFlash?.carIdx === carIdx ? flags.rowFlash.kind : null;
    const winner = isRace && isHome(car) && car.position === 1;
    const aside = asideOf(car, row, view);
    // A sector result goes before a flash that comes with a flag. The team's own colour goes
    // before that of the class, which steps in only with several classes. The winner's text is
    // spread in only for the winner: as a plain undefined it would overwrite what the row itself
    // brings.
    return {
      teamColor: row.teamColor ?? (view.isMulticlass ? car.classColor : null),
      nameAside: asides[aside],
      asidePx: asidePx(aside),
      engineSectors: sectors.cellOf(carIdx),
      resultFlash: results.get(carIdx) ?? flash,
      mark: isRace ? markOf(car, yellowCars) : null,
      ...(winner && { winnerText: t('overlay.leaderboard.ferro.winner') }),
    };
  }
  return (
    <section
      className={`lb-tower fe-tower ${popout.classes}`}
      style={{ width, '--pitch': `${pitch}px` } as CSSProperties}
      data-slot="tower"
      data-race-flag={raceFlag}
    >
      <div className="air-card">
        <FerroTowerHead
          title={session.seriesName || session.trackName || head.title}
          tag={round && t('overlay.podium.ferro.round', { n: round.round })}
          sessionLine={head.title}
          progress={progressOf(view, head)}
          line={flags?.line ?? null}
          width={width}
          t={t}
        >
          {!rows.grouped && <PageDots count={rows.pageCount} page={rows.page} />}
          <FerroFlagTakeover takeover={flags?.takeover ?? null} />
        </FerroTowerHead>
        <FerroFlagBands band={flags?.band ?? null} width={width} />
        <div className="fe-lane" data-open={isPaced ? '' : undefined}>
          <Passing>{isPaced && <FerroPaceRow key="pace" lightsOut={session.oneToGreen} />}</Passing>
        </div>
        <div className="fe-rows">
          {flags && flags.sweep > 0 && <i key={flags.sweep} className="fe-sweep" />}
          <TowerRowList
            rows={rows}
            glideMs={tower.classSwitchGlideMs}
            motion={motion}
            drawRow={(car, key) => {
              const row = look.rowOf(car);
              return (
                <TowerRow
                  key={key}
                  rowKey={key}
                  {...row}
                  {...extrasOf(car, row)}
                  {...cells}
                  popCols={popout.columns}
                  battle={battles?.get(car.carIdx)}
                />
              );
            }}
            drawHeader={(group) => (
              <>
                <ClassHeading group={group} field={view.field} look={look} />
                <PageDots count={rows.pageCount} page={rows.page} />
              </>
            )}
          />
          {attacker && attackedAt >= 0 && !popout.stat && (
            <FerroBattleBracket
              top={attackedAt * pitch}
              gap={formatInterval(attacker.classIntervalSec, look.gapIntDecimals)}
              t={t}
            />
          )}
        </div>
      </div>
      <PopoutColumn popout={popout} rows={rows} motion={motion} />
      <TowerTakeovers looks={['ferro-signal', 'standard']} />
    </section>
  );
}

/**
 * In a race the countdown and the lap go to ferroProgressChip; in other sessions there is no chip,
 * and the text is either the chequered flag or the time left.
 */
function progressOf({ session, isRace, field }: TowerField, { progress }: TowerHeadFacts): FerroProgress {
  if (isRace) {
    const isRunning = session && !isBeforeStart(session.sessionKind, session.racePhase);
    // Until the start the lap is null, so that no lap is named while the cars are still waiting.
    return ferroProgressChip(progress?.countdown ?? null, isRunning ? ferroLapOf(session, field).lap : null);
  }
  if (progress?.urgent) return { chip: null, text: { kind: 'chequered' } };
  const sec = session?.sessionTimeRemainingSec ?? null;
  // An unknown time and one of 0 or less both give no text, so the clock never shows a negative
  // time. 90 s gives 90 s left.
  return { chip: null, text: sec === null || sec <= 0 ? null : { kind: 'left', sec } };
}

function markOf({ carIdx, trackLoc }: StandingsCar, yellowCars: ReadonlySet<number>): string | null {
  // Yellow is asked first: a car that is off the track and also in the yellow set is marked
  // yellow.
  if (yellowCars.has(carIdx)) return 'yellow';
  return trackLoc === 'off-track' ? 'off' : null;
}

/**
 * This list makes both the type and the signs: four chips, each with and without the camera, give
 * eight keys. A new chip also needs its entry in the words of useAsides.
 */
const chips = ['none', 'pen', 'pit', 'out'] as const;
type Aside = `${(typeof chips)[number]}${'' | ' cam'}`;

/** The sign behind the name. */
function asideOf(car: StandingsCar, row: TowerRowFacts, { isNonRace }: TowerField): Aside {
  const isPunished = isNonRace && car.carFlag === 'black';
  const { pitSlot } = row;
  // The penalty hides the pit sign: outside a race, a car with a black flag reads "pen" even while
  // it is in the pits. Without one, a slot of any kind but "in" becomes "out".
  const chip = isPunished ? 'pen' : pitSlot ? (pitSlot.kind === 'in' ? 'pit' : 'out') : 'none';
  return row.isFollowed ? `${chip} cam` : chip;
}

/** With the air around it, less what each name leaves free. */
function asidePx(aside: Aside): number {
  // These widths are set by hand and not measured, so a change to the look of the signs needs one
  // here too. The camera alone takes 18, a chip 44, both 70.
  const hasCam = aside.endsWith('cam');
  if (aside.startsWith('none')) return hasCam ? 18 : 0;
  return hasCam ? 70 : 44;
}

/** Made once, so that rows are drawn again only when their sign changes. */
function useAsides(t: Translate): Readonly<Record<Aside, ReactNode>> {
  return useMemo(() => {
    // In and out of the pits share one word; only the filled tag tells them apart.
    const words = {
      none: null,
      pen: t('overlay.leaderboard.ferro.pen'),
      pit: t('overlay.leaderboard.pit'),
      out: t('overlay.leaderboard.pit'),
    };
    const signs = chips.flatMap((chip) =>
      ([false, true] as const).map((hasCam): [Aside, ReactNode] => [
        hasCam ? `${chip} cam` : chip,
        <span key={chip} className="fe-aside">
          {words[chip] && (
            <b
              className={chip === 'out' ? 'air-tag is-filled' : 'air-tag'}
              data-chip={chip}
              data-slot="pitCell"
            >
              {words[chip]}
            </b>
          )}
          {hasCam && <i className="fe-cam" />}
        </span>,
      ]),
    );
    // The type of fromEntries knows only string keys. The cast holds because the loop above goes
    // through every chip with both camera states.
    return Object.fromEntries(signs) as Record<Aside, ReactNode>;
  }, [t]);
}

/*
 * Puts the narrow tower together: a head with title and status, the rows, a foot, and the
 * takeovers over them. The field is chosen first by this tower's rules, the row facts are made
 * from it, and the popout column needs both. Each car then passes through "touringCarCells", which
 * turns its facts into plain props for its row. The height of a row is worked out here and handed
 * to the style sheet as a variable.
 */
import '../tower/tower.css';
import './touringCar.css';
import type { CSSProperties } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isBeforeStart } from '#common/race/raceStates.ts';
import { isTimedFinalLap } from '#common/race/timedFinalLap.ts';
import { useNamesakes } from '../../../core/drivers/useNamesakes.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { asCounted } from '../../../logic/race/countdown.ts';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { sessionLabelKeys, touringCarWidth } from '../tower/lookConstants.ts';
import { TowerRowList } from '../tower/TowerRowList.tsx';
import { TowerTakeovers } from '../tower/TowerTakeovers.tsx';
import { usePopoutColumn } from '../tower/usePopoutColumn.ts';
import { useTowerField } from '../tower/useTowerField.ts';
import { sessionTitle } from '../tower/useTowerHead.ts';
import { useTowerRows } from '../tower/useTowerRows.ts';
import { TouringCarRow } from './TouringCarRow.tsx';
import texts from './texts.en.json' with { type: 'json' };
import { touringCarCells } from './touringCarCells.ts';
import { touringCarRules } from './touringCarRules.ts';
import { type TouringCarStatus, touringCarStatus } from './touringCarStatus.ts';
import { isToldInRow } from './towerRowPopoutText.ts';

// Runs when the module loads, so the texts are registered before the first draw asks for them.
addTexts(texts);

/**
 * The last resort of the foot, when neither the session nor the league's theme names anything.
 */
const LEAGUE = 'QOR·TV';
const SERIES = 'SUPERCARS';
/** Px for the rows of a full tower: with its head and foot it fills its place on the screen. */
const ROWS_PX = 504;
/** Beside the title. */
const WORDS_PX = 125;
/**
 * The upper bound keeps a small field from being stretched: 10 cars would get 50 px each and get
 * 32. The lower one keeps rows readable: 40 cars would get 12 and get 21.
 */
const ROW_PX = { min: 21, max: 32 } as const;
/**
 * One array for the life of the module, so the hook that takes it gets the same reference on each
 * draw.
 */
const noColumns: readonly string[] = [];

/** The running order by door numbers, in a narrow tower; what happens to a car sticks out beside its row. */
export function TouringCarTower() {
  const view = useTowerField(touringCarRules);
  const look = useTowerRows(view);
  const popout = usePopoutColumn(view, look, 'supercars', noColumns, isToldInRow);
  const width = useSceneValue(({ layout }) => touringCarWidth(layout.leaderboard?.w));
  const hasNameFormat = useSceneValue((config) => config.overlayNameFormats.leaderboard !== undefined);
  const mode = useSceneValue((config) => config.sessionCountdownMode);
  const hasNamesake = useNamesakes();
  // Without data from the director the tower counts as not live, and the small sign stays away.
  const isLive = useTopic('director', ({ replay }) => replay.state === 'live') ?? false;
  const raceFlag = useRaceFlag();
  const { session, rows, isMulticlass } = view;
  // This return has to stay below the hooks, since React needs the same hooks in the same order on
  // each draw.
  if (rows.cars.length === 0) return null;

  const { t, tower } = look;
  // Counts the whole field up to the limit, not the cars listed at the moment, so a shorter list
  // doesn't change the height of the rows.
  const rowCount = Math.min(touringCarRules(tower).maxRows, view.field.length);
  const rowPx = Math.min(ROW_PX.max, Math.max(ROW_PX.min, Math.floor(ROWS_PX / rowCount)));
  // Used twice: as the title in the head, and as the status when there is neither lap nor clock to
  // tell.
  const title = session ? labelOf(session, t) : t(sessionLabelKeys.unknown);
  const moment = { ...view, finalLapByClock: isTimedFinalLap(session) };
  const context = { tower, isMulticlass, hasNameFormat, hasNamesake, popout };
  return (
    <section
      className="lb-tower sct-tower"
      style={{ '--sct-w': width, '--row-px': rowPx } as CSSProperties}
      data-slot="tower"
      data-race-flag={raceFlag}
      data-pop={popout.stat ?? undefined}
      data-pop-exit={popout.exiting ? '' : undefined}
    >
      <div className="air-card">
        <header className="air-head sct-head" data-slot="header">
          <BrandMark className="sct-logo" slot="logo" />
          <div className="air-say" data-slot="headerTitle">
            <span>{title}</span>
            {isLive && <small className="sct-live">{t('overlay.sct.live')}</small>}
          </div>
          <b className="air-big sct-status" data-slot="clock">
            <StatusText status={touringCarStatus(session && asCounted(session, mode), moment, title, t)} />
          </b>
          {popout.stat && (
            <b className="air-head air-say sct-pop-head" data-beside="" data-slot="popoutLabel">
              {popout.heading}
            </b>
          )}
        </header>
        <TowerRowList
          rows={rows}
          glideMs={tower.classSwitchGlideMs}
          drawRow={(car, key) => (
            <TouringCarRow key={key} rowKey={key} {...touringCarCells(look.rowOf(car), context)} />
          )}
          drawHeader={() => null}
        />
        <Foot session={session} />
      </div>
      <TowerTakeovers looks={['supercars']} />
    </section>
  );
}

/**
 * Before the start the round label is passed over in favour of the session's title. An empty label
 * falls through to it as well.
 */
function labelOf(session: SessionPayload, t: Translate): string {
  const { sessionKind, racePhase, roundLabel } = session;
  const isAtStart = isBeforeStart(sessionKind, racePhase);
  return (!isAtStart && roundLabel) || sessionTitle(session, t);
}

/**
 * "total" exists in the lap form alone, so testing for it tells the forms apart. A clock is
 * written as it is; other words are fitted into the room beside the title, on two lines at most.
 */
function StatusText({ status }: { status: TouringCarStatus }) {
  if ('total' in status) {
    return (
      <>
        {status.lap}
        <small> / {status.total}</small>
      </>
    );
  }
  if (status.isClock) return status.text;
  return <FittedText text={status.text} room={WORDS_PX} lines={2} size={21} className="air-say" />;
}

/** Where it is raced, and in which series. */
function Foot({ session }: { session: SessionPayload | null }) {
  const brand = session?.theme?.brand;
  // A name of nothing but spaces becomes '' and is passed over by the || chains below.
  const league = brand?.leagueName?.trim();
  const track = session?.trackName || league || LEAGUE;
  // The league is taken here only if it isn't already standing as the track. With track "Monza",
  // league "Cup" and no team or series the foot reads MONZA and CUP; without the track it reads
  // CUP and SUPERCARS.
  const series = brand?.teamName || session?.seriesName || (track !== league && league) || SERIES;
  return (
    <footer className="air-head sct-foot">
      <b>{track.toUpperCase()}</b>
      <span>{series.toUpperCase()}</span>
    </footer>
  );
}

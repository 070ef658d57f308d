/*
 * Draws the lines of the incident log: one report, a mark for an event without a car, or several
 * reports of one car folded into a group. Selection and the open state belong to the parent, which
 * passes them in with the callbacks. Both line components get their replay jump from `useLogJump`,
 * and a null jump removes the jump buttons and makes a double click do nothing. Buttons inside a
 * line wrap their handlers in `quietly`, because the line itself reacts to clicks.
 */
import { clockText } from '#common/lib/timeText.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { LogMark, LogRow } from '../../core/ui/LogRow.tsx';
import { showToast } from '../../core/ui/toasts.ts';
import { openControlPage } from '../../core/windows/controlNavigation.ts';
import type { IncidentCluster } from '../incidents/timelineViews.ts';
import { requestRaceControlMessage } from '../race-control/messageRequest.ts';
import {
  isInThisReplay,
  useEventReplayJump,
  useHasReplay,
  useSessionKey,
} from '../replay/useEventReplayJump.ts';
import { gravestOf, incidentDetail, incidentTag, incidentTitle, isSerious } from './incidentWords.ts';
import { leadOf, otherCarsOf } from './logItems.ts';
import { SendToStewards } from './SendToStewards.tsx';

/**
 * Shared by both kinds of line and passed on whole to `useLogJump`, which needs the rewind and the
 * selection callback.
 */
interface LineProps {
  isSelected: boolean;
  rewindSec: number;
  onSelect: () => void;
}

/**
 * All hooks run before the branch for rows without a car, since React needs the same hooks in the
 * same order on each render.
 */
export function IncidentLine({ row, isPart, ...line }: LineProps & { row: IncidentRow; isPart?: boolean }) {
  const t = useTranslate();
  const { jump, isPast } = useLogJump(row, line);
  const isImperial = useSceneValue((config) => config.units === 'imperial');
  const { carIdx, carNumber, otherCarIdx, otherCarNumber, driverName, lap, sessionTime, kind } = row;
  const time = clockText(sessionTime);
  // A lap of 0 or less counts as unknown and leaves the lap text out.
  const lapText = lap > 0 ? t('control.log.lap', { n: lap }) : undefined;
  // A negative `carIdx` marks an event that belongs to no car. Such a row becomes a plain mark
  // without selection, jump or tools, and any kind other than 'checkered' is worded as a caution.
  if (carIdx < 0) {
    const isFinish = kind === 'checkered';
    return (
      <LogMark time={time} lap={lapText} flag={isFinish ? 'checkered' : 'caution'}>
        {t(isFinish ? `control.incident.finish.${row.sessionKind}` : 'control.incident.kind.caution')}
      </LogMark>
    );
  }
  // The second car is added only when it has a number: '12' with '7' gives ['12', '7'], '12' alone
  // gives ['12'].
  const cars = [carNumber, ...(otherCarNumber ? [otherCarNumber] : [])];
  return (
    <LogRow
      className={`${isPart ? 'inl-part' : ''} ${row.isWithdrawn ? 'inl-withdrawn' : ''}`}
      time={time}
      lap={lapText}
      carNumber={carNumber}
      name={driverName}
      other={otherCarNumber}
      tag={incidentTag(row, t)}
      warn={isSerious(row)}
      what={
        <>
          {incidentDetail(row, t)}
          {row.causedCaution && <CautionFlag />}
        </>
      }
      title={incidentTitle(row, t, isImperial)}
      state={line.isSelected ? 'sel' : isPast ? 'past' : undefined}
      onClick={line.onSelect}
      onDoubleClick={() => jump?.(false)}
      tools={
        <>
          <JumpKeys jump={jump} rewindSec={line.rewindSec} />
          <MessageKey cars={cars} lap={lap} />
          <SendToStewards
            incidentId={row.id}
            isSent={row.isReported ?? false}
            carIdxs={otherCarIdx === undefined ? [carIdx] : [carIdx, otherCarIdx]}
            custIds={[row.custId ?? 0, row.otherCustId ?? 0]}
            sessionKind={row.sessionKind}
            lap={lap}
            sessionTime={sessionTime}
          />
        </>
      }
    />
  );
}

/**
 * `isOpen` only steers the chevrons and the aria state; the group line doesn't draw the single
 * reports itself.
 */
interface GroupProps extends LineProps {
  cluster: IncidentCluster;
  isOpen: boolean;
  onToggle: () => void;
}

/** Several reports of one car. */
export function IncidentGroupLine({ cluster, isOpen, onToggle, ...line }: GroupProps) {
  const t = useTranslate();
  const lead = leadOf(cluster);
  // Called before the check for a missing lead, because a hook may not follow an early return. It
  // accepts undefined and then yields a null jump.
  const { jump, isPast } = useLogJump(lead, line);
  if (!lead) return null;
  const { events, lap, earliestTime, causedCaution } = cluster;
  // Joined with ' #' for display, so ['7', '22'] reads "7 #22" with no mark before the first
  // number. An empty list joins to '' and is passed as undefined.
  const others = otherCarsOf(cluster, lead);
  // The set keeps the first of equal tags in order, so reports tagged A, A, B put "A · B" in the
  // tooltip.
  const tags = [...new Set(events.map((row) => incidentTag(row, t)))];
  // The tag shows the gravest report while name, car number and jump come from the lead, so the
  // two may be different reports.
  const gravest = gravestOf(events) ?? lead;
  return (
    <LogRow
      time={clockText(earliestTime)}
      lap={lap > 0 ? t('control.log.lap', { n: lap }) : undefined}
      carNumber={lead.carNumber}
      name={lead.driverName}
      other={others.join(' #') || undefined}
      tag={incidentTag(gravest, t)}
      warn={events.some(isSerious)}
      what={
        <span className="inl-reports">
          <Icon name={isOpen ? 'chevron-down' : 'chevron-right'} size={12} />
          {t('control.incident.group.count', { n: events.length })}
          {causedCaution && <CautionFlag />}
        </span>
      }
      title={`${tags.join(' · ')}\n${t('control.incident.group.title')}`}
      aria-expanded={isOpen}
      state={line.isSelected ? 'sel' : isPast ? 'past' : undefined}
      onClick={() => {
        // A click on the line both selects and toggles; the chevron button in the tools toggles
        // without selecting.
        line.onSelect();
        onToggle();
      }}
      onDoubleClick={() => jump?.(false)}
      tools={
        <>
          <Button
            kind="quiet"
            size="s"
            icon={isOpen ? 'chevron-up' : 'chevron-down'}
            label={t('control.incident.group.title')}
            aria-expanded={isOpen}
            onClick={quietly(onToggle)}
          />
          <JumpKeys jump={jump} rewindSec={line.rewindSec} />
          <MessageKey cars={[lead.carNumber, ...others]} lap={lap} />
        </>
      }
    />
  );
}

/** No jump where the simulator has no replay of it, or none any more. */
function useLogJump(row: IncidentRow | undefined, { rewindSec, onSelect }: LineProps) {
  const jump = useEventReplayJump();
  const session = useSessionKey();
  const hasReplay = useHasReplay();
  // True for a missing row too, so the test below also covers a group without a lead.
  const isPast = !row || !isInThisReplay(row.sessionKey, session);
  // Selects the line before jumping, so a jump from a button, whose click never reaches the line,
  // still marks it.
  const show = (onboard: boolean) => {
    onSelect();
    if (row) jump({ ev: row, rewindSec, onboard, source: onboard ? 'onboard' : 'log' });
  };
  // `isPast` and the null jump are separate answers: a row of the present session without a replay
  // can't be jumped to, yet isn't styled as past.
  return { isPast, jump: isPast || !hasReplay ? null : show };
}

/**
 * The type of `jump` is taken from `useLogJump`, so its null case stays in step with the hook.
 */
function JumpKeys({ jump, rewindSec }: { jump: ReturnType<typeof useLogJump>['jump']; rewindSec: number }) {
  const t = useTranslate();
  if (!jump) return null;
  return (
    <>
      <Button
        kind="quiet"
        size="s"
        icon="rotate-clockwise"
        label={t('control.incident.row.jumpTitle', { n: rewindSec })}
        onClick={quietly(() => jump(false))}
      />
      <Button
        kind="quiet"
        size="s"
        icon="target"
        label={t('control.incident.row.onboardTitle')}
        onClick={quietly(() => jump(true))}
      />
    </>
  );
}

function MessageKey({ cars, lap }: { cars: readonly string[]; lap: number }) {
  const t = useTranslate();
  return (
    <Button
      kind="quiet"
      size="s"
      icon="message-report"
      label={t('control.incident.row.rcMsgTitle')}
      onClick={quietly(() => {
        // For lap 0 the spread of `false` adds nothing and the request has no `lap` key; lap 12
        // adds `lap: 12`.
        requestRaceControlMessage({ carNumbers: cars, ...(lap > 0 && { lap }) });
        showToast({
          text: t('control.incident.row.rcMsgReady', { panel: t('control.dock.panel.raceAdmin') }),
          action: {
            label: t('control.incident.row.rcMsgOpen'),
            // The page opens only when the toast's action is pressed, so the user stays in the log
            // until then.
            onPress: () => openControlPage('race-admin'),
          },
        });
      })}
    />
  );
}

function CautionFlag() {
  const t = useTranslate();
  return (
    <span className="inl-caused">
      <i className="ui-log-flag" />
      {t('control.incident.tag.causedCautionFlag')}
    </span>
  );
}

/** The press doesn't reach the line. */
export function quietly(run: () => void) {
  // The event type asks for `stopPropagation` alone, which fits any event having it. Stopping
  // comes before `run`, so it holds even if `run` throws.
  return (event: { stopPropagation(): void }) => {
    event.stopPropagation();
    run();
  };
}

/*
 * Gathers what ties the broadcast to a league into one settings card. The link, the league
 * profile, the scene's schedule and the live topics are first reduced to a row of tiles. Below
 * them come tonight's round and the entry check for an official season, the on-air lists, the
 * season card and, with a league chosen, the schedule. Changing the link is left to the season
 * card, which gets the same props. If the account service is unavailable and nothing is linked,
 * only the on-air lists remain.
 */
import equal from 'fast-deep-equal';
import { SaveSchedule } from '../../../control/schedule/SaveSchedule.tsx';
import { ScheduleRoundsList } from '../../../control/schedule/ScheduleRoundsList.tsx';
import { ScheduleSourceLine } from '../../../control/schedule/ScheduleSourceLine.tsx';
import { type ScheduleSource, scheduleSourceState } from '../../../control/schedule/scheduleSource.ts';
import { TonightRoundLine } from '../../../control/schedule/TonightRoundLine.tsx';
import { tonightRoundLabel, useTonightRound } from '../../../control/schedule/tonightRound.ts';
import { useAccountSession } from '../../../core/account/useAccountSession.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { SettingsCard, type SettingsTile, SettingsTiles } from '../../../core/ui/SettingsCard.tsx';
import { hasControlPage, openControlPage } from '../../../core/windows/controlNavigation.ts';
import { OnAirDifferencesList } from '../../../forms/onAir/OnAirDifferencesList.tsx';
import { OnAirOverridesList } from '../../../forms/onAir/OnAirOverridesList.tsx';
import { useLeagueProfile } from '../../league/useLeagueProfile.ts';
import { useIsSourceOld } from '../useIsSourceOld.ts';
import { CloudSeasonCard, type SeasonProps } from './CloudSeasonCard.tsx';
import { EntryCheck } from './EntryCheck.tsx';
import './seasonTexts.ts';
import './season.css';

/** How the broadcast hangs together with its league: season, standings, calendar and tonight's field. */
export function LeagueCard(props: SeasonProps) {
  const { link } = props;
  const t = useTranslate();
  const league = useLeagueProfile();
  // The selector returns an object, so it is compared by content; an equal schedule then needn't
  // count as a change.
  const schedule = useSceneValue(({ leagueSchedule }) => leagueSchedule, equal);
  const tonight = useTonightRound();
  const isOfficial = link?.mode === 'official';
  // When true, the standings tile shows the other scoring and goes off, even if the link is
  // official.
  const isScoredElsewhere = useTopic('session', ({ yazrekActive }) => yazrekActive === true) ?? false;
  /** The season's own card says why. */
  const isOld = useIsSourceOld(props.championshipId, 'cloudSource');
  const session = useAccountSession();
  // Needs both a link and a chosen league; otherwise the schedule is judged without a season. The
  // name is added only if it isn't empty, so the key is absent and not blank.
  const season =
    link && league.leagueId
      ? { id: link.seasonId, mode: link.mode, ...(link.seasonName && { name: link.seasonName }) }
      : null;
  // This one result feeds both the schedule tile and the source line further down, so the two
  // can't disagree.
  const source = scheduleSourceState(schedule, season);
  // Puts the common prefix before the key; scheduleTile gets this function too and so needs no
  // translator of its own.
  const tile = (key: string, vars?: Record<string, string | number>) =>
    t(`control.leagueSchedule.page.tile.${key}`, vars);
  // A league without a name still counts as chosen, and the tile then shows a general text for it.
  const isIn = league.leagueId !== null;
  // Tones follow one pattern: off for what isn't in use, warn for an old source, ok otherwise. An
  // official season with an old source, for instance, gives warn on both the season and standings
  // tiles. The tile for tonight is added only for an official season with a round found.
  const tiles: SettingsTile[] = [
    {
      label: tile('league'),
      value: isIn ? (league.name ?? tile('leaguePicked')) : tile('none'),
      tone: isIn ? 'ok' : 'off',
    },
    {
      label: tile('season'),
      value: link ? link.seasonName || link.seasonId : tile('notLinked'),
      tone: link ? (isOld ? 'warn' : 'ok') : 'off',
    },
    {
      label: tile('standings'),
      value: tile(isScoredElsewhere ? 'scheduleYazrek' : isOfficial ? 'official' : 'off'),
      tone: isOfficial && !isScoredElsewhere ? (isOld ? 'warn' : 'ok') : 'off',
    },
    {
      label: tile('schedule'),
      ...scheduleTile(source, schedule.rounds.length, tile),
      testId: 'league-card-schedule-tile',
    },
    ...(isOfficial && tonight
      ? [
          {
            label: t('control.tonightRound.tile'),
            value: tonightRoundLabel(t, tonight),
            tone: tonight.warn ? 'warn' : 'ok',
            testId: 'league-card-tonight-tile',
          },
        ]
      : []),
  ];
  // Built once because two paths use it: alone when the league service is unavailable, or inside
  // the full card.
  const onAirNames = (
    <>
      <OnAirOverridesList />
      <OnAirDifferencesList />
    </>
  );
  // Without a league service there is nothing to choose.
  if (session?.unavailable && !link) return onAirNames;
  // An existing link keeps the full card even when the service is unavailable, so it can still be
  // seen here. The rounds further down are read-only and appear only if the schedule came from the
  // league.
  return (
    <SettingsCard
      wide
      className="ctl-card--accent"
      testId="league-card"
      title={t('control.leagueSchedule.page.league.title')}
      summary={t('control.leagueSchedule.page.league.summary')}
      links={
        hasControlPage('settings', 'league-profiles')
          ? [
              {
                label: t('control.leagueSchedule.page.openProfiles'),
                onClick: () => void openControlPage('settings', 'league-profiles'),
                testId: 'league-card-profiles',
              },
            ]
          : []
      }
    >
      <div data-testid="league-card-tiles">
        <SettingsTiles tiles={tiles} />
      </div>
      {isOfficial && (
        <>
          <TonightRoundLine testId="league-card-tonight" />
          <EntryCheck testId="league-card-entries" />
        </>
      )}
      {onAirNames}
      <CloudSeasonCard {...props} oneStep />
      {isIn && (
        <div className="lsp lsp--embedded" data-testid="league-card-schedule">
          <ScheduleSourceLine state={source} />
          {schedule.fromLeague && (
            <>
              <div className="lsp-keys">
                <SaveSchedule rounds={schedule.rounds} extraLabel={schedule.extraLabel} />
              </div>
              <ScheduleRoundsList
                rounds={schedule.rounds}
                extraLabel={schedule.extraLabel}
                tonightIndex={tonight?.index}
                readOnly
              />
            </>
          )}
        </div>
      )}
    </SettingsCard>
  );
}

/**
 * Turns the kind of source into words and tone. The count comes from the source for a league
 * schedule and from the scene's own rounds for a manual one: 8 own rounds give the manual text
 * with n 8. Any kind not named above the last line is treated as manual.
 */
function scheduleTile(
  source: ScheduleSource,
  ownRounds: number,
  tile: (key: string, vars?: Record<string, number>) => string,
): Pick<SettingsTile, 'value' | 'tone'> {
  if (source.kind === 'league') return { value: tile('scheduleHub', { n: source.rounds }), tone: 'ok' };
  if (source.kind === 'yazrek') return { value: tile('scheduleYazrek'), tone: 'off' };
  if (source.kind === 'waiting') return { value: tile('scheduleWaiting'), tone: 'warn' };
  return { value: tile('scheduleManual', { n: ownRounds }), tone: 'off' };
}

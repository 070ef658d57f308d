// How a championship goes over to a season of the league: it is checked, sent, and looked at there by hand.
import { useEffect, useState } from 'react';
import type {
  ImportStatus,
  LeagueImportCheck,
  LeagueSeries,
  StagedImport,
} from '#common/domain/bridge/league.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { seasonDisplayName } from '../seasonLink.ts';
import type { LinkSeason } from '../useSeasonLinking.ts';

/**
 * The check that passed, with the name and the counts that the wizard sums up before sending.
 */
type Checked = Extract<LeagueImportCheck, { ok: true }>;
/**
 * The way leads from 'checking' to 'where' or 'cannot', then over 'sending' to 'sent' and
 * 'switched'. A failed sending goes back to 'where', or to 'cannot' if problems are listed. The
 * check travels along so that the way back needs no second one.
 */
export type HandOver =
  | { is: 'checking' | 'switched' }
  | { is: 'cannot'; problems: readonly string[] }
  | { is: 'where' | 'sending'; check: Checked }
  | { is: 'sent'; staged: StagedImport; status: ImportStatus['status']; seasonId: string | null };

/**
 * What the form holds, not what is sent: the fields of both modes stand side by side, and
 * chosenTarget picks those that count.
 */
export interface SeasonTarget {
  readonly mode: 'existing' | 'new';
  readonly seasonId: string;
  readonly seriesId: string;
  readonly seasonName: string;
}

/** The league looks at an import by hand: nobody needs to know within the second. */
const ASK_MS = 5000;

export function useHandOver(championshipId: string, onLink: LinkSeason) {
  const [state, setState] = useState<HandOver>({ is: 'checking' });
  const [error, setError] = useState<string | null>(null);
  const [league, setLeague] = useState<{ leagueId: string; series: readonly LeagueSeries[] } | null>(null);
  const [target, setTarget] = useState<SeasonTarget>({
    mode: 'existing',
    seasonId: '',
    seriesId: '',
    seasonName: '',
  });
  const [targetName, setTargetName] = useState('');

  useEffect(() => {
    // Set on unmount or when the championship changes, so that a late answer for the old one can't
    // overwrite the state.
    let isGone = false;
    const { leagueImportCheck, listLeagueSeasons } = getBridge();
    const failed = { ok: false, error: 'unreachable' } as const;
    // Each call catches its own failure, so a season list that can't be had doesn't hide the
    // result of the check. A method that the bridge lacks gives undefined, which the defaults
    // below turn into the same failure.
    void Promise.all([
      leagueImportCheck?.(championshipId).catch(() => failed),
      listLeagueSeasons?.().catch(() => failed),
    ]).then(([check = failed, seasons = failed]) => {
      if (isGone) return;
      if (!check.ok) {
        const problems = 'problems' in check ? check.problems : [];
        // The list is never empty: without problems, the error code itself takes their place.
        return setState({ is: 'cannot', problems: problems.length > 0 ? problems : [check.error] });
      }
      if (seasons.ok) {
        setLeague(seasons);
        const hasSeasons = seasons.series.some((one) => one.seasons.length > 0);
        // The first series is chosen in advance, so a new season needs only a name. Without any
        // series this stays empty and chosenTarget refuses.
        const seriesId = seasons.series[0]?.id ?? '';
        setTarget((known) => ({ ...known, mode: hasSeasons ? 'existing' : 'new', seriesId }));
      } else setError('noLeague');
      setState({ is: 'where', check });
    });
    return () => {
      isGone = true;
    };
  }, [championshipId]);

  // Turns null as soon as the status is no longer 'staged', and the effect below then clears its
  // timer.
  const waitsFor = state.is === 'sent' && state.status === 'staged' ? state.staged.importId : null;
  const leagueId = league?.leagueId;
  useEffect(() => {
    if (!waitsFor || !leagueId) return;
    const timer = setInterval(async () => {
      const answer = await getBridge()
        .leagueImportStatus?.({ leagueId, importId: waitsFor })
        .catch(() => null);
      // A failed or missing answer is passed over without a word, and the next tick asks again.
      if (!answer?.ok || answer.status.status === 'staged') return;
      const { status, seasonId } = answer.status;
      // The state may have moved on while the answer was under way, so it is taken only if the
      // same import is still shown.
      setState((now) =>
        now.is === 'sent' && now.staged.importId === waitsFor ? { ...now, status, seasonId } : now,
      );
    }, ASK_MS);
    return () => clearInterval(timer);
  }, [waitsFor, leagueId]);

  const send = async (check: Checked) => {
    const chosen = chosenTarget(target);
    if (!league || !chosen) return setError('pickTarget');
    // Kept now because follow needs the name much later, for the link.
    setTargetName(nameOfTarget(league.series, target));
    setError(null);
    setState({ is: 'sending', check });
    const failed = { ok: false, error: 'unreachable' } as const;
    const answer =
      (await getBridge()
        .leagueImportStage?.({ championshipId, leagueId: league.leagueId, target: chosen })
        .catch(() => failed)) ?? failed;
    if (answer.ok) return setState({ is: 'sent', staged: answer.staged, status: 'staged', seasonId: null });
    const problems = 'problems' in answer ? (answer.problems ?? []) : [];
    if (problems.length > 0) return setState({ is: 'cannot', problems });
    setError(answer.error);
    setState({ is: 'where', check });
  };
  const follow = async (seasonId: string) => {
    if (!league) return;
    setError(null);
    const link = { leagueId: league.leagueId, seasonId, seasonName: targetName, mode: 'official' } as const;
    // The state stays 'sent' if the link couldn't be stored, so the switch can be tried again.
    if (!(await onLink(link))) return setError('notDone');
    // Started only after the link is stored, and not waited for: a failure here doesn't undo the
    // switch.
    void getBridge()
      .syncCloudChampionship?.(championshipId)
      .catch(() => {});
    setState({ is: 'switched' });
  };

  return { state, error, series: league?.series, target, setTarget, send, follow };
}

/**
 * In mode 'new', series 'x' and the name ' Spring ' give seriesId 'x' and seasonName 'Spring'. A
 * name of blanks gives null, which send reports as 'pickTarget'.
 */
function chosenTarget({ mode, seasonId, seriesId, seasonName }: SeasonTarget) {
  const name = seasonName.trim();
  if (mode === 'existing') return seasonId ? { seasonId } : null;
  return seriesId && name ? { seriesId, seasonName: name } : null;
}

/** As the season is called on air. */
function nameOfTarget(series: readonly LeagueSeries[], target: SeasonTarget): string {
  const { mode, seasonId, seriesId } = target;
  const found = series.find(({ id, seasons }) =>
    mode === 'new' ? id === seriesId : seasons.some((season) => season.id === seasonId),
  );
  const season =
    mode === 'new' ? target.seasonName.trim() : found?.seasons.find(({ id }) => id === seasonId)?.name;
  // May be empty; OfficialSeasonNote then shows the id of the season instead.
  return found && season ? seasonDisplayName(found.name, season) : '';
}

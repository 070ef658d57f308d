import { useEffect, useState } from 'react';
import type {
  ImportStatus,
  LeagueImportCheck,
  LeagueSeries,
  StagedImport,
} from '#common/domain/bridge/league.ts';
import { deployment } from '#common/domain/deployment.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Radios } from '../../../core/ui/Check.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { type SeasonLink, seasonDisplayName } from '../seasonLink.ts';
import { stageErrorText, usableReviewUrl } from './importWords.ts';
import './seasonTexts.ts';

interface Props {
  championshipId: string;
  onClose: () => void;
  onLink: (link: SeasonLink) => Promise<void>;
}

type Checked = Extract<LeagueImportCheck, { ok: true }>;
type State =
  | { is: 'checking' | 'switched' }
  | { is: 'cannot'; problems: readonly string[] }
  | { is: 'where' | 'sending'; check: Checked }
  | { is: 'sent'; staged: StagedImport; status: ImportStatus['status']; seasonId: string | null };

interface Target {
  readonly mode: 'existing' | 'new';
  readonly seasonId: string;
  readonly seriesId: string;
  readonly seasonName: string;
}

/** The league looks at an import by hand: nobody needs to know within the second. */
const ASK_MS = 5000;

/** Hands a championship over to a season of the league, and follows that season from then on. */
export function MoveToHubWizard({ championshipId, onClose, onLink }: Props) {
  const t = useTranslate();
  const [state, setState] = useState<State>({ is: 'checking' });
  const [error, setError] = useState<string | null>(null);
  const [league, setLeague] = useState<{ leagueId: string; series: readonly LeagueSeries[] } | null>(null);
  const [target, setTarget] = useState<Target>({
    mode: 'existing',
    seasonId: '',
    seriesId: '',
    seasonName: '',
  });
  const [targetName, setTargetName] = useState('');

  useEffect(() => {
    let isGone = false;
    const { leagueImportCheck, listLeagueSeasons } = getBridge();
    const failed = { ok: false, error: 'unreachable' } as const;
    void Promise.all([
      leagueImportCheck?.(championshipId).catch(() => failed),
      listLeagueSeasons?.().catch(() => failed),
    ]).then(([check = failed, seasons = failed]) => {
      if (isGone) return;
      if (!check.ok) {
        const problems = 'problems' in check ? check.problems : [];
        return setState({ is: 'cannot', problems: problems.length > 0 ? problems : [check.error] });
      }
      if (seasons.ok) {
        setLeague(seasons);
        const hasSeasons = seasons.series.some((one) => one.seasons.length > 0);
        const seriesId = seasons.series[0]?.id ?? '';
        setTarget((known) => ({ ...known, mode: hasSeasons ? 'existing' : 'new', seriesId }));
      } else setError('noLeague');
      setState({ is: 'where', check });
    });
    return () => {
      isGone = true;
    };
  }, [championshipId]);

  const waitsFor = state.is === 'sent' && state.status === 'staged' ? state.staged.importId : null;
  const leagueId = league?.leagueId;
  useEffect(() => {
    if (!waitsFor || !leagueId) return;
    const timer = setInterval(async () => {
      const answer = await getBridge()
        .leagueImportStatus?.({ leagueId, importId: waitsFor })
        .catch(() => null);
      if (!answer?.ok || answer.status.status === 'staged') return;
      const { status, seasonId } = answer.status;
      setState((now) =>
        now.is === 'sent' && now.staged.importId === waitsFor ? { ...now, status, seasonId } : now,
      );
    }, ASK_MS);
    return () => clearInterval(timer);
  }, [waitsFor, leagueId]);

  const send = async (check: Checked) => {
    const chosen = chosenTarget(target);
    if (!league || !chosen) return setError('pickTarget');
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
    await onLink({ leagueId: league.leagueId, seasonId, seasonName: targetName, mode: 'official' });
    void getBridge()
      .syncCloudChampionship?.(championshipId)
      .catch(() => {});
    setState({ is: 'switched' });
  };

  return (
    <Dialog
      wide
      title={t('control.champ.sheetRetire.wizard.title')}
      onClose={onClose}
      actions={
        <Button kind="quiet" onClick={onClose}>
          {t('control.champ.sheetRetire.wizard.close')}
        </Button>
      }
    >
      <div className="mth" data-testid="move-to-hub">
        {(state.is === 'checking' || state.is === 'sending') && (
          <p role="status">{t(`control.champ.sheetRetire.wizard.${state.is}`)}</p>
        )}
        {state.is === 'switched' && (
          <p role="status" data-testid="mth-switched">
            {t('control.champ.sheetRetire.wizard.switched')}
          </p>
        )}
        {state.is === 'cannot' && (
          <>
            <p>{t('control.champ.sheetRetire.wizard.cannot')}</p>
            <ul className="chp-problems" data-testid="mth-problems">
              {state.problems.map((problem) => (
                <li key={problem}>{problem}</li>
              ))}
            </ul>
          </>
        )}
        {state.is === 'where' && (
          <>
            <p data-testid="mth-summary">
              {t('control.champ.sheetRetire.wizard.summary', {
                name: state.check.championshipName,
                rounds: state.check.rounds,
                entries: state.check.entries,
              })}
            </p>
            {league && <TargetFields series={league.series} target={target} onChange={setTarget} />}
            <Button
              kind="primary"
              data-testid="mth-send"
              disabled={!league}
              onClick={() => void send(state.check)}
            >
              {t('control.champ.sheetRetire.wizard.send')}
            </Button>
          </>
        )}
        {state.is === 'sent' && <Sent state={state} onFollow={(seasonId) => void follow(seasonId)} />}
        {error && <Message>{stageErrorText(t, error)}</Message>}
      </div>
    </Dialog>
  );
}

function TargetFields({
  series,
  target,
  onChange,
}: {
  series: readonly LeagueSeries[];
  target: Target;
  onChange: (target: Target) => void;
}) {
  const t = useTranslate();
  const say = (key: string) => t(`control.champ.sheetRetire.wizard.${key}`);
  const hasSeasons = series.some(({ seasons }) => seasons.length > 0);
  const modes = hasSeasons ? (['existing', 'new'] as const) : (['new'] as const);
  return (
    <fieldset className="chp-fieldset">
      <legend>{say('where')}</legend>
      <Radios
        name="mth-mode"
        label={say('where')}
        value={target.mode}
        choices={modes.map((value) => ({ value, label: say(value) }))}
        onChange={(mode) => onChange({ ...target, mode })}
      />
      {target.mode === 'existing' ? (
        <Select
          data-testid="mth-season"
          label={say('existing')}
          value={target.seasonId}
          options={[
            { value: '', label: t('control.champ.panel.rosterExport.pickPlaceholder') },
            ...series.flatMap(({ name: group, seasons }) =>
              seasons.map(({ id: value, name: label }) => ({ value, label, group })),
            ),
          ]}
          onChange={(seasonId) => onChange({ ...target, seasonId })}
        />
      ) : (
        <div className="chp-bar">
          <Select
            label={say('series')}
            value={target.seriesId}
            options={series.map(({ id: value, name: label }) => ({ value, label }))}
            onChange={(seriesId) => onChange({ ...target, seriesId })}
          />
          <TextField
            data-testid="mth-season-name"
            label={say('seasonName')}
            placeholder={say('seasonName')}
            maxLength={60}
            value={target.seasonName}
            onChange={(seasonName) => onChange({ ...target, seasonName })}
          />
        </div>
      )}
    </fieldset>
  );
}

function Sent({
  state: { staged, status, seasonId },
  onFollow,
}: {
  state: Extract<State, { is: 'sent' }>;
  onFollow: (seasonId: string) => void;
}) {
  const t: Translate = useTranslate();
  const { identical, differences } = staged.check;
  const review = usableReviewUrl(staged.reviewUrl, deployment.leagueHubUrl);
  return (
    <div className="mth" data-testid="mth-sent" data-status={status}>
      {status !== 'staged' && <p role="status">{t(`control.champ.sheetRetire.wizard.${status}`)}</p>}
      {status === 'staged' && (
        <>
          <p>{t('control.champ.sheetRetire.wizard.sent')}</p>
          {!identical && (
            <Message>{t('control.champ.sheetRetire.wizard.differs', { n: differences.length })}</Message>
          )}
          {review && (
            <a
              className="ui-btn primary"
              data-testid="mth-review"
              href={review}
              target="_blank"
              rel="noreferrer"
            >
              {t('control.champ.sheetRetire.wizard.review')}
            </a>
          )}
          <p className="chp-hint" role="status">
            {t('control.champ.sheetRetire.wizard.waiting')}
          </p>
        </>
      )}
      {status === 'applied' && (
        <Button
          kind="primary"
          data-testid="mth-switch"
          disabled={!seasonId}
          onClick={() => seasonId && onFollow(seasonId)}
        >
          {t('control.champ.sheetRetire.wizard.switch')}
        </Button>
      )}
    </div>
  );
}

function chosenTarget({ mode, seasonId, seriesId, seasonName }: Target) {
  const name = seasonName.trim();
  if (mode === 'existing') return seasonId ? { seasonId } : null;
  return seriesId && name ? { seriesId, seasonName: name } : null;
}

/** As the season is called on air. */
function nameOfTarget(series: readonly LeagueSeries[], target: Target): string {
  const { mode, seasonId, seriesId } = target;
  const found = series.find(({ id, seasons }) =>
    mode === 'new' ? id === seriesId : seasons.some((season) => season.id === seasonId),
  );
  const season =
    mode === 'new' ? target.seasonName.trim() : found?.seasons.find(({ id }) => id === seasonId)?.name;
  return found && season ? seasonDisplayName(found.name, season) : '';
}

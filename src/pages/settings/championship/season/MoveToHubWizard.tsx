/*
 * Draws the dialog that moves a championship into a season of the league. The state of useHandOver
 * decides which view is shown: the check, its problems, the choice of a target, the sending, the
 * wait for the league, and the switch. TargetFields edits the target that send hands over, and
 * Sent offers the switch once the import is applied. The hook makes the calls and holds the state,
 * so the components here only draw and pass clicks on. An error stands below the current view and
 * doesn't replace it.
 */
import type { LeagueSeries } from '#common/domain/bridge/league.ts';
import { deployment } from '#common/domain/deployment.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Radios } from '../../../core/ui/Check.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import type { LinkSeason } from '../useSeasonLinking.ts';
import { stageErrorText, usableReviewUrl } from './importWords.ts';
import { type HandOver, type SeasonTarget, useHandOver } from './useHandOver.ts';
import './seasonTexts.ts';

interface Props {
  championshipId: string;
  onClose: () => void;
  /**
   * Stores the season link. useHandOver waits for its answer and shows the switched view only if
   * that is truthy.
   */
  onLink: LinkSeason;
}

/** Hands a championship over to a season of the league, and follows that season from then on. */
export function MoveToHubWizard({ championshipId, onClose, onLink }: Props) {
  const t = useTranslate();
  // series is undefined until the seasons are listed, and stays so if that fails. The choice is
  // then left out and the send button disabled, while the check itself may have passed.
  const { state, error, series, target, setTarget, send, follow } = useHandOver(championshipId, onLink);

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
            {series && <TargetFields series={series} target={target} onChange={setTarget} />}
            <Button
              kind="primary"
              data-testid="mth-send"
              disabled={!series}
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

/**
 * Passes a whole new target up with each change. The fields of the other mode are kept in it, so a
 * typed season name is still there after a look at the existing seasons.
 */
function TargetFields({
  series,
  target,
  onChange,
}: {
  series: readonly LeagueSeries[];
  target: SeasonTarget;
  onChange: (target: SeasonTarget) => void;
}) {
  const t = useTranslate();
  // The text keys are put together here, so a search for a full key such as the one ending in
  // wizard.seasonName doesn't lead to this component.
  const say = (key: string) => t(`control.champ.sheetRetire.wizard.${key}`);
  const hasSeasons = series.some(({ seasons }) => seasons.length > 0);
  // Without a single season in the series, only a new one can be chosen. useHandOver picks its
  // first mode by the same test; if the two differed, the radios could hold a value that isn't
  // among their choices.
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

/**
 * The status starts as 'staged' and is replaced by the polling in useHandOver. Any other status
 * shows the text whose key ends in its name, so a further status needs such a text; only 'applied'
 * brings the button for the switch.
 */
function Sent({
  state: { staged, status, seasonId },
  onFollow,
}: {
  /**
   * Narrowed to the one state that has staged, status and seasonId, so the component needs no test
   * for them.
   */
  state: Extract<HandOver, { is: 'sent' }>;
  /**
   * Gets a real id only: the button is disabled while seasonId is null, and the click tests it
   * again, which also narrows the type.
   */
  onFollow: (seasonId: string) => void;
}) {
  const t: Translate = useTranslate();
  // Differences don't stop the hand-over. Their number is told beside the review link, and the
  // decision is left to whoever looks at the import in the league.
  const { identical, differences } = staged.check;
  // Null if the address isn't https or its host isn't that of leagueHubUrl. The link is then left
  // out, but the text about waiting stays and the polling goes on.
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

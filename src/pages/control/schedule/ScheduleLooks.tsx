/*
 * Edits the texts, logo and outline settings that go with the rounds on the schedule graphic.
 * Values are read from the scene's `leagueSchedule`, and each control sends a patch with its own
 * field through `setLeagueSchedule`, so the component keeps no draft of its own. The limits come
 * from the domain's field definitions. Whether a league gives the rounds changes only the hints.
 */
import equal from 'fast-deep-equal';
import { leagueSchedule } from '#common/domain/scene/leagueSchedule.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { Check } from '../../core/ui/Check.tsx';
import { Slider } from '../../core/ui/Slider.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { StudioApplyRow } from '../../forms/kit/StudioApplyRow.tsx';
import { useLeagueScheduleTitle } from '../../logic/boards/leagueSchedule.ts';
import './scheduleTexts.ts';
import './schedule.css';

const { logoScale, title, heading, extraLabel } = leagueSchedule.fields;
/**
 * Each key does three jobs in `text`: it names the label's text, the field that is read and the
 * field that is written. A new key needs all three.
 */
type TextKey = 'title' | 'heading' | 'extraLabel';

/** What the graphic shows beside the rounds. */
export function ScheduleLooks() {
  const t = useTranslate();
  // Compared by content, so a new object with the same settings counts as unchanged.
  const schedule = useSceneValue((config) => config.leagueSchedule, equal);
  const { setLeagueSchedule } = useSceneControls().setters;
  const { theme } = useTheme();
  const isLinked = schedule.fromLeague !== undefined;
  // Serves only as the placeholder of the title field. The hook has to run on each render, also
  // while `showTitle` is off and the field is absent.
  const ownTitle = useLeagueScheduleTitle('');
  // Called as a function and not rendered as a component: a component defined in here would be a
  // new type on each render, and React would remount the field and lose its focus. The text is
  // trimmed on commit, so "  Cup " is sent as "Cup" and blanks as an empty text.
  const text = (key: TextKey, max: number, placeholder: string) => (
    <div className="lsp-field">
      <span>{t(`control.leagueSchedule.${key}`)}</span>
      <TextField
        label={t(`control.leagueSchedule.${key}`)}
        value={schedule[key]}
        maxLength={max}
        placeholder={placeholder}
        wide
        onCommit={(value) => setLeagueSchedule({ [key]: value.trim() })}
      />
    </div>
  );
  // The title and size inputs stand only while their switch is on, and switching off sends just
  // the flag. The slider shows the scale as a percentage, so 0.85 reads "85 %".
  return (
    <div className="lsp-looks" data-testid="schedule-looks">
      <Check checked={schedule.showTitle} onChange={(on) => setLeagueSchedule({ showTitle: on })}>
        {t('control.leagueSchedule.showTitle')}
      </Check>
      {schedule.showTitle && text('title', title.max, ownTitle)}
      <Check checked={schedule.showLogo} onChange={(on) => setLeagueSchedule({ showLogo: on })}>
        {t('control.leagueSchedule.showLogo')}
      </Check>
      {schedule.showLogo && (
        <div className="lsp-field">
          <span>{t('control.leagueSchedule.logoSize')}</span>
          <Slider
            label={t('control.leagueSchedule.logoSize')}
            value={schedule.logoScale}
            min={logoScale.min}
            max={logoScale.max}
            step={0.05}
            format={(scale) => `${Math.round(scale * 100)} %`}
            onCommit={(scale) => setLeagueSchedule({ logoScale: scale })}
          />
        </div>
      )}
      <p className="lsp-hint">
        {t(
          isLinked && !theme.brand.leagueName?.trim()
            ? 'control.leagueSchedule.brandHintHub'
            : 'control.leagueSchedule.brandHint',
        )}
      </p>
      {text('heading', heading.max, t('control.leagueSchedule.headingPh'))}
      {text('extraLabel', extraLabel.max, t('control.leagueSchedule.extraLabelPh'))}
      <p className="lsp-hint">
        {t(isLinked ? 'control.leagueSchedule.extraHintLeague' : 'control.leagueSchedule.extraHint')}
      </p>
      <StudioApplyRow section="league-schedule" standalone />
      <Check checked={schedule.showOutlines} onChange={(on) => setLeagueSchedule({ showOutlines: on })}>
        {t('control.k.ls.showOutlines')}
      </Check>
    </div>
  );
}

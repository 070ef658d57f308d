/*
 * Shows the state of the loaded set-up, the switch for loading set-ups by themselves, the ids of
 * the current session and how many set-ups are saved. It changes nothing but that switch; managing
 * the set-ups is left to the library section it links to. Everything sits inside OnlyWithSetups.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { Toggle } from '../../../core/ui/Toggle.tsx';
import { useSeriesAutoApplySwitch } from '../../../settings/setups/autoApply.ts';
import { OnlyWithSetups } from '../../../settings/setups/OnlyWithSetups.tsx';
import { CheckRow } from '../readiness/CheckRow.tsx';
import { setupRow } from '../readiness/readinessRows.ts';
import { StudioCard } from '../StudioCard.tsx';
import { useStudio } from '../StudioContext.ts';
import { SectionLink } from '../shell/SectionLink.tsx';
import { Tip } from '../shell/Tip.tsx';
import { CurrentIds } from './CurrentIds.tsx';

/** Which set-up this show has, and how it comes up. */
export function LeagueStepCard() {
  const t = useTranslate();
  const { setups } = useStudio();
  // With no set-up loaded, loaded itself is passed to setupRow in place of a name and state, so
  // the row has to cope with an empty value.
  const { loaded, state } = setups;
  // The switch has its own hook and isn't part of the set-ups from the studio context.
  const [isAuto, setAuto] = useSeriesAutoApplySwitch();
  return (
    <StudioCard textKey="control.jask.leagueStep" guide="series-profiles" settings="appearance" wide>
      <OnlyWithSetups>
        <ul>
          <CheckRow row={setupRow(loaded && { name: loaded.name, state })} />
        </ul>
        <Line
          label={t('control.jask.setups.autoLoad')}
          mark={<Tip text={t('control.jask.setups.autoLoad.tip')} />}
        >
          <Toggle on={isAuto} onChange={setAuto} />
        </Line>
        <p className="jask-line jask-soft">
          <CurrentIds />
        </p>
        <p className="jask-line">
          {t('control.jask.leagueStep.count', { n: setups.setups.length })}
          <SectionLink section="library" textKey="control.jask.leagueStep.manage" />
        </p>
      </OnlyWithSetups>
    </StudioCard>
  );
}

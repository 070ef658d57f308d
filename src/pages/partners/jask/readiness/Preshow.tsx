/*
 * Shows the result of the readiness check: a verdict with the time and a button to check again,
 * then a card for each group of rows. The rows are worked out once from the studio's set-ups, and
 * both the verdict and the cards are drawn from that same list, so they can't disagree. While
 * cameras are being probed, the button shows that it is busy.
 */
import { SourceUrlRow } from '../../../control/obs/SourceUrlRow.tsx';
import { useObsAddresses } from '../../../control/obs/useObsAddresses.ts';
import { jaskTourAnchors } from '../../../control/tour/jaskTour.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { SettingsCard } from '../../../core/ui/SettingsCard.tsx';
import { useStudio } from '../StudioContext.ts';
import { Tip } from '../shell/Tip.tsx';
import { CheckRow } from './CheckRow.tsx';
import { type ReadinessVerdict, readinessGroups, verdictOf } from './readinessRows.ts';
import { useChecking, useReadinessRows } from './useReadiness.ts';

/** Everything that can be looked at before the show, and what still waits for the operator. */
export function Preshow() {
  const t = useTranslate();
  const locale = useFormatLocale();
  const { setups } = useStudio();
  const rows = useReadinessRows(setups);
  const { checkedAt, isProbing, recheck } = useChecking();
  const verdict = verdictOf(rows);
  const time = new Date(checkedAt).toLocaleTimeString(locale);
  return (
    <>
      <div className={`jask-verdict ${verdict.status}`}>
        <b role="status">{verdictText(verdict, t)}</b>
        <Tip text={t('control.jask.pre.verdict.tip')} />
        <small>{t('control.jask.pre.checkedAt', { time })}</small>
        <Button busy={isProbing} onClick={recheck}>
          {t(isProbing ? 'control.jask.pre.checking' : 'control.jask.pre.recheck')}
        </Button>
      </div>
      <div className="jask-flow">
        {readinessGroups.map((group) => {
          // The groups appear in the order of readinessGroups, and one without rows gets no card.
          // The programme's address for OBS sits in the obs card, so it too is shown only when
          // that group has rows.
          const own = rows.filter((row) => row.group === group);
          if (own.length === 0) return null;
          return (
            <SettingsCard
              key={group}
              title={t(`control.jask.pre.group.${group}`)}
              tip={t(`control.jask.pre.group.${group}.tip`)}
              tourAnchor={group === 'obs' ? jaskTourAnchors.obs : undefined}
            >
              {group === 'obs' && <ProgramSource />}
              <ul>
                {own.map((row) => (
                  <CheckRow key={row.id} row={row} canFix />
                ))}
              </ul>
            </SettingsCard>
          );
        })}
      </div>
    </>
  );
}

function verdictText({ problems, warnings }: ReadinessVerdict, t: ReturnType<typeof useTranslate>): string {
  // The case with both has to come first, since the next one would name the problems and keep
  // quiet about the warnings: 2 problems and 1 warning are told as p 2 and w 1.
  if (problems > 0 && warnings > 0) {
    return t('control.jask.pre.verdict.fixCheck', { p: problems, w: warnings });
  }
  if (problems > 0) return t('control.jask.pre.verdict.fix', { n: problems });
  // Reached without problems only, so no warnings means that the show is ready.
  return warnings > 0
    ? t('control.jask.pre.verdict.check', { n: warnings })
    : t('control.jask.pre.verdict.ready');
}

/** What OBS needs to show all graphics. */
function ProgramSource() {
  const t = useTranslate();
  const { addressOf } = useObsAddresses();
  return (
    <div className="jask-source">
      <span>{t('control.jask.pre.obs.source')}</span>
      <SourceUrlRow url={addressOf('/program')} />
    </div>
  );
}

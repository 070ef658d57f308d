/*
 * Tells the operator how the last attempt to put a round into the sheet ended. A successful push
 * gives one line of text, anything else gives the reason in words and a button that pushes again.
 * The component picks the text by result and trigger, and leaves the wording of the reason to the
 * function below it.
 */
import type { SheetPush } from '#common/domain/live/championshipSources.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import './championshipTexts.ts';

interface Props {
  lastPush: SheetPush | undefined;
  busy: boolean;
  onPush: () => void;
}

/** What became of the last finish that was to go into the sheet. */
export function SheetPushOutcome({ lastPush, busy, onPush }: Props) {
  const t = useTranslate();
  const locale = useFormatLocale();
  if (!lastPush) return null;
  // A missing count becomes 0, so the text about a success has a number to show.
  const { result, trigger, roundKey: round, at, appended = 0 } = lastPush;
  const time = new Date(at).toLocaleTimeString(locale, { hour: '2-digit', minute: '2-digit' });
  if (result === 'pushed')
    return (
      <p className="chp-hint" role="status" data-testid="sheet-push-outcome" data-result={result}>
        {t(`control.champ.panel.sheetPush.${trigger === 'auto' ? 'pushedAuto' : 'pushed'}`, {
          round,
          time,
          n: appended,
        })}
      </p>
    );
  // Whatever isn't 'pushed' ends here, and its result becomes part of the text key, so a new
  // result needs a text of its own.
  return (
    <div className="chp-capture" role="status" data-testid="sheet-push-outcome" data-result={result}>
      <span>
        {t(`control.champ.panel.sheetPush.${result}`, {
          round,
          time,
          reason: sheetPushReasonText(lastPush.reason, t),
        })}
        {result === 'skipped' && ` ${t('control.champ.panel.sheetPush.skippedHint')}`}
      </span>
      <Button
        className="chp-btn"
        title={t('control.champ.panel.sheetPush.override.title')}
        busy={busy}
        onClick={onPush}
      >
        {t('control.champ.panel.sheet.push')}
      </Button>
    </div>
  );
}

const reasonKeys: Readonly<Record<string, string>> = {
  'roster-coverage-low': 'coverageLow',
  'roster-no-custids': 'noCustIds',
  'roster-unreachable': 'unreachable',
  'push-failed': 'pushFailed',
};

export function sheetPushReasonText(reason: SheetPush['reason'], t: Translate): string {
  // A missing or unlisted code gives an empty string, and the sentence then stands without a
  // reason.
  const key = reasonKeys[reason?.code ?? ''];
  if (!key) return '';
  const { onRoster = 0, finishers = 0, rosterDrivers: n = 0 } = reason ?? {};
  return t(`control.champ.panel.sheetPush.reason.${key}`, { onRoster, finishers, n });
}

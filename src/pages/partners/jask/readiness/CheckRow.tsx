/*
 * Draws one row of the readiness check: a chip with the status, the subject, the reason and, where
 * wanted, a button that leads to the remedy. useFix turns the row's target into an action or null,
 * and subjectText turns the kinds of subject into words.
 */
import type { Translate } from '#common/lib/translateType.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { hasControlPage, openControlPage } from '../../../core/windows/controlNavigation.ts';
import '../../../core/texts/settings/sharedSettingsTexts.ts';
import { stateNameKey } from '../../../forms/tower/stateNameKey.ts';
import { useStudio } from '../StudioContext.ts';
import type { ReadinessRow } from './readinessRows.ts';

interface Props {
  row: Omit<ReadinessRow, 'group'>;
  /** Leads to the place where it is put right. */
  canFix?: boolean;
}

/** What was checked: its state, the reason, and the way to put it right. */
export function CheckRow({ row, canFix = false }: Props) {
  const t = useTranslate();
  const { status, subject, reasonKey, params } = row;
  const fix = useFix(row);
  return (
    <li className="jask-check">
      <span className={`jask-chip ${status}`}>{t(`control.jask.status.${status}`)}</span>
      <span>
        {subject !== undefined && <b>{subjectText(t, subject)} </b>}
        {t(reasonKey, params)}
      </span>
      {canFix && fix && (
        <Button size="s" onClick={fix}>
          {t('control.jask.pre.fix')}
        </Button>
      )}
    </li>
  );
}

function useFix({ status, fix }: Props['row']): (() => void) | null {
  const { open, has } = useStudio();
  // Rows that need nothing done get no button, even if they name a target.
  if (!fix || status === 'ready' || status === 'unused') return null;
  // A target is either a section of the studio or a page of the settings. One that doesn't exist
  // here gives null, so no button leads nowhere.
  if ('section' in fix) return has(fix.section) ? () => open(fix.section) : null;
  return hasControlPage('settings', fix.settings) ? () => openControlPage('settings', fix.settings) : null;
}

function subjectText(t: Translate, subject: NonNullable<ReadinessRow['subject']>): string {
  // A plain string is a name already and isn't translated; the other kinds carry a key, a race
  // state or an overlay.
  if (typeof subject === 'string') return subject;
  if ('key' in subject) return t(subject.key);
  if ('state' in subject) return t(stateNameKey(subject.state));
  return overlayDisplayName(subject.overlay, undefined, t) ?? subject.overlay;
}

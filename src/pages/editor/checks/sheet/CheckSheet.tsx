/*
 * Shows a button with the number of findings and, while the shared `isCheckOpen` store is true,
 * the sheet with their details. The button, the sheet's close key and other code that holds the
 * store all switch the same value. The sheet is given the button, so that the focus can return
 * there.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge, Count } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { useStore } from '../../state/store.ts';
import { findingsOf, type PreflightReport } from '../findings.ts';
import { CheckGroups } from './CheckGroups.tsx';
import type { CheckHost } from './checkHost.ts';
import { isCheckOpen } from './isCheckOpen.ts';
import { SideSheet } from './SideSheet.tsx';
import '../checkTexts.ts';

interface Props {
  /** Null until the first checks are through. */
  report: PreflightReport | null;
  host: CheckHost;
  /** Below what was found. */
  extra?: ReactNode;
}

/** The key in the bar, and the sheet at the edge that it opens. */
export function CheckKey({ report, host, extra }: Props) {
  const t = useTranslate();
  const key = useRef<HTMLButtonElement>(null);
  const isOpen = useStore(isCheckOpen, (open) => open);
  // The store outlives this component, so it is reset on unmount; else the sheet would be open at
  // once when the key is mounted again.
  useEffect(() => () => isCheckOpen.set(false), []);
  const toFix = report ? findingsOf(report, 'blocking').length : 0;
  // Shown only when nothing blocks: 2 blocking among 5 findings give a badge with 2, none among 5
  // a plain 5.
  const count = report?.findings.length ?? 0;
  return (
    <>
      <Button
        ref={key}
        kind="quiet"
        icon="list-check"
        on={isOpen}
        title={t('control.te.check.toggleTitle')}
        onClick={() => isCheckOpen.set(!isOpen)}
      >
        {t('control.te.check.toggle')}
        {toFix > 0 && <Badge tone="warn">{t('control.te.check.badgeFix', { n: toFix })}</Badge>}
        {toFix === 0 && count > 0 && <Count value={count} />}
      </Button>
      {isOpen && (
        <SideSheet
          icon="list-check"
          title={t('control.te.check.title')}
          closeLabel={t('control.te.check.close')}
          onClose={() => isCheckOpen.set(false)}
          toggle={() => key.current}
        >
          {report ? (
            <CheckGroups report={report} host={host} />
          ) : (
            <p role="status">{t('control.te.check.running')}</p>
          )}
          {extra}
        </SideSheet>
      )}
    </>
  );
}

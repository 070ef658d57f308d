import { type ReactNode, useEffect, useId, useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge, Count } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { useStore } from '../../state/store.ts';
import { findingsOf, type PreflightReport } from '../findings.ts';
import { CheckGroups } from './CheckGroups.tsx';
import type { CheckHost } from './checkHost.ts';
import { isCheckOpen } from './isCheckOpen.ts';
import '../checkTexts.ts';
import './checks.css';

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
  useEffect(() => () => isCheckOpen.set(false), []);
  const toFix = report ? findingsOf(report, 'blocking').length : 0;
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
        <Sheet
          report={report}
          host={host}
          extra={extra}
          onClose={() => isCheckOpen.set(false)}
          toggle={() => key.current}
        />
      )}
    </>
  );
}

interface SheetProps extends Props {
  onClose: () => void;
  toggle: () => HTMLElement | null;
}

function Sheet({ report, host, extra, onClose, toggle }: SheetProps) {
  const t = useTranslate();
  const id = useId();
  const sheet = useRef<HTMLElement>(null);
  const findToggle = useRef(toggle);
  useEffect(() => {
    const before = document.activeElement;
    const key = findToggle.current();
    sheet.current?.focus({ preventScroll: true });
    return () => {
      const now = document.activeElement;
      if (now && now !== document.body) return;
      const next = key?.isConnected ? key : before;
      if (next instanceof HTMLElement) next.focus({ preventScroll: true });
    };
  }, []);
  return (
    <section
      ref={sheet}
      className="chk-sheet"
      aria-labelledby={id}
      tabIndex={-1}
      data-region
      onKeyDown={(event) => {
        if (event.key !== 'Escape') return;
        event.stopPropagation();
        onClose();
      }}
    >
      <header>
        <Icon name="list-check" />
        <h2 id={id}>{t('control.te.check.title')}</h2>
        <Button kind="quiet" size="s" icon="x" label={t('control.te.check.close')} onClick={onClose} />
      </header>
      <div className="chk-body">
        {report ? (
          <CheckGroups report={report} host={host} />
        ) : (
          <p role="status">{t('control.te.check.running')}</p>
        )}
        {extra}
      </div>
    </section>
  );
}

/*
 * Draws one finding: its sentence, the elements it concerns, what viewers would see, and the
 * buttons that show or mend it. The host decides which buttons there are and what they do; the row
 * only tracks whether a repair is running. A successful repair isn't announced here: the row goes
 * when the finding is no longer in the list, and reports if it had the focus.
 */
import { type ReactNode, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { openControlPage } from '../../../core/windows/controlNavigation.ts';
import { visitsOf } from '../../doc/walk.ts';
import { useElementName } from '../../values/useElementName.ts';
import type { Mend, PreflightFinding } from '../findings.ts';
import { type CheckHost, isFixable } from './checkHost.ts';
import { findingText } from './findingText.ts';

import './checks.css';

interface Props {
  finding: PreflightFinding;
  host: CheckHost;
  /** It is mended, and has gone with the focus. */
  onFocusLost?: () => void;
}

/** What is wrong, whom it affects, what viewers would see, and the keys that help. */
export function FindingRow({ finding, host, onFocusLost }: Props) {
  const t = useTranslate();
  const { overlayKey, text, onAir, opens } = finding;
  const row = useRef<HTMLLIElement>(null);
  // Lets the effect below run once and still call the latest `onFocusLost`.
  const loseFocus = useEffectEvent(() => onFocusLost?.());
  // Has to be a layout effect: its cleanup runs while the row is still in the page, so `contains`
  // can tell whether the focus is inside. The next frame comes after the removal, when the focus
  // can be moved. The element is kept in a variable because the ref may be empty by then.
  useLayoutEffect(() => {
    const element = row.current;
    return () => {
      // Mended: it goes, and the focus with it.
      if (element?.contains(document.activeElement)) requestAnimationFrame(loseFocus);
    };
  }, []);
  // Set when the page to open can't be reached, and cleared by a later try that succeeds.
  const [isLost, setLost] = useState(false);
  const where = overlayKey === undefined ? undefined : host.graphicLabel?.(overlayKey);
  return (
    <li ref={row} className="chk-finding">
      <p>
        {where && <b>{where}</b>} {findingText(text, t)}
      </p>
      <Affected finding={finding} host={host} />
      {onAir && (
        <p className="chk-air">
          <span>{t('control.te.check.onAir')}</span> {findingText(onAir, t)}
        </p>
      )}
      <Keys finding={finding} host={host}>
        {opens && (
          <Button kind="quiet" size="s" onClick={() => setLost(!openControlPage(opens.section, opens.sub))}>
            {t(opens.labelKey)}
          </Button>
        )}
      </Keys>
      {isLost && <p role="status">{t('control.te.check.navUnavailable')}</p>}
    </li>
  );
}

/** So many are named; the others are counted. */
const NAMED = 3;

function Affected({ finding: { overlayKey = '', items = [] }, host }: Pick<Props, 'finding' | 'host'>) {
  const t = useTranslate();
  const nameOf = useElementName();
  const elements = (host.docs[overlayKey]?.elements ?? []).flatMap((element) => visitsOf(element));
  // Items whose element isn't in the document are dropped, so they are neither named nor counted.
  const names = items.flatMap(({ id }) => {
    const visit = elements.find(({ element }) => element.id === id);
    return visit ? [nameOf(visit.element)] : [];
  });
  if (names.length === 0) return null;
  const named = names.slice(0, NAMED).join(', ');
  // Five names give three named and n = 2; with three or fewer, n is 0 or below and the plain
  // sentence is used.
  const n = names.length - NAMED;
  return (
    <p className="chk-who">
      {n > 0
        ? t('control.te.check.affectsMore', { names: named, n })
        : t('control.te.check.affects', { names: named })}
    </p>
  );
}

function Keys({ finding, host, children }: Pick<Props, 'finding' | 'host'> & { children: ReactNode }) {
  const t = useTranslate();
  // A ref changes at once, while `isBusy` only arrives with the next render. It keeps a quick
  // second press from starting the repair twice.
  const isRunning = useRef(false);
  const [isBusy, setBusy] = useState(false);
  const { onShow, canShow = ({ place }) => place.kind !== 'save', onFix, canFix = () => true } = host;
  const isShown = onShow !== undefined && canShow(finding);
  const isOffered = onFix !== undefined && isFixable(finding) && canFix(finding);
  if (!isShown && !isOffered && !children) return null;

  const repair = async (mend: Mend | undefined) => {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    try {
      await onFix?.(finding, mend);
    } catch (error) {
      console.warn('[QOR] a finding could not be mended:', error);
    }
    isRunning.current = false;
    setBusy(false);
  };
  const { mends = [], lookMend } = finding;
  // Without mends of its own, a finding gets one general key, and `onFix` is called with no mend.
  // `hintKey` serves as the React key below, so the mends of one finding need different hints.
  const ways: readonly { labelKey: string; hintKey: string; mend?: Mend }[] =
    mends.length > 0
      ? mends.map((mend) => ({ labelKey: mend.labelKey, hintKey: mend.hintKey, mend }))
      : [
          {
            labelKey: 'control.te.check.fix',
            hintKey: lookMend?.hintKey ?? 'control.te.check.fix.save',
          },
        ];
  return (
    <div className="chk-keys">
      {isShown && (
        <Button kind="quiet" size="s" onClick={() => onShow(finding)}>
          {t('control.te.check.showMe')}
        </Button>
      )}
      {isOffered &&
        ways.map(({ labelKey, hintKey, mend }, index) => (
          <Button
            key={hintKey}
            {...(index > 0 && { kind: 'quiet' as const })}
            size="s"
            busy={isBusy}
            title={t(hintKey)}
            aria-label={`${t(labelKey)}: ${t(hintKey)}`}
            onClick={() => void repair(mend)}
          >
            {t(labelKey)}
          </Button>
        ))}
      {children}
    </div>
  );
}

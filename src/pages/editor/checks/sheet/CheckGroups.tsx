/*
 * Splits the findings of a report into four groups by severity and draws one section for each that
 * isn't empty. Below them come the state of an unfinished check, the costs and the checks that
 * passed. The report is only read here: what the keys of a finding do is up to the host, which is
 * handed down to the rows. When a row disappears while it has the focus, the focus moves to the
 * container of the whole list.
 */
import { useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge, Count } from '../../../core/ui/Badge.tsx';
import { Fold } from '../../../core/ui/Fold.tsx';
import {
  costLevels,
  findingsOf,
  type GraphicCost,
  type PreflightFinding,
  type PreflightReport,
} from '../findings.ts';
import type { CheckHost } from './checkHost.ts';
import { FindingRow } from './FindingRow.tsx';

interface Props {
  report: PreflightReport;
  host: CheckHost;
}

/** All that was found, the gravest first; then what it costs to draw, and what is in order. */
export function CheckGroups({ report, host }: Props) {
  const t = useTranslate();
  const list = useRef<HTMLDivElement>(null);
  // An unfinished check without findings isn't clean yet, so the praise waits until the report is
  // complete.
  const isClean = report.findings.length === 0 && !report.unfinished;
  const advisory = findingsOf(report, 'advisory');
  // The order of the keys is the order on the page. Each name is also part of the text keys for
  // heading and hint, so a new group needs both texts and a place in `GroupProps`.
  const groups = {
    mustFix: findingsOf(report, 'blocking'),
    toConfirm: findingsOf(report, 'disclosable'),
    worthALook: advisory.filter(({ whenOn }) => !whenOn),
    whenOn: advisory.filter(({ whenOn }) => whenOn),
  };
  // The fold of passed checks has `isClean` in its key: when that changes it is mounted anew and
  // starts from the new `opens`, whatever the user had done with it.
  return (
    <div ref={list} className="chk-groups" tabIndex={-1}>
      {isClean && <p className="chk-clean">{t('control.te.check.clean')}</p>}
      {Object.entries(groups).map(([name, findings]) => (
        <Group
          key={name}
          name={name as keyof typeof groups}
          findings={findings}
          host={host}
          onFocusLost={() => list.current?.focus({ preventScroll: true })}
        />
      ))}
      {/* Below what was found, which moves under nobody's pointer when this goes. */}
      {report.unfinished && (
        <p role="status">
          {t(`control.te.check.${report.unfinished === 'running' ? 'running' : 'undrawn'}`)}
        </p>
      )}
      <Costs costs={report.costs} label={host.graphicLabel} />
      {report.passed.length > 0 && (
        <Fold
          key={String(isClean)}
          title={t('control.te.check.passed')}
          className="chk-fold"
          note={report.passed.length}
          opens={isClean}
        >
          <ul className="chk-passed">
            {report.passed.map((check) => (
              <li key={check}>{t(`control.te.check.kind.${check}`)}</li>
            ))}
          </ul>
        </Fold>
      )}
    </div>
  );
}

interface GroupProps {
  name: 'mustFix' | 'toConfirm' | 'worthALook' | 'whenOn';
  findings: readonly PreflightFinding[];
  host: CheckHost;
  onFocusLost: () => void;
}

function Group({ name, findings, host, onFocusLost }: GroupProps) {
  const t = useTranslate();
  if (findings.length === 0) return null;
  return (
    <section className={`chk-group ${name === 'mustFix' ? 'must' : ''}`}>
      <h3>
        {t(`control.te.check.${name}`)} <Count value={findings.length} />
      </h3>
      <p className="chk-who">{t(`control.te.check.${name}Hint`)}</p>
      <ul>
        {findings.map((finding) => (
          <FindingRow key={finding.id} finding={finding} host={host} onFocusLost={onFocusLost} />
        ))}
      </ul>
    </section>
  );
}

function Costs({ costs, label }: { costs: readonly GraphicCost[]; label: CheckHost['graphicLabel'] }) {
  const t = useTranslate();
  if (costs.length === 0) return null;
  // Relies on `costLevels` going from the lightest to the heaviest; the sort below turns that
  // round. `toSorted` leaves the array in the report untouched.
  const rankOf = ({ level }: GraphicCost) => costLevels.indexOf(level);
  const sorted = costs.toSorted((a, b) => rankOf(b) - rankOf(a));
  // The fallback is only for the type, as an empty list has returned above.
  const heaviest = sorted[0]?.level ?? 'light';
  // Keyed by the heaviest level, so the fold starts anew when that changes, and open when it is
  // 'heavy'. Reasons that count exactly 1 take the text key that ends in `One`.
  return (
    <Fold
      key={heaviest}
      title={t('control.te.check.cost.title')}
      className="chk-fold"
      note={t(`control.te.check.cost.${heaviest}`)}
      opens={heaviest === 'heavy'}
    >
      <p className="chk-who">{t('control.te.check.cost.hint')}</p>
      <ul className="chk-costs">
        {sorted.map(({ overlayKey, level, reasons }) => (
          <li key={overlayKey}>
            {label && <span>{label(overlayKey)}</span>}
            <Badge tone={level === 'heavy' ? 'warn' : 'plain'}>{t(`control.te.check.cost.${level}`)}</Badge>
            <small>
              {reasons
                .map(({ part, n }) => t(`control.te.check.cost.reason.${part}${n === 1 ? 'One' : ''}`, { n }))
                .join(', ')}
            </small>
          </li>
        ))}
      </ul>
    </Fold>
  );
}

/*
 * Draws a row of small readings for CPU, GPU and frame rate out of the shared health record, with
 * a tooltip that lists the measurements one by one. The colour comes from the service's maxed
 * flags first and from the percentage second.
 */
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { type Perf, useHealth } from './healthRecord.ts';
import './healthTexts.ts';

/** From here on a value gets the colour of a warning, in per cent. */
const WARN_FROM_PCT = 90;

/** How busy the machine is. */
export function PerfPill() {
  const t = useTranslate();
  const perf = useHealth(({ perf }) => perf);
  // The CPU reading decides for the whole pill: without it, GPU and frame rate aren't shown
  // either.
  if (perf.cpu === null) return null;
  const cpu = Math.max(perf.cpu, perf.simCpu ?? 0);
  return (
    <span className="cp-perf" title={tip(t, perf)}>
      <PerfItem text={t('control.perf.cpu', { pct: cpu })} level={levelOf(cpu, perf.cpuMaxed)} />
      {perf.simGpu !== null && (
        <PerfItem
          text={t('control.perf.gpu', { pct: perf.simGpu })}
          level={levelOf(perf.simGpu, perf.gpuMaxed)}
        />
      )}
      {perf.simFps !== null && <PerfItem text={t('control.perf.fps', { fps: perf.simFps })} level="ok" />}
    </span>
  );
}

function PerfItem({ text, level }: { text: string; level: 'ok' | 'warn' | 'maxed' }) {
  return <span className={`cp-pill ${level}`}>{text}</span>;
}

/**
 * The flag outranks the number: 40 with isMaxed is 'maxed'. Without it 90 is 'warn' and 89 is
 * 'ok'.
 */
function levelOf(pct: number, isMaxed: boolean) {
  if (isMaxed) return 'maxed';
  return pct >= WARN_FROM_PCT ? 'warn' : 'ok';
}

/**
 * Compares with null, so a measured 0 keeps its line; what is null becomes false and is filtered
 * out.
 */
function tip(t: Translate, { cpu, simCpu, simGpu, simFps }: Perf): string {
  return [
    cpu !== null && t('control.perf.tip.cpu', { pct: cpu }),
    simCpu !== null && t('control.perf.tip.simCpu', { pct: simCpu }),
    simGpu !== null && t('control.perf.tip.simGpu', { pct: simGpu }),
    simFps !== null && t('control.perf.tip.fps', { fps: simFps }),
  ]
    .filter(Boolean)
    .join('\n');
}

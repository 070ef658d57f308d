/*
 * Measures how much of each limit a graphic uses and shows it as one status and a collapsible row
 * of meters. `capacityOf` supplies the figures for both, so the heading and the rows describe the
 * same draft. `capacityStatus` is exported, so others can ask for the status without drawing the
 * meters.
 */
import { useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { capacityOf, type Meter, overLimitKinds } from '../doc/capacity.ts';
import { Group } from './Group.tsx';
import './elementTexts.ts';

type Name = keyof ReturnType<typeof capacityOf>;

/**
 * The order here is the order of the rows. The status does not depend on this list: it goes
 * through everything `capacityOf` returns.
 */
const meters: readonly Name[] = [
  ...(['elements', 'bindings', 'assets', 'storage', 'document'] as const),
  ...(['rules', 'popups', 'animation'] as const),
];
/** They count bytes. */
const sizes: ReadonlySet<Name> = new Set(['storage', 'document']);
/** From this share on there is little left. */
const NEARLY = 0.8;

/**
 * The floor of 1 avoids dividing by zero: 0 used of 0 gives 0, and 3 of 0 gives 3, which counts as
 * nearly full.
 */
const shareOf = ({ used, max }: Meter) => used / Math.max(1, max);

/** "full": one of the limits is reached. */
export function capacityStatus(doc: GraphicDoc): 'ok' | 'nearlyFull' | 'full' {
  const all = Object.values(capacityOf(doc));
  // Full is tested first, as it outranks the share. Otherwise a single meter decides: 4 of 5 is
  // 0.8 and already counts as nearly full.
  if (all.some(({ full }) => full)) return 'full';
  return all.some((meter) => shareOf(meter) >= NEARLY) ? 'nearlyFull' : 'ok';
}

const statusKeys = { ok: 'statusOk', nearlyFull: 'statusNearlyFull', full: 'statusFull' } as const;

/** How much the graphic may still hold. */
export function CapacityMeters({ draft }: { draft: GraphicDoc }) {
  const t = useTranslate();
  const [isOpen, setOpen] = useState(false);
  const status = capacityStatus(draft);
  const capacity = capacityOf(draft);
  const unusual = overLimitKinds(draft);
  // The animation note appears in the stage between the two flags; once full, it goes away.
  const { warn, full } = capacity.animation;
  return (
    <Group
      title={t('control.builder.capacity.title')}
      note={
        <small className={status === 'ok' ? '' : 'warn'} role={status === 'full' ? 'alert' : undefined}>
          {t(`control.builder.capacity.${statusKeys[status]}`)}
        </small>
      }
      open={isOpen}
      onToggle={() => setOpen(!isOpen)}
    >
      <div className="el-meters">
        {meters.map((name) => (
          <MeterRow key={name} name={name} meter={capacity[name]} />
        ))}
      </div>
      {warn && !full && <p className="ui-section-hint">{t('control.builder.capacity.animationNote')}</p>}
      {unusual.length > 0 && (
        <p className="ui-section-hint">
          {t('control.builder.capacity.unusual', {
            what: unusual.map((kind) => t(`control.builder.capacity.legacy.${kind}`)).join(', '),
          })}
        </p>
      )}
    </Group>
  );
}

/**
 * The row's colour follows the meter's own `full` and `warn`, not the `NEARLY` share. The bar is
 * capped while the text is not: 120 used of 100 fills the bar and still reads as 120.
 */
function MeterRow({ name, meter }: { name: Name; meter: Meter }) {
  const t = useTranslate();
  const { used, max, full, warn } = meter;
  // Wraps byte counts in an object so that the translation can tell them from plain numbers.
  const shown = (amount: number) => (sizes.has(name) ? { bytes: amount } : amount);
  const label = t(`control.builder.capacity.${name}`);
  const ratio = t('control.builder.capacity.ratio', { used: shown(used), max: shown(max) });
  return (
    <div className={`el-meter ${full ? 'full' : warn ? 'warn' : ''}`}>
      <span>{label}</span>
      <meter aria-label={`${label}: ${ratio}`} value={Math.min(used, max)} max={Math.max(1, max)} />
      <span>{ratio}</span>
    </div>
  );
}

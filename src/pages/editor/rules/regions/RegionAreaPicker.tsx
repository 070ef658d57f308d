/*
 * Lets the user choose the picture area that a graphic claims and, once one is chosen, the numbers
 * that settle who gives way there. The component keeps no draft: it draws the rule it gets, and
 * each edit goes out through `onChange` as a whole new claim or as null. Edits of a claim pass
 * through `normaliseRegionClaim` first. The key for the guide areas works on the shared
 * `canvasShows` store instead, so it never touches the claim, and it switches the areas off when
 * it unmounts.
 */
import { useEffect } from 'react';
import {
  isRegionId,
  normaliseRegionClaim,
  type RegionClaim,
  regionLimits,
  regions,
} from '#common/domain/regions.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { Toggle } from '../../../core/ui/Toggle.tsx';
import { canvasShows, showOnCanvas } from '../../graphic/canvasShows.ts';
import { useStore } from '../../state/store.ts';
import './regionTexts.ts';

interface Props {
  /** Null: the graphic shows whatever else is there. */
  rule: RegionClaim | null;
  onChange: (rule: RegionClaim | null) => void;
  /** Offers to draw the areas on the canvas. */
  guide?: boolean;
  /** It is always on air, so that others wait for it. */
  staysUp?: boolean;
}

/** The area of the picture that a graphic has to itself, and who gives way there. */
export function RegionAreaPicker({ rule, onChange, guide = false, staysUp = false }: Props) {
  const t = useTranslate();
  const { maxPriority, newPriority, maxCooldownSec, maxQueueSec, defaultQueueSec } = regionLimits;
  // Lays the changed fields over the present claim, so an edit of the cooldown leaves priority and
  // area alone. Spreading a null `rule` adds nothing, which lets the first choice of an area go
  // the same way.
  const change = (part: Partial<RegionClaim>) => onChange(normaliseRegionClaim({ ...rule, ...part }));
  return (
    <>
      <Line label={t('control.studio.region.area')} size="s">
        <Select
          value={rule?.region ?? ''}
          options={[
            { value: '', label: t('control.studio.region.area.none') },
            ...Object.keys(regions).map((id) => ({
              value: id,
              label: t(`control.studio.region.area.${id}`),
            })),
          ]}
          onChange={(region) => {
            // Whatever is no region id, as with the option for no area, clears the whole claim,
            // timers included. Moving from one area to another keeps the priority, even 0, because
            // `??` falls back to `newPriority` only where there is none.
            if (!isRegionId(region)) onChange(null);
            else change({ region, priority: rule?.priority ?? newPriority });
          }}
        />
      </Line>
      {!rule && <p className="ui-section-hint">{t('control.studio.region.unmanagedHint')}</p>}
      {rule && (
        <>
          {staysUp && <p className="ui-section-hint">{t('control.studio.region.staysUp')}</p>}
          <Line label={t('control.studio.region.priority')} size="s">
            <NumberField
              value={rule.priority}
              min={0}
              max={maxPriority}
              onCommit={(priority) => change({ priority })}
            />
          </Line>
          <p className="ui-section-hint">{t('control.studio.region.priorityHint')}</p>
          <Line label={t('control.studio.region.canCutIn')} size="s">
            <Toggle on={rule.canCutIn === true} onChange={(canCutIn) => change({ canCutIn })} />
          </Line>
          <p className="ui-section-hint">{t('control.studio.region.canCutInHint')}</p>
          <Line label={t('control.studio.region.cooldown')} size="s">
            <NumberField
              value={rule.cooldownSec ?? 0}
              min={0}
              max={maxCooldownSec}
              unit="s"
              onCommit={(cooldownSec) => change({ cooldownSec })}
            />
          </Line>
          <Line label={t('control.studio.region.giveUp')} size="s">
            <NumberField
              value={rule.queueTimeoutSec ?? defaultQueueSec}
              min={0}
              max={maxQueueSec}
              unit="s"
              onCommit={(queueTimeoutSec) => change({ queueTimeoutSec })}
            />
          </Line>
          <p className="ui-section-hint">{t('control.studio.region.timersHint')}</p>
          {guide && <GuideKey />}
        </>
      )}
    </>
  );
}

function GuideKey() {
  const t = useTranslate();
  // Read from the store and not kept here, so the label stays right when something else switches
  // the areas.
  const isShown = useStore(canvasShows, (shows) => shows.regions);
  // Without it nobody could take the areas off the picture.
  useEffect(() => () => showOnCanvas({ regions: false }), []);
  return (
    <Button
      size="s"
      icon={isShown ? 'eye-off' : 'eye'}
      on={isShown}
      onClick={() => showOnCanvas({ regions: !isShown })}
    >
      {t(isShown ? 'control.studio.region.guideHide' : 'control.studio.region.guideShow')}
    </Button>
  );
}

/*
 * Lets the user pick the trigger whose cars a list shows. The options are the triggers with car
 * scope, with the stored one put in front if it is no longer among them.
 */
import type { ListSource } from '#common/domain/data/listSource.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { triggerName } from '../../overlays/custom/triggers/triggerName.ts';
import { useTriggers } from '../values/useTriggers.ts';
import { carTriggers } from './listEdits.ts';
import './listTexts.ts';

interface Props {
  list: Extract<ListSource, { type: 'triggered' | 'topN' }>;
  /**
   * Gets a complete source, not a patch: a topN list becomes a triggered one here and loses its
   * count.
   */
  onList: (list: ListSource) => void;
}

/** The event that names the cars. */
export function TriggeredFields({ list, onList }: Props) {
  const t = useTranslate();
  const ids = carTriggers(useTriggers()).map(({ id }) => id);
  // A topN source may have no trigger key, and then nothing is put before the options.
  const chosen = ('trigger' in list && list.trigger) || '';
  // An event that has changed since still says what was meant.
  const all = chosen && !ids.includes(chosen) ? [chosen, ...ids] : ids;
  return (
    <>
      <Line label={t('control.builder.repeaterSource.triggeredWhich')} size="s">
        <Select
          value={chosen}
          options={all.map((id) => ({ value: id, label: triggerName(id) }))}
          onChange={(trigger) => onList({ type: 'triggered', trigger })}
        />
      </Line>
      <p className="ui-section-hint">{t('control.builder.repeaterSource.triggeredHint')}</p>
    </>
  );
}

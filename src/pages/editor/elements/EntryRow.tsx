import { type MouseEvent, useRef } from 'react';
import type { Point } from '#common/document/format/style.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { useTriedChoices } from '../../core/ui/rehearsal.ts';
import { holdInPlace } from '../../core/ui/whileSettling.ts';
import { carries } from '../graphic/carried.ts';
import type { Sample } from '../values/samples.ts';
import { ValueLine } from '../values/ValueLine.tsx';
import type { CatalogueEntry } from './catalogue.ts';
import './elementTexts.ts';

interface Props {
  entry: CatalogueEntry;
  name: string;
  sample: Sample;
  /** The selected element shows it. */
  inUse: boolean;
  /** Absent when the selected element can't show it. */
  onUse: (() => void) | undefined;
  /** Whether there is nothing else to do with it. */
  isAddUsual: boolean;
  /** `at`: where on the canvas it was let go. */
  onAdd: (at?: Point) => void;
}

/** A live value with what it is now. Its keys show with the pointer or the keyboard; it can be dragged, too. */
export function EntryRow({ entry, name, sample, inUse, onUse, isAddUsual, onAdd }: Props) {
  const t = useTranslate();
  const { point } = entry;
  const row = useRef<HTMLDivElement>(null);
  const stay = () => row.current && holdInPlace(row.current);
  const use = useTriedChoices<true>(() => onUse?.(), true).bind(true, name, 'use');
  const add = useTriedChoices<true>(() => onAdd(), true, stay).bind(true, name, 'add');
  /** Beside its keys, it does what the first of them does. */
  const press = ({ currentTarget, target, detail }: MouseEvent<HTMLElement>) => {
    const key = currentTarget.querySelector<HTMLElement>('.el-entry-keys button');
    if (inUse || detail > 1 || (target as Element).closest('button')) return;
    key?.focus({ preventScroll: true });
    key?.click();
  };
  return (
    // biome-ignore lint/a11y: the keyboard has the keys in it.
    <div
      ref={row}
      className={`ui-row el-entry ${inUse ? 'sel' : ''}`}
      {...carries(`${point.scope}.${point.key}`, onAdd, { isTried: true })}
      onClick={press}
    >
      <ValueLine name={name} sample={sample}>
        {point.scope === 'focusedTelemetry' && <Badge>{t('control.studio.data.badge.focusedOnly')}</Badge>}
        {point.audience === 'advanced' && <Badge>{t('control.studio.data.badge.advanced')}</Badge>}
        {point.requires === 'profiles' && (
          <span className="el-note" title={t('control.studio.data.note.profiles')}>
            <Icon name="info-circle" size={14} />
          </span>
        )}
        {inUse && <small>{t('control.studio.data.inUse')}</small>}
        <span className="el-entry-keys">
          {onUse && !inUse && (
            <button
              type="button"
              className="ui-btn s"
              aria-label={t('control.studio.data.useAria', { field: name })}
              {...use}
            >
              {t('control.studio.data.use')}
            </button>
          )}
          <button
            type="button"
            className={`ui-btn s ${isAddUsual ? '' : 'quiet'}`}
            aria-label={t('control.studio.data.addAria', { field: name })}
            {...add}
            // The second press of a double click could meet another value: the list follows what is selected.
            onClick={({ detail }) => detail < 2 && add.onClick()}
          >
            {t('control.studio.data.add')}
          </button>
        </span>
      </ValueLine>
    </div>
  );
}

import { triggerDefaults } from '#common/document/format/defaults.ts';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import { triggerLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import type { Patch } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import { DurationField } from '../style/motion/DurationField.tsx';
import { GateSelect } from './GateSelect.tsx';
import { changePopup } from './popupEdits.ts';
import './popupTexts.ts';

/** What can be chosen, the usual first. */
const choices = {
  retrigger: ['restart', 'ignore', 'queue'],
  initial: ['ignore', 'fire'],
  onSessionChange: ['reset', 'keep'],
} as const;

const textsOf = {
  retrigger: 'control.builder.trigger.retrigger',
  initial: 'control.builder.trigger.initial',
  onSessionChange: 'control.builder.trigger.sessionChange',
} as const;

/** How long it stays, and when it may come. */
export function PopupTimes({ popup }: { popup: GraphicTrigger }) {
  const t = useTranslate();
  const builder = useBuilder();
  const { id, holdMs = 0, settleMs = 0, every, once } = popup;
  const set = (patch: Patch<GraphicTrigger>) => builder.change(changePopup(id, patch), Object.keys(patch)[0]);
  const select = (field: keyof typeof choices) => (
    <Line
      label={t(field === 'onSessionChange' ? 'control.builder.trigger.onSessionChange' : textsOf[field])}
      size="s"
    >
      <Select
        value={popup[field] ?? triggerDefaults[field]}
        options={choices[field].map((value) => ({ value, label: t(`${textsOf[field]}.${value}`) }))}
        onChange={(value) => set({ [field]: value === triggerDefaults[field] ? undefined : value })}
      />
    </Line>
  );
  return (
    <>
      <DurationField
        label={t('control.builder.trigger.holdSec')}
        value={holdMs}
        max={triggerLimits.holdMs[1]}
        onChange={(ms) => set({ holdMs: ms || undefined })}
      />
      {!every && (
        <DurationField
          label={t('control.builder.trigger.settleSec')}
          value={settleMs}
          max={triggerLimits.settleMs[1]}
          onChange={(ms) => set({ settleMs: ms || undefined })}
        />
      )}
      {(['armedWhile', 'holdWhile'] as const).map((gate) => (
        <GateSelect
          key={gate}
          label={t(`control.builder.trigger.${gate}`)}
          hint={t(`control.builder.trigger.${gate}Hint`)}
          popup={id}
          value={popup[gate]}
          onChange={(value) => set({ [gate]: value })}
        />
      ))}
      {select('retrigger')}
      {select('initial')}
      {select('onSessionChange')}
      <Check checked={once === 'session'} onChange={(isOn) => set({ once: isOn ? 'session' : undefined })}>
        {t('control.builder.trigger.once')}
      </Check>
    </>
  );
}

/*
 * Edits how long a popup stays, how long its value must last, and the conditions and rules for
 * coming again. Both components write through usePopupChange, with one field per patch. Settings
 * equal to their default are stored as undefined and shown through the default again, so the
 * document holds just what differs from the usual.
 */
import { triggerDefaults } from '#common/document/format/defaults.ts';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import { triggerLimits } from '#common/document/format/limits.ts';
import type { Patch } from '#common/lib/patched.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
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

/**
 * Starts of the text keys, completed with the chosen value: retrigger and queue give
 * control.builder.trigger.retrigger.queue. The field name alone would not do, as the texts of
 * onSessionChange stand under sessionChange.
 */
const wordsOf = {
  retrigger: 'control.builder.trigger.retrigger.',
  initial: 'control.builder.trigger.initial.',
  onSessionChange: 'control.builder.trigger.sessionChange.',
} as const;

function usePopupChange({ id }: GraphicTrigger): (patch: Patch<GraphicTrigger>) => boolean {
  const builder = useBuilder();
  // The name of the patched field goes along as the mark of the change, so different fields have
  // different marks. A field set to undefined still counts as a key. With several fields in a
  // patch, just the first would be used.
  return (patch) => builder.change(changePopup(id, patch), Object.keys(patch)[0]);
}

/** How long it stays, and how long its value must last before it comes. */
export function PopupTimes({ popup }: { popup: GraphicTrigger }) {
  const t = useTranslate();
  const set = usePopupChange(popup);
  // Zero and missing mean the same here: a time of 0 is stored as undefined and read back as 0.
  const { holdMs = 0, settleMs = 0, every } = popup;
  // Settling is about a value that must last, so a popup that follows the clock has no such field.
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
          tip={t('control.builder.trigger.settleHint')}
          value={settleMs}
          max={triggerLimits.settleMs[1]}
          onChange={(ms) => set({ settleMs: ms || undefined })}
        />
      )}
    </>
  );
}

/** When it may come, and what happens when it comes again. */
export function PopupConditions({ popup }: { popup: GraphicTrigger }) {
  const t = useTranslate();
  const set = usePopupChange(popup);
  const { id, once } = popup;
  // Choosing the default clears the field, and the ?? then shows the default. Such popups
  // therefore follow triggerDefaults if it changes.
  const select = (field: keyof typeof choices) => (
    <Line label={t(`control.builder.trigger.${field}`)} size="s">
      <Select
        value={popup[field] ?? triggerDefaults[field]}
        options={choices[field].map((value) => ({ value, label: t(wordsOf[field] + value) }))}
        onChange={(value) => set({ [field]: value === triggerDefaults[field] ? undefined : value })}
      />
    </Line>
  );
  // The gates have no default to compare with: what GateSelect reports is stored as it is, and
  // undefined is the state without a gate.
  return (
    <>
      {(['armedWhile', 'holdWhile'] as const).map((gate) => (
        <GateSelect
          key={gate}
          label={t(`control.builder.trigger.${gate}`)}
          hint={t(`control.builder.trigger.${gate}Hint`)}
          usual={t(`control.builder.trigger.${gate}None`)}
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

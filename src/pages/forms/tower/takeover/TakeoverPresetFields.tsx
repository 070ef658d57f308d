/*
 * Edits one takeover preset except for its video: name, style, sponsors, colours, label and logo
 * sizes. It keeps no state of its own; each field builds a whole new preset from the one in the
 * props and hands it to `onChange`. Where a setting is at its default, undefined is handed on
 * instead of the value, and the reading side fills the default in again, so both sides must agree
 * on it. The sponsors have a list of their own, which replaces the whole array with each change.
 */
import { type BoardTakeoverPreset, boardTakeover } from '#common/domain/scene/partners/boardTakeover.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { ColourField } from '../../../core/ui/ColourField.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { nameOptions } from '../../../core/ui/named.ts';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { Toggle } from '../../../core/ui/Toggle.tsx';
import '../../../core/texts/forms/formTexts.ts';
import '../towerFormTexts.ts';
import '../tower.css';

/**
 * The schema's own fields for style and sponsors; their `words` become the options of the selects
 * below.
 */
const { style: styles, sponsors: placed } = boardTakeover.fields.presets.of.fields;

/**
 * `onChange` gets the complete preset, not just the field that changed.
 */
interface Props {
  preset: BoardTakeoverPreset;
  onChange: (preset: BoardTakeoverPreset) => void;
}

/** How a takeover looks, and whose it is. */
export function TakeoverPresetFields({ preset, onChange }: Props) {
  const t = useTranslate();
  // The defaults of absent fields: the event comes from the session, and the sponsors don't
  // rotate. The toggles below write undefined for just these values, so a default changed here has
  // to be changed there too.
  const { name, style, accent, ink, label, eventFromSession = true, sponsors, rotate = false } = preset;
  const change = (fields: Patch<BoardTakeoverPreset>) => onChange(patched(preset, fields));
  // The field works with an empty string for "no colour", the preset with undefined; both
  // directions are translated here.
  const colour = (field: 'accent' | 'ink', value: string | undefined) => (
    <Line label={t(`control.bt.preset.${field}`)}>
      <ColourField value={value ?? ''} onCommit={(next) => change({ [field]: next || undefined })} />
    </Line>
  );
  // Stored as a factor, shown in percent: 1.25 appears as 125, and committing 80 stores 0.8. An
  // absent factor counts as 1, which is why 100 is handed on as undefined. Rounding hides the
  // remainders of floating point, such as 1.1 * 100.
  const size = (field: 'logoScale' | 'cornerLogoScale') => (
    <Line label={t(`control.bt.preset.${field}`)}>
      <NumberField
        value={Math.round((preset[field] ?? 1) * 100)}
        min={50}
        max={200}
        step={5}
        unit="%"
        onCommit={(percent) => change({ [field]: percent === 100 ? undefined : percent / 100 })}
      />
    </Line>
  );
  return (
    <>
      <Line label={t('control.bt.preset.name')}>
        <TextField value={name} maxLength={80} onCommit={(text) => change({ name: text.trim() })} />
      </Line>
      <Line label={t('control.bt.preset.style')}>
        <Select
          value={style}
          options={styles.words.map((value) => ({ value, label: t(`control.bt.preset.style.${value}`) }))}
          onChange={(next) => change({ style: next })}
        />
      </Line>
      <SponsorList value={sponsors} onChange={(next) => change({ sponsors: next })} />
      {sponsors.length > 1 && (
        <Line label={t('control.bt.preset.rotate')} tip={t('control.bt.preset.rotate.title')}>
          <Toggle on={rotate} onChange={(on) => change({ rotate: on || undefined })} />
        </Line>
      )}
      {colour('accent', accent)}
      {colour('ink', ink)}
      <Line label={t('control.bt.preset.label')}>
        <TextField
          value={label ?? ''}
          maxLength={60}
          onCommit={(text) => change({ label: text.trim() || undefined })}
        />
      </Line>
      <Line label={t('control.bt.preset.event')}>
        <Toggle
          on={eventFromSession}
          onChange={(on) => change({ eventFromSession: on ? undefined : false })}
        />
      </Line>
      {size('logoScale')}
      {size('cornerLogoScale')}
    </>
  );
}

interface SponsorListProps {
  value: BoardTakeoverPreset['sponsors'];
  onChange: (value: BoardTakeoverPreset['sponsors']) => void;
}

/**
 * One line for each sponsor, with the partner and the slot it stands in. The order of the array is
 * the order of the lines, and a new one is added at the end.
 */
function SponsorList({ value, onChange }: SponsorListProps) {
  const t = useTranslate();
  const partners = useSceneValue((config) => config.partners);
  // The partner that the add button will use: the first one not in the list yet. With partners A
  // and B and A listed, that is B; with both listed it is A again, so a partner can stand in the
  // list twice, for instance in two slots.
  const free = partners.find(({ id }) => !value.some(({ partnerId }) => partnerId === id)) ?? partners[0];
  // Empty only when the scene has no partners at all. There would be nothing to choose from, so
  // the note takes the place of the whole list.
  if (!free) return <p className="form-note">{t('control.broadcast.sponsors.noPartners')}</p>;
  // Lines are told apart by their index and not by `partnerId`, since the same partner may occur
  // more than once. The other entries are passed on untouched.
  const change = (index: number, part: Partial<(typeof value)[number]>) =>
    onChange(value.map((one, at) => (at === index ? { ...one, ...part } : one)));
  return (
    <div className="form-block">
      {value.map(({ partnerId, slot }, index) => (
        <div key={index} className="twf-new">
          <Select<string>
            label={t('control.bt.preset.partner')}
            value={partnerId}
            options={nameOptions(t, partners)}
            onChange={(id) => change(index, { partnerId: id })}
          />
          <Select
            label={t('control.bt.preset.slot')}
            value={slot}
            options={placed.of.fields.slot.words.map((word) => ({
              value: word,
              label: t(`control.bt.preset.slot.${word}`),
            }))}
            onChange={(next) => change(index, { slot: next })}
          />
          <Button
            kind="quiet"
            icon="x"
            label={t('control.bt.preset.removePartner')}
            onClick={() => onChange(value.filter((_, at) => at !== index))}
          />
        </div>
      ))}
      <div>
        <Button icon="plus" onClick={() => onChange([...value, { partnerId: free.id, slot: 'plate' }])}>
          {t('control.bt.preset.addPartner')}
        </Button>
      </div>
    </div>
  );
}

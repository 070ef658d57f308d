/*
 * Edits the list of places where a sting shows partners, one row for each placement. The list is
 * held by the caller, and each change, addition or removal hands up a new array. Rows are told
 * apart by their position, as a placement has no id and the same partner may stand in several
 * rows.
 */
import { type PartnerPlacement, placements } from '#common/domain/scene/stings/placement.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { nameOptions } from '../../core/ui/named.ts';
import { Select } from '../../core/ui/Select.tsx';
import './sponsorFormTexts.ts';
import '../kit/form.css';
import './sponsors.css';
import type { Partner } from '#common/domain/scene/partners/partners.ts';

export interface PartnerPlacementsEditorProps {
  readonly partners: readonly Partner[];
  readonly value: readonly PartnerPlacement[];
  readonly onChange: (value: PartnerPlacement[]) => void;
}

/**
 * Slots and the limits of the hold time are read from the definition of placements, so the form
 * offers just the words and range given there.
 */
const { slot: slots, holdMs } = placements.of.fields;
/**
 * Each slot word needs an entry here, as the labels of the slot choice are looked up by it.
 */
const slotKeys = {
  corner: 'control.stings.editor.sponsorCorner',
  plate: 'control.stings.editor.sponsorPlate',
  inline: 'control.stings.editor.sponsorInline',
  bookend: 'control.stings.editor.sponsorBookend',
} as const;
/**
 * Only these slots show a field for the hold time. Changing to another slot hides the field but
 * keeps a stored time, which is there again on changing back.
 */
const isTimed = (slot: PartnerPlacement['slot']) => slot === 'plate' || slot === 'bookend';

/** Where a sting shows which partner. */
export function PartnerPlacementsEditor({ partners, value, onChange }: PartnerPlacementsEditorProps) {
  const t = useTranslate();
  const [first] = partners;
  // A new placement needs a partner to point to, so without any partner only a note is shown, even
  // if placements are stored.
  if (!first) return <p className="form-note">{t('control.stings.editor.placementsNoPartners')}</p>;
  // Lays the given fields over the placement at that position and leaves the others as they are.
  const change = (index: number, fields: Partial<PartnerPlacement>) =>
    onChange(value.map((placement, at) => (at === index ? { ...placement, ...fields } : placement)));
  // A partner that no longer exists gets an option of its own, so the row still shows its stored
  // id as gone. A missing hold time shows the fallback and is stored only once a time is
  // committed. New rows start with the first partner in the corner.
  return (
    <div className="form-block">
      {value.map(({ partnerId, slot, holdMs: hold = holdMs.of.fallback }, index) => (
        <div key={index} className="spf-placement">
          <Select
            fillsLate
            size="s"
            label={t('control.stings.editor.placementPartner')}
            value={partnerId}
            options={[
              ...(partners.some(({ id }) => id === partnerId)
                ? []
                : [{ value: partnerId, label: t('control.stings.editor.placementGone') }]),
              ...nameOptions(t, partners),
            ]}
            onChange={(id) => change(index, { partnerId: id })}
          />
          <Select
            size="s"
            label={t('control.stings.editor.placementSlot')}
            value={slot}
            options={slots.words.map((word) => ({
              value: word,
              label: t(slotKeys[word]),
            }))}
            onChange={(next) => change(index, { slot: next })}
          />
          {isTimed(slot) && (
            <NumberField
              size="s"
              label={t('control.stings.editor.placementHold')}
              value={hold}
              min={holdMs.of.min}
              max={holdMs.of.max}
              step={50}
              unit="ms"
              onCommit={(ms) => change(index, { holdMs: ms })}
            />
          )}
          <Button
            size="s"
            kind="quiet"
            icon="x"
            label={t('control.stings.partners.remove')}
            onClick={() => onChange(value.filter((_, at) => at !== index))}
          />
        </div>
      ))}
      <div>
        <Button
          size="s"
          icon="plus"
          onClick={() => onChange([...value, { partnerId: first.id, slot: 'corner' }])}
        >
          {t('control.stings.editor.placementAdd')}
        </Button>
      </div>
      {value.some(({ slot }) => slot === 'plate') && (
        <p className="form-note">{t('control.stings.editor.sponsorPlateNote')}</p>
      )}
    </div>
  );
}

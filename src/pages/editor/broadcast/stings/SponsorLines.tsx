/*
 * Edits only the first entry of a list of partner placements and carries the rest along unchanged.
 * Each change hands a new list to the parent, which owns it.
 */
import type { PartnerPlacement } from '#common/domain/scene/stings/placement.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { nameOptions } from '../../../core/ui/named.ts';
import { Select } from '../../../core/ui/Select.tsx';

/**
 * Each value is also the end of a text key, so a new slot needs its own label.
 */
const slots = ['corner', 'plate', 'inline', 'bookend'] as const;

interface Props {
  sponsors: readonly PartnerPlacement[];
  /** Undefined: none is left. */
  onChange: (sponsors: readonly PartnerPlacement[] | undefined) => void;
}

/** The first partner on the sting, and where it stands. The Stings panel has them all. */
export function SponsorLines({ sponsors, onChange }: Props) {
  const t = useTranslate();
  const partners = useSceneValue((config) => config.partners);
  const [first, ...others] = sponsors;
  // The empty string is the option for no partner. Choosing it drops the first entry and the next
  // one moves up: from [A, B] it leaves [B], and from [A] it gives undefined, not an empty list.
  // Another partner keeps the slot and other fields of the first entry; a new entry starts in the
  // corner.
  const choose = (partnerId: string) => {
    if (partnerId) onChange([{ ...first, slot: first?.slot ?? 'corner', partnerId }, ...others]);
    else onChange(others.length > 0 ? others : undefined);
  };
  // With no partners but an entry still present the select stays, so that the entry can be
  // removed.
  if (partners.length === 0 && !first) {
    return <p className="ui-section-hint">{t('control.studio.stings.noPartners')}</p>;
  }
  return (
    <>
      <Line size="s" label={t('control.studio.stings.sponsor')}>
        <Select
          value={first?.partnerId ?? ''}
          options={[
            { value: '', label: t('control.studio.stings.sponsorNone') },
            ...nameOptions(t, partners),
          ]}
          onChange={choose}
        />
      </Line>
      {first && (
        <Line size="s" label={t('control.studio.stings.sponsorSlot')}>
          <Select
            value={first.slot}
            options={slots.map((value) => ({ value, label: t(`control.studio.stings.slot.${value}`) }))}
            onChange={(slot) => onChange([{ ...first, slot }, ...others])}
          />
        </Line>
      )}
    </>
  );
}

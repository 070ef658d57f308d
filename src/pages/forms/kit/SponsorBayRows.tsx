/*
 * Draws two selects for a sponsor's logo: the ground it stands on, and the partner whose band goes
 * with it. It holds no state; both values come in through `sponsorLogo`, and each select reports
 * just its own field through `onChange`, so the caller has to merge that part into the rest.
 */
import { ovalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Select } from '../../core/ui/Select.tsx';
import { PartnerSelect } from './PartnerSelect.tsx';
import '../../core/texts/forms/formTexts.ts';
import './kitTexts.ts';

/**
 * Just the two fields edited here, so a caller can pass an object that has no image. `NonNullable`
 * is needed because the config may hold no sponsor logo at all.
 */
type SponsorLogo = Pick<NonNullable<SceneConfig['ovalPylon']['sponsorLogo']>, 'bay' | 'partnerId'>;

interface Props {
  sponsorLogo: SponsorLogo;
  /** Hears the one that changes. */
  onChange: (part: Partial<SponsorLogo>) => void;
}

/** On which ground a sponsor's logo stands, and whose band goes with it. */
export function SponsorBayRows({ sponsorLogo: { bay, partnerId }, onChange }: Props) {
  // The choices of the first select come from the words of the section's `bay` field, so a new
  // word there also needs a `control.k.bay.` text.
  const t = useTranslate();
  return (
    <>
      <div className="ui-line">
        <span title={t('control.k.bay.title')}>{t('control.k.bay')}</span>
        <Select
          label={t('control.k.bay')}
          value={bay}
          options={ovalPylon.fields.sponsorLogo.fields.bay.words.map((value) => ({
            value,
            label: t(`control.k.bay.${value}`),
          }))}
          onChange={(next) => onChange({ bay: next })}
        />
      </div>
      <div className="ui-line">
        <span title={t('control.k.bandPartner.title')}>{t('control.k.bandPartner')}</span>
        <PartnerSelect
          label={t('control.k.bandPartner')}
          value={partnerId}
          noneLabel={t('control.k.bandPartner.none')}
          onChange={(next) => onChange({ partnerId: next })}
        />
      </div>
    </>
  );
}

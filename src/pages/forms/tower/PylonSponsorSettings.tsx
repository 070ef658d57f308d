/*
 * Edits the sponsor's logo at the head of the pylon tower: the picture, its height, its scale and
 * the rows of the sponsor bay. All of these belong to one object in the config and share one
 * writer, which passes on just the fields that were changed. The picture has limits on its size
 * and bytes, since it travels with the settings.
 */
import { ovalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { LogoLine } from '../kit/LogoLine.tsx';
import { SponsorBayRows } from '../kit/SponsorBayRows.tsx';
import '../../core/texts/forms/formTexts.ts';
import './towerFormTexts.ts';
import './tower.css';

/** Twice as large as the tower's head shows it; it goes to every page with the settings. */
const LIMITS = { maxW: 760, maxH: 320, maxBytes: 200_000 };

/**
 * The number fields take their bounds from the section's own definition, so form and config keep
 * to one range.
 */
const { heightPx, scalePct } = ovalPylon.fields.sponsorLogo.fields;

/** The logo at the head of the pylon tower. */
export function PylonSponsorSettings() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const logo = useSceneValue((config) => config.ovalPylon.sponsorLogo);
  // Also handed to SponsorBayRows, which can change several fields of the logo in one call.
  const set = (part: Partial<typeof logo>) => setters.setOvalPylon({ sponsorLogo: part });
  return (
    <>
      <LogoLine
        label={t('control.pylon.sponsor')}
        url={logo.url}
        limits={LIMITS}
        place="pylon sponsor"
        onChange={(url) => set({ url })}
      />
      <Line label={t('control.pylon.sponsor.height')}>
        <NumberField
          value={logo.heightPx}
          min={heightPx.min}
          max={heightPx.max}
          step={10}
          unit="px"
          onCommit={(value) => set({ heightPx: value })}
        />
      </Line>
      <Line label={t('control.pylon.sponsor.scale')}>
        <NumberField
          value={logo.scalePct}
          min={scalePct.min}
          max={scalePct.max}
          step={5}
          unit="%"
          onCommit={(value) => set({ scalePct: value })}
        />
      </Line>
      <SponsorBayRows sponsorLogo={logo} onChange={set} />
    </>
  );
}

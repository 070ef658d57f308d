/*
 * Puts the partner choice for the list of fastest laps on a labelled form line. The id comes from
 * the scene, and a new choice goes back through the scene setters as a patch that holds partnerId
 * and no other setting of the list.
 */
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { PartnerSelect } from '../kit/PartnerSelect.tsx';
import './analysisFormTexts.ts';

/** Who presents the list of fastest laps. */
export function FastestLapsPartnerRow() {
  const t = useTranslate();
  const partnerId = useSceneValue((config) => config.fastestLaps.partnerId);
  const { setters } = useSceneControls();
  const label = t('control.ovf.fll.partner');
  return (
    <Line label={label}>
      <PartnerSelect
        value={partnerId}
        noneLabel={t('control.ovf.fll.partner.none')}
        onChange={(picked) => setters.setFastestLaps({ partnerId: picked })}
      />
    </Line>
  );
}

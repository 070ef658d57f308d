/*
 * Lays out the partner choice for the lanes part of the grid. The id is read from grid.lanes and
 * written back as a nested patch with partnerId alone, so the other lane settings stay only
 * because the setter merges patches and doesn't replace the object.
 */
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { PartnerSelect } from '../kit/PartnerSelect.tsx';
import './boardFormTexts.ts';

/** Whose logo stands in the head of the list. */
export function GridPartnerRow() {
  const t = useTranslate();
  const partnerId = useSceneValue((config) => config.grid.lanes.partnerId);
  const { setters } = useSceneControls();
  const label = t('control.ovf.gl.partner');
  return (
    <div className="ui-line">
      <span>{label}</span>
      <PartnerSelect
        label={label}
        value={partnerId}
        noneLabel={t('control.ovf.gl.partner.none')}
        onChange={(picked) => setters.setGrid({ lanes: { partnerId: picked } })}
      />
    </div>
  );
}

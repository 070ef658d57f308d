/*
 * Lets the operator choose the two colours of the place arrows, one line for each entry of
 * `places`. The colours in force are read from the look's brand by `side` and written back by
 * `field` through the look editor. A colour that isn't set leaves its field empty, with `usual` as
 * the placeholder, and hides the reset key.
 */
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { placeColours } from '../../../../core/theme/themeVariables.ts';
import { Line } from '../../../../core/ui/Line.tsx';
import { PanelSection } from '../../../../core/ui/PanelSection.tsx';
import { ResetKey } from '../../../../core/ui/ResetKey.tsx';
import { ColourCodeField } from '../../../brand/kit/ColourCodeField.tsx';
import { setBrand } from '../../../look/edits.ts';
import { useLook, useLookEditor } from '../../../look/lookEditor.ts';
import '../pagesTexts.ts';

/** `usual`: about what themes draw where nothing is chosen. */
const places = [
  { side: 'gain', field: 'placeGainColor', label: 'control.studio.kit.placeGain', usual: '#2ed573' },
  { side: 'loss', field: 'placeLossColor', label: 'control.studio.kit.placeLoss', usual: '#ff4757' },
] as const;

/** Of the arrows beside cars that have won or lost places. */
export function PlaceColours() {
  const t = useTranslate();
  const editor = useLookEditor();
  const own = placeColours(useLook((look) => look.brand));
  return (
    <PanelSection title={t('control.studio.kit.place')} hint={t('control.studio.kit.place.hint')}>
      {places.map(({ side, field, label, usual }) => {
        // Typing and resetting both end here. For the first line, `set('#00ff00')` writes `{
        // placeGainColor: '#00ff00' }`, and the field's name goes along as the second argument of
        // `edit`.
        const set = (colour: string) => editor.edit(setBrand({ [field]: colour }), field);
        return (
          <Line key={field} label={t(label)}>
            <ColourCodeField label={t(label)} value={own[side] ?? ''} placeholder={usual} onCommit={set} />
            {/* Empty, not absent: what is on air goes, too. */}
            {own[side] && <ResetKey label={t(label)} onReset={() => set('')} />}
          </Line>
        );
      })}
    </PanelSection>
  );
}

import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { selectedElements } from '../../doc/elements.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { ColourControl } from '../../style/ColourControl.tsx';
import { layerColours, replaceColour } from './layerColours.ts';
import './graphicBrandTexts.ts';

/** More are no longer told apart. */
const MOST = 12;

/** The colours of the selected layers: a copied card gets another one at once, with its lines and its glow. */
export function LayerColoursSection() {
  const t = useTranslate();
  const builder = useBuilder();
  // A drag or another press changes which one was chosen last, not which colour comes first.
  const elements = useGraphic((draft, { selection }) => selectedElements(draft, selection));
  const colours = layerColours(elements).slice(0, MOST);
  // The only colour of several texts or panels is set by their own control.
  const isDoubled = colours.length === 1 && elements.every(({ type }) => type === elements[0]?.type);
  if (colours.length === 0 || isDoubled) return null;
  return (
    <PanelSection title={t('control.studio.frame.brand.colours')}>
      {colours.map((colour, index) => (
        // By its place: the panel in which one is chosen stays open.
        <Line key={index} label={t('control.studio.frame.brand.colourN', { n: index + 1 })} size="s">
          <ColourControl
            hueOnly
            value={colour}
            onChange={(next) => void builder.change(replaceColour(colour, next), `colour ${index}`)}
            onTry={(next) => builder.tryOut(next && replaceColour(colour, next))}
          />
        </Line>
      ))}
    </PanelSection>
  );
}

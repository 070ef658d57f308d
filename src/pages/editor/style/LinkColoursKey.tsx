/*
 * Offers a button that ties colours of the graphic to the theme, labelled with how many there are.
 * Counting and changing use the same map of brand colours.
 */
import { use } from 'react';
import { pluralText } from '../../core/texts/translate.ts';
import { useLanguage } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { BuilderContext, useGraphic } from '../graphic/builder.ts';
import { useBrandColours } from './brandColours.ts';
import { linkableColours, linkColours } from './linkColours.ts';
import './styleTexts.ts';

const keys = { one: 'control.builder.colour.relink.one', other: 'control.builder.colour.relink' };

/** Makes colours of the graphic follow the theme whose colours they are. Nothing when there are none. */
export function LinkColoursKey() {
  // The part with the hooks on the graphic is mounted only where there is a builder, so it can be
  // placed outside one and shows nothing.
  return use(BuilderContext) && <Key />;
}

function Key() {
  const language = useLanguage();
  const builder = use(BuilderContext);
  const colours = Object.fromEntries(useBrandColours().map(({ key, colour }) => [key, colour]));
  // Counted anew from the draft, so the button goes away once nothing is left to link.
  const count = useGraphic((draft) => linkableColours(draft, colours));
  return (
    count > 0 && (
      <Button size="s" icon="link" onClick={() => builder?.change(linkColours(colours))}>
        {pluralText(language, count, keys)}
      </Button>
    )
  );
}

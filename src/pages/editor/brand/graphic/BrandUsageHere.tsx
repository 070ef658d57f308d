/*
 * Tells how much in the open graphic is fixed and offers to make it follow the look. brandUsage
 * supplies the count from the current draft, and withBrandColours makes the change that is passed
 * to the builder. After a change that went through, the count from before is kept to say how many
 * were converted.
 */
import { useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { pluralText } from '../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { useBrandKit } from '../../look/brandKit.ts';
import { brandUsage, withBrandColours } from './brandUsage.ts';
import './graphicBrandTexts.ts';
import './graphicBrand.css';

const fixedKeys = {
  one: 'control.studio.brand.usage.hereFixed.one',
  other: 'control.studio.brand.usage.hereFixed.other',
};
const doneKeys = {
  one: 'control.studio.brand.usage.hereDone.one',
  other: 'control.studio.brand.usage.hereDone.other',
};

/** Whether the open graphic changes with the look, and the key that makes it do so. */
export function BrandUsageHere() {
  const t = useTranslate();
  const language = useLanguage();
  const builder = useBuilder();
  const { colours } = useBrandKit();
  const fixed = useGraphic((draft) => brandUsage(draft).fixed);
  // Kept with the id of its graphic, so that the message isn't shown for another one opened later.
  const [converted, setConverted] = useState<{ readonly of: GraphicDoc['id']; readonly count: number }>();
  const id = useGraphic((draft) => draft.id);
  // Needs a count of 0 as well: when an undo brings fixed ones back, the warning and the button
  // return instead of this.
  const isDone = fixed === 0 && converted?.of === id;
  return (
    <PanelSection title={t('control.studio.brand.usage.here')}>
      <p className={`gb-note ${fixed > 0 ? 'warn' : ''}`} role="status">
        <Icon name={fixed > 0 ? 'alert-triangle' : 'check'} size={14} />
        {fixed > 0 ? pluralText(language, fixed, fixedKeys) : t('control.studio.brand.usage.hereFollows')}
      </p>
      {fixed > 0 && (
        <Button
          onClick={() => {
            // Here fixed is still the number from the render in which the key was pressed, so it
            // gives what there was before the change.
            if (builder.change(withBrandColours(colours))) setConverted({ of: id, count: fixed });
          }}
        >
          {t('control.studio.brand.usage.useBrand')}
        </Button>
      )}
      {isDone && (
        <p className="ui-section-hint" role="status">
          {pluralText(language, converted.count, doneKeys)}
        </p>
      )}
    </PanelSection>
  );
}

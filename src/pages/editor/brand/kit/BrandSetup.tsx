/*
 * Offers the first choices for a brand in a single column. The theme picker is exported on its own
 * as well, so it can stand without the other fields. Each part reads and edits the shared look
 * itself, which is why nothing is passed down between them.
 */
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { BrandFields } from '../BrandFields.tsx';
import { FontFields } from '../FontFields.tsx';
import { OwnColourRows } from './OwnColourRows.tsx';
import './kitTexts.ts';

/** The theme that draws whatever the look leaves open. */
export function LookStartFrom() {
  const t = useTranslate();
  const editor = useLookEditor();
  // A look without a base shows the recommended theme as chosen, but nothing is written to the
  // look until somebody picks one.
  const base = useLook((look) => look.base) ?? recommendedTheme;
  const title = t('control.te.guided.startFrom');
  return (
    <PanelSection title={title} hint={t('control.studio.look.startFromHint')}>
      <Select
        label={title}
        value={base}
        options={themeList.map(({ id, name }) => ({ value: id as string, label: name }))}
        onChange={(id) => editor.edit({ base: id }, 'base')}
      />
    </PanelSection>
  );
}

/** The brand in one step: what it starts from, its colours, its font, and who broadcasts. */
export function BrandSetup() {
  const t = useTranslate();
  return (
    <>
      <LookStartFrom />
      <PanelSection title={t('control.te.brandSetup.title')} hint={t('control.te.brandSetup.hint')}>
        <OwnColourRows />
      </PanelSection>
      <FontFields />
      <BrandFields />
    </>
  );
}

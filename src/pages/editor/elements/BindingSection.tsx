/*
 * Shows the name and present sample value of the one selected element's data binding.
 * `BindingSection` decides whether there is something to show, and `Shown` looks up the data point
 * and formats the sample. Anything else selected leads to a hint.
 */
import type { DataTextElement } from '#common/document/format/elements.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { bindingTopics } from '#common/domain/data/bindingTopics.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { formatOf } from '../../overlays/custom/elements/followOverlay.ts';
import { useTables } from '../data/customData.ts';
import { useListOfRow, useSelected } from '../graphic/useSelected.ts';
import { PreviewValues } from '../preview/race/PreviewValues.tsx';
import { sampleOf, useSampleContext } from '../values/samples.ts';
import { fieldName, subjectLabel } from '../values/valueNames.ts';
import './elementTexts.ts';

/**
 * Doubles as the list of supported types: an element that has a binding but no title here gets the
 * hint, just like one without a binding.
 */
const titles: Readonly<Record<string, string>> = {
  dataText: 'control.studio.data.shows.dataText',
  progress: 'control.studio.data.shows.progress',
  image: 'control.studio.data.shows.image',
  nationFlag: 'control.studio.data.shows.nationFlag',
};

/** What the selected element shows, and what that is now. */
export function BindingSection() {
  const t = useTranslate();
  const [element, ...others] = useSelected().elements;
  // Stays undefined for several selected elements, even if they share the same binding.
  const binding = element && others.length === 0 && 'binding' in element ? element.binding : undefined;
  const title = element && titles[element.type];
  if (!binding || !title)
    return <p className="ui-section-hint el-top">{t('control.studio.frame.data.empty')}</p>;
  return (
    <PanelSection title={t(title)}>
      <PreviewValues>
        <Shown binding={binding} text={element.type === 'dataText' ? element : undefined} />
      </PreviewValues>
      <p className="ui-section-hint">{t('control.studio.frame.data.selectedHint')}</p>
    </PanelSection>
  );
}

/**
 * A component of its own, so its hooks run beneath `PreviewValues` and are not called while there
 * is no binding.
 */
function Shown({ binding, text }: { binding: DataBinding; text: DataTextElement | undefined }) {
  const t = useTranslate();
  const tables = useTables();
  const context = useSampleContext(bindingTopics(binding), useListOfRow());
  // May find nothing for the bound scope and field; the value is then drawn as a dash.
  const point = findDataPoint(binding.scope, binding.field);
  // Stays undefined for progress, image and flag elements, so `sampleOf` gets format and decimals
  // for data texts alone.
  const form = text && { format: formatOf(text), decimals: text.decimals };
  return (
    <>
      <p className="el-bound">
        <Icon name="database" />
        <span>{subjectLabel(binding, t)}</span>
        <Icon name="chevron-right" size={12} />
        <b>{fieldName(binding, tables, t)}</b>
      </p>
      <p className="el-value">{point ? sampleOf(binding, point, context, t, form).text : '—'}</p>
    </>
  );
}

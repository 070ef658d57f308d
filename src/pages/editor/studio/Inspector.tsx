/*
 * Shows the settings of the selected elements as one column, narrowed twice: by the stored tier,
 * and by each section's own test of the selection. The topics that still have a section after that
 * yield both the chips and the groups below them, so each chip has a group to jump to. A press on
 * the canvas can take the same jump as a chip. The tier also reaches the sections themselves,
 * through a context that is true while it is 'basic'.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { useStoredState } from '../../core/storage/useStoredState.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Chip } from '../../core/ui/Chip.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { type CanvasPress, onCanvasPress } from '../graphic/canvasPress.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { FewSettingsContext } from '../style/FewSettingsContext.ts';
import { useElementName } from '../values/useElementName.ts';
import { InspectorSections } from './InspectorSections.tsx';
import { keepAtTop } from './keepAtTop.ts';
import { RowPath } from './RowPath.tsx';
import { inspectorSections, type SettingsTopic, settingsTopics } from './sections.ts';
import './studioTexts.ts';
import './settings.css';

const tiers = ['basic', 'advanced'] as const;
type Tier = (typeof tiers)[number];
/**
 * Anything stored but 'advanced' reads as 'basic', and so does null when nothing is stored yet;
 * the tier thus has one of the two values the segments offer.
 */
const readTier = (stored: string | null): Tier => (stored === 'advanced' ? stored : 'basic');

/** The same settings as a column beside the canvas, for the classic frame: first the usual ones, on demand all. */
export function Inspector() {
  const t = useTranslate();
  const nameOf = useElementName();
  const selected = useSelected();
  const column = useRef<HTMLDivElement>(null);
  const [tier, setTier] = useStoredState<Tier>('qor.editor.inspectorTier', readTier, String);
  const [element, ...others] = selected.elements;
  const sections = inspectorSections.filter(
    ({ advanced, shows }) => (tier === 'advanced' || !advanced) && shows(selected),
  );
  // The order comes from settingsTopics, not from the sections. A topic whose sections were all
  // filtered out loses its chip and its group together.
  const topics = settingsTopics.filter((topic) => sections.some((section) => section.topic === topic));
  const jump = (topic: SettingsTopic) => {
    // Searched within this column only, so an equal data-topic elsewhere on the page is not hit.
    // Without a match nothing moves.
    const group = column.current?.querySelector(`[data-topic="${topic}"]`);
    if (group) keepAtTop(group);
  };
  // An effect event sees the selection of the latest render, although the subscription below is
  // made once. A plain function there would go on comparing with the element of the first render.
  const showValue = useEffectEvent(({ kind, element: pressed }: CanvasPress) => {
    // Compared by id, so two objects that stand for the same element still match. With several
    // selected only the first one counts.
    if (kind === 'open' && pressed && element?.id === pressed.id && element.type === 'dataText')
      jump('content');
  });
  useEffect(() => onCanvasPress(showValue), []);
  return (
    <div ref={column} className="studio-settings">
      <Segments
        label={t('control.builder.inspector.tier')}
        value={tier}
        choices={tiers.map((value) => ({ value, label: t(`control.builder.inspector.tier.${value}`) }))}
        onChange={setTier}
      />
      {element ? (
        <p className="studio-subject">
          <b className="ui-cut">
            {others.length > 0
              ? t('control.builder.inspector.multiSelectedLayers', { count: selected.elements.length })
              : nameOf(element)}
          </b>
        </p>
      ) : (
        <Empty icon="pencil" fact={t('control.builder.inspector.empty')} />
      )}
      <nav className="studio-topics full" aria-label={t('control.studio.allSettings.topicsAria')}>
        {topics.map((topic) => (
          <Chip key={topic} onPress={() => jump(topic)}>
            {t(`control.studio.allSettings.topic.${topic}`)}
          </Chip>
        ))}
      </nav>
      <RowPath />
      <FewSettingsContext value={tier === 'basic'}>
        {topics.map((topic) => (
          <section key={topic} className="studio-topic" data-topic={topic}>
            <InspectorSections sections={sections.filter((section) => section.topic === topic)} />
          </section>
        ))}
      </FewSettingsContext>
    </div>
  );
}

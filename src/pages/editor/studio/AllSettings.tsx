/*
 * Draws the settings of the current selection, either as a short list of essentials or in full,
 * grouped by topic. The selection decides which sections show, and the sections decide which
 * topics are offered as chips. A chip or a request from outside switches to the full list and sets
 * a goal; once that list is drawn, an effect finds the topic's group by its data-topic attribute
 * and brings it to the top. The choice between short and full outlives the component in a module
 * variable. An opened list row with nothing chosen in it gets a hint and a way out instead.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Chip } from '../../core/ui/Chip.tsx';
import { GroupTitleContext } from '../../core/ui/GroupTitleContext.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { typeInfo } from '../doc/typeInfo.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { type Selected, useSelected } from '../graphic/useSelected.ts';
import { offeredPanels, openStudioPanel } from '../state/panels.ts';
import { useElementName } from '../values/useElementName.ts';
import { Essentials } from './Essentials.tsx';
import { InspectorSections } from './InspectorSections.tsx';
import { keepAtTop } from './keepAtTop.ts';
import type { PanelProps } from './panels.ts';
import { RowPath } from './RowPath.tsx';
import { inspectorSections, type SettingsTopic, settingsTopics } from './sections.ts';
import './settings.css';

/** Whoever wants everything of one element wants it of the next one, too, also when another panel stood there between. */
let wantsAll = false;

/** Of what is selected: first what is changed most, then everything. */
export function AllSettings({ request }: Pick<PanelProps, 'request'>) {
  const t = useTranslate();
  const selected = useSelected();
  const panel = useRef<HTMLDivElement>(null);
  // Read only when the component mounts; from then on the state leads, and setFull writes the
  // choice back for the next mount.
  const [isFull, showAll] = useState(wantsAll);
  const setFull = (on: boolean) => {
    wantsAll = on;
    showAll(on);
  };
  /** Another record each time that somebody wants to be taken there. */
  const [goal, setGoal] = useState<{ readonly topic: SettingsTopic } | null>(null);
  // Starts undefined, so a request that is there at mount is taken up in the first render, too.
  const [lastRequest, setLastRequest] = useState<typeof request>();
  // Compared by identity during render, not in an effect: the full list is then drawn at once,
  // without the short one showing first. Storing the request before anything else ends the repeat.
  // A new record with the same tab counts as a new request.
  if (request !== lastRequest) {
    setLastRequest(request);
    const topic = settingsTopics.find((known) => known === request?.tab);
    if (topic) {
      // Not setFull: being led to a topic opens the full list here, but doesn't change what the
      // next mount starts with.
      showAll(true);
      setGoal({ topic });
    }
  }
  // Runs after the groups are in the page, which is why the goal is state and not a direct call.
  // What keepAtTop returns serves as the cleanup, so a new goal or an unmount ends the previous
  // one. A topic without sections for this selection has no group, and nothing happens.
  useEffect(() => {
    const group = goal && panel.current?.querySelector(`[data-topic="${goal.topic}"]`);
    return group ? keepAtTop(group) : undefined;
  }, [goal]);

  const sections = inspectorSections.filter(({ shows }) => shows(selected));
  // Keeps the order of settingsTopics and drops topics that would be empty, so each chip has a
  // group to lead to.
  const topics = settingsTopics.filter((topic) => sections.some((section) => section.topic === topic));
  // False when there are no topics, which also hides the hint above it in the short view.
  const find = topics.length > 0 && (
    <nav
      className={`studio-topics ${isFull ? 'full' : ''}`}
      aria-label={t(isFull ? 'control.studio.allSettings.topicsAria' : 'control.studio.allSettings.find')}
    >
      {topics.map((topic) => (
        <Chip
          key={topic}
          onPress={() => {
            // The groups exist only in the full list, so it has to open along with the goal. The
            // goal is a new object each time: pressing the same chip again scrolls again.
            setFull(true);
            setGoal({ topic });
          }}
        >
          {t(`control.studio.allSettings.topic.${topic}`)}
        </Chip>
      ))}
    </nav>
  );
  // Stands below all hooks, since their order has to be the same in every render.
  if (selected.inRow && selected.elements.length === 0) return <OpenRow />;
  const isSingle = selected.elements.length === 1;
  return (
    <div ref={panel} className="studio-settings">
      <Subject selected={selected} />
      <RowPath />
      {isFull ? (
        <>
          <div className="studio-links">
            <button type="button" className="studio-link" onClick={() => setFull(false)}>
              {t('control.studio.allSettings.showFewer')}
            </button>
            {isSingle && offeredPanels.get().includes('options') && (
              <button
                type="button"
                className="studio-link"
                onClick={() => openStudioPanel('options', 'manage')}
              >
                {t('control.studio.quick.allSettingsAdd')}
              </button>
            )}
          </div>
          {find}
          {selected.elements.length > 1 && (
            <p className="ui-section-hint">
              {t('control.builder.inspector.multiEditing', { count: selected.elements.length })}
            </p>
          )}
          {topics.map((topic) => (
            <TopicGroup key={topic} topic={topic}>
              <InspectorSections sections={sections.filter((section) => section.topic === topic)} />
            </TopicGroup>
          ))}
        </>
      ) : (
        <>
          {find && <p className="ui-section-hint">{t('control.studio.allSettings.find')}</p>}
          {find}
          <Essentials selected={selected} />
          <div className="studio-more">
            <Button onClick={() => setFull(true)}>{t('control.studio.allSettings.showAll')}</Button>
            <p className="ui-section-hint">{t('control.studio.allSettings.showAllHint')}</p>
          </div>
        </>
      )}
    </div>
  );
}

/** The row of a list is edited, and nothing in it chosen yet. */
function OpenRow() {
  const t = useTranslate();
  const builder = useBuilder();
  // The list whose row is open. Selecting it is how the button below leaves the row; without an id
  // the button does nothing.
  const listId = useGraphic((_, { selection }) => selection.listId);
  return (
    <div className="studio-settings">
      <p className="studio-subject">
        <Icon name="list-details" />
        <b>{t('control.studio.allSettings.row')}</b>
      </p>
      <p className="ui-section-hint">{t('control.studio.allSettings.rowHint')}</p>
      <div className="studio-links">
        <button type="button" className="studio-link" onClick={() => listId && builder.select([listId])}>
          {t('control.studio.allSettings.leaveRow')}
        </button>
      </div>
    </div>
  );
}

/** What all of this is about. */
function Subject({ selected: { elements } }: { selected: Selected }) {
  const t = useTranslate();
  const nameOf = useElementName();
  // No first element means that nothing is selected, and the settings are about the whole graphic.
  // With three selected, others holds two and the line gives the count of three instead of a name.
  const [element, ...others] = elements;
  if (!element) {
    return (
      <>
        <p className="studio-subject">
          <Icon name="layout-2" />
          <b>{t('control.studio.allSettings.wholeGraphic')}</b>
        </p>
        <p className="ui-section-hint">{t('control.studio.allSettings.pressToSelect')}</p>
      </>
    );
  }
  return (
    <p className="studio-subject">
      <Icon name={others.length > 0 ? 'stack-2' : typeInfo(element.type).icon} />
      <b className="ui-cut">
        {others.length > 0
          ? t('control.builder.inspector.multiSelectedLayers', { count: elements.length })
          : nameOf(element)}
      </b>
    </p>
  );
}

/**
 * The data-topic attribute is what the effect in AllSettings searches for; renaming it here alone
 * would break the jump to a topic. The title also goes to the sections inside through the context.
 */
function TopicGroup({ topic, children }: { topic: SettingsTopic; children: ReactNode }) {
  const t = useTranslate();
  const title = t(`control.studio.allSettings.topic.${topic}`);
  return (
    <section className="studio-topic" aria-label={title} data-topic={topic}>
      <h3>{title}</h3>
      <GroupTitleContext value={title}>{children}</GroupTitleContext>
    </section>
  );
}

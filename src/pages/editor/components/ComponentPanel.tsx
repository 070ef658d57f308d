/*
 * Shows the settings of the group that holds something selected. Without such a group it gives a
 * hint, for a plain group the way to make a component of it, and for a component its options,
 * properties and versions. `Instance` and `VersionsSection` are tied by `spread`: a version saved
 * below is handed up and opens the update of the other graphics above.
 */
import { useState } from 'react';
import type { ElementGroup } from '#common/document/format/document.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import type { SavedTemplate } from '../graphic/myTemplates.ts';
import { GroupComponent } from './GroupComponent.tsx';
import { saveComponent, saveErrorKey, stateOf, useLibrary } from './library.ts';
import { OptionsSection } from './OptionsSection.tsx';
import { PropertiesSection } from './properties/PropertiesSection.tsx';
import { UpdateEverywhere } from './UpdateEverywhere.tsx';
import './componentTexts.ts';

/** The component of which something is selected: its options and properties, and how its versions reach all graphics. */
export function ComponentPanel() {
  const t = useTranslate();
  // One selected element is enough. Where the selection touches several groups, the first in the
  // document's order wins: with A holding 1 and 2, B holding 3, and 3 and 2 selected, A is shown.
  const group = useGraphic(({ groups = [] }, { selection: { ids } }) =>
    groups.find(({ elementIds }) => elementIds.some((id) => ids.includes(id))),
  );
  if (!group) return <p className="ui-section-hint">{t('control.studio.component.empty')}</p>;
  if (!group.component)
    return (
      <PanelSection title={group.name} hint={t('control.studio.component.plainGroup')}>
        <GroupComponent group={group} />
      </PanelSection>
    );
  // The key starts `Instance` afresh for another group; otherwise a version being spread for the
  // last one would stay open here.
  return <Instance key={group.id} group={group} />;
}

function Instance({ group }: { group: ElementGroup }) {
  const t = useTranslate();
  const library = useLibrary();
  // `record` can be missing from the library. Then the hint says so and the options and versions
  // are left out, while the properties still show and have to cope without it.
  const { record, head, isLatest } = stateOf(group, library);
  /** The version that goes to all graphics. */
  const [spread, setSpread] = useState<SavedTemplate | null>(null);
  // `spread` holds a record of its own instead of following `head`, so the running update keeps
  // its version even if the library gets a newer one. While it is set, the button that starts it
  // is hidden; its id as key makes a newly saved version begin with a new plan.
  return (
    <>
      <PanelSection
        title={group.name}
        hint={
          record
            ? !isLatest && t('control.studio.component.newerVersion')
            : t('control.studio.component.sourceMissing')
        }
      >
        {head && !isLatest && !spread && (
          <Button size="s" icon="refresh" onClick={() => setSpread(head)}>
            {t('control.studio.component.updateEverywhere')}
          </Button>
        )}
      </PanelSection>
      {spread && <UpdateEverywhere key={spread.id} record={spread} onClose={() => setSpread(null)} />}
      {record && <OptionsSection group={group} record={record} />}
      <PropertiesSection group={group} record={record} />
      {record && <VersionsSection group={group} onSaved={setSpread} />}
    </>
  );
}

interface VersionsProps {
  group: ElementGroup;
  /**
   * Gets the version just saved, and isn't called after a failure.
   */
  onSaved: (record: SavedTemplate) => void;
}

function VersionsSection({ group, onSaved }: VersionsProps) {
  const t = useTranslate();
  const builder = useBuilder();
  const { isLatest, isOwn } = stateOf(group, useLibrary());
  const [isSaving, setSaving] = useState(false);
  const [failed, setFailed] = useState<string | null>(null);
  // An undefined variant is the normal look. While an option is shown, saving is disabled and the
  // hint changes to the one for that case.
  const showsOption = group.component?.variant !== undefined;
  async function save() {
    setSaving(true);
    setFailed(null);
    // False asks for another version of the same component, not for a new component. That is why
    // the button also needs the group to be on the latest version and the component to be one's
    // own.
    const answer = await saveComponent(builder, group.id, false);
    setSaving(false);
    if (answer.ok) onSaved(answer.record);
    else setFailed(saveErrorKey(answer.error));
  }
  return (
    <PanelSection
      title={t('control.studio.component.versions')}
      hint={t(`control.studio.component.${showsOption ? 'saveOnNormal' : 'versionsHint'}`)}
    >
      <Button
        size="s"
        icon="device-floppy"
        busy={isSaving}
        disabled={!isLatest || !isOwn || showsOption}
        onClick={() => void save()}
      >
        {t('control.studio.component.saveVersion')}
      </Button>
      {failed && (
        <p role="alert" className="ui-section-hint">
          {t(failed)}
        </p>
      )}
    </PanelSection>
  );
}

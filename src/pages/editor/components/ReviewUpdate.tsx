/*
 * Lets somebody move several groups to another version of their component, after showing for each
 * how many layers that touches. The checks fill `skipped` and `keeps`; from these `update` builds
 * one edit for the builder, which covers all chosen groups or none. The panel closes after a
 * change that was taken, and stays open after a refused one.
 */
import { useState } from 'react';
import type { ElementGroup } from '#common/document/format/document.ts';
import { componentGroupOf } from '#common/document/groups/components.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import type { Edit } from '../doc/edit.ts';
import { useBuilder } from '../graphic/builder.ts';
import type { SavedTemplate } from '../graphic/myTemplates.ts';
import { useLibrary } from './library.ts';
import { followVersion } from './model/edits.ts';

interface Props {
  /** The version that they are to follow. */
  record: SavedTemplate;
  /**
   * Shown in this order, with the number after the name telling groups of the same name apart.
   */
  groups: readonly ElementGroup[];
  onClose: () => void;
}

/** Says what another version changes, and changes the chosen groups together. */
export function ReviewUpdate({ record, groups, onClose }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const { records } = useLibrary();
  // Holds those left out, not those chosen, so a group that joins the list later starts out
  // checked.
  const [skipped, setSkipped] = useState<ReadonlySet<string>>(new Set());
  // Applies to all chosen groups alike; both are kept unless somebody unchecks them.
  const [keeps, setKeeps] = useState({ texts: true, values: true });
  const chosen = groups.filter(({ id }) => !skipped.has(id));
  // One edit for all groups, so the builder gets a single change however many are chosen.
  const update: Edit = (doc, selection) => {
    // Each round works on the result of the one before. Starting from `doc` every time would lose
    // all groups but the last.
    let next = doc;
    for (const { id, component } of chosen) {
      // The version that the group has followed until now. The library may no longer have it; then
      // it is left out of the options altogether.
      const followed = records.find((one) => one.id === component?.revisionId);
      const edited = followVersion(id, { record, keeps, ...(followed && { followed }) })(next, selection);
      // One refusal ends the whole edit. Groups already done exist only in `next`, which is
      // dropped, so the document stays as it was.
      if ('refused' in edited) return edited;
      // An edit answers with a document or with an object that holds one; the next round needs the
      // bare document.
      next = 'doc' in edited ? edited.doc : edited;
    }
    return next;
  };
  return (
    <section
      className="cmp-review"
      aria-label={t('control.builder.components.reviewAriaLabel', { name: record.name })}
    >
      <b>{t('control.builder.components.reviewTitle', { name: record.name })}</b>
      <p className="ui-section-hint">{t('control.builder.components.reviewHelp')}</p>
      {groups.map((group, index) => (
        <Check
          key={group.id}
          checked={!skipped.has(group.id)}
          onChange={(on) =>
            setSkipped(new Set(on ? [...skipped].filter((id) => id !== group.id) : [...skipped, group.id]))
          }
        >
          {`${group.name} (${index + 1})`}
          <small>{t('control.builder.components.updateSummary', changesOf(group, record))}</small>
        </Check>
      ))}
      <Check checked={keeps.texts} onChange={(texts) => setKeeps({ ...keeps, texts })}>
        {t('control.builder.components.keepText')}
      </Check>
      <Check checked={keeps.values} onChange={(values) => setKeeps({ ...keeps, values })}>
        {t('control.builder.components.keepBindings')}
      </Check>
      <p className="ui-section-hint">{t('control.builder.components.removalNote')}</p>
      <div className="cmp-keys">
        <Button
          size="s"
          disabled={chosen.length === 0}
          onClick={() => {
            // A refused change leaves the panel and its checks in place.
            if (builder.change(update)) onClose();
          }}
        >
          {chosen.length === 1
            ? t('control.builder.components.updateOne')
            : t('control.builder.components.updateMany', { count: chosen.length })}
        </Button>
        <Button size="s" kind="quiet" onClick={onClose}>
          {t('control.builder.components.cancelUpdate')}
        </Button>
      </div>
    </section>
  );
}

/** How many layers stay, come and go. */
function changesOf({ component }: ElementGroup, record: SavedTemplate) {
  // A group without a component gives an empty set, and so counts no layers.
  const now = new Set(component?.slots.map(({ slotId }) => slotId));
  const next = new Set(componentGroupOf(record)?.component.slots.map(({ slotId }) => slotId));
  const updated = [...next].filter((slot) => now.has(slot)).length;
  // Slots are matched by id. With a, b and c now and b, c, d and e next, two are updated, 4 - 2 =
  // 2 are added and 3 - 2 = 1 is removed.
  return { updated, added: next.size - updated, removed: now.size - updated };
}

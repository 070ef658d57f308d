/*
 * Saves a group as a component and, once it is linked to one, offers a new version, the update to
 * the latest and the detaching. What is offered follows from `stateOf`, which compares the group
 * with the library at each render. Saving goes through `saveComponent` and reports in the line at
 * the end; updating and detaching are changes to the open graphic through the builder.
 */
import { useState } from 'react';
import type { ElementGroup } from '#common/document/format/document.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { useBuilder } from '../graphic/builder.ts';
import { saveComponent, saveErrorKey, stateOf, useLibrary } from './library.ts';
import { detachGroup } from './model/save.ts';
import { ReviewUpdate } from './ReviewUpdate.tsx';
import './componentTexts.ts';

/** Makes a component of a group, and tells whether it follows the latest version of one. */
export function GroupComponent({ group }: { group: ElementGroup }) {
  const t = useTranslate();
  const builder = useBuilder();
  // `head` is the newest version that the library has, and may be missing. The three together
  // decide which buttons show and which are disabled.
  const { head, isLatest, isOwn } = stateOf(group, useLibrary());
  const [isSaving, setSaving] = useState(false);
  const [isReviewing, setReviewing] = useState(false);
  // The key of a text, for success and failure alike. The status line stays in the page while this
  // is null, so that screen readers notice when words appear in it.
  const [said, setSaid] = useState<string | null>(null);
  // A plain group has no `component`; it gets the one button that makes it a component.
  const isLinked = group.component !== undefined;
  // Without a head there is nothing to compare with, so that case comes first. It is worked out
  // for a plain group too, but shown for linked ones only.
  const standing = head ? (isLatest ? 'pinnedLatest' : 'updateAvailable') : 'sourceUnavailable';

  async function save(isNew: boolean) {
    setSaving(true);
    setSaid(null);
    // True makes a separate component and is open to every group; false adds a version to the
    // linked one, which the button allows only from the latest version of one's own component.
    const answer = await saveComponent(builder, group.id, isNew);
    setSaving(false);
    // Both branches give a full key, which the status line translates as it is.
    setSaid(answer.ok ? 'control.builder.components.versionSaved' : saveErrorKey(answer.error));
  }
  return (
    <section
      className="cmp-group"
      aria-label={t('control.builder.components.forAriaLabel', { name: group.name })}
    >
      {isLinked && (
        <p className="ui-section-hint">
          {t(`control.builder.components.${standing}`)}
          {head && !isOwn && ` ${t('control.builder.components.fromImportedPack')}`}
        </p>
      )}
      <div className="cmp-keys">
        <Button size="s" icon="components" busy={isSaving} onClick={() => void save(true)}>
          {t(`control.builder.components.${isLinked ? 'saveNewComponent' : 'saveAsComponent'}`)}
        </Button>
        {isLinked && (
          <>
            <Button
              size="s"
              icon="device-floppy"
              disabled={isSaving || !isLatest || !isOwn}
              onClick={() => void save(false)}
            >
              {t('control.builder.components.saveNewVersion')}
            </Button>
            {head && !isLatest && (
              <Button size="s" icon="refresh" on={isReviewing} onClick={() => setReviewing(!isReviewing)}>
                {t('control.builder.components.reviewUpdate')}
              </Button>
            )}
            <Button
              size="s"
              icon="unlink"
              onClick={() => {
                // `isReviewing` would otherwise outlive the link and stay true in this component
                // after the group has been detached.
                setReviewing(false);
                builder.change(detachGroup(group.id));
              }}
            >
              {t('control.builder.components.detach')}
            </Button>
          </>
        )}
      </div>
      {isReviewing && head && !isLatest && (
        <ReviewUpdate record={head} groups={[group]} onClose={() => setReviewing(false)} />
      )}
      <p role="status" className="ui-section-hint">
        {said && t(said)}
      </p>
    </section>
  );
}

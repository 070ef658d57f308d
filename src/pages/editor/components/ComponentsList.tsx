/*
 * Lists the library's components, one card for each source, and lets somebody search, insert,
 * update or remove them. `ComponentsList` reduces the flat list of saved versions to the newest of
 * each source; `ComponentCard` gathers the versions again from the same records. What a card
 * shows, inserts and compares with the graphic hangs on the version picked in it. Removing works
 * on the server and then reloads the shared library, from which the list is drawn anew.
 */
import { useEffect, useState } from 'react';
import { revisionsOf } from '#common/document/groups/components.ts';
import { matchesSearch } from '#common/lib/searchText.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { editorApi } from '../api/editorApi.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { canvasPlace } from '../graphic/canvasPlace.ts';
import { reloadTemplates, type SavedTemplate } from '../graphic/myTemplates.ts';
import { revealSelected } from '../graphic/useAddElements.ts';
import { GraphicThumbnail } from '../preview/GraphicThumbnail.tsx';
import { headOf, sourceOf, useLibrary } from './library.ts';
import { staleGroups } from './model/everywhere.ts';
import { insertComponent } from './model/save.ts';
import { ReviewUpdate } from './ReviewUpdate.tsx';
import './componentTexts.ts';

/** All components that there are, to be brought into the graphic. */
export function ComponentsList() {
  const t = useTranslate();
  const { records, ownIds } = useLibrary();
  const [search, setSearch] = useState('');
  // The set leaves one entry per source, and a source without a head drops out through the empty
  // array. Five records from two sources give at most two cards.
  const heads = [...new Set(records.map(sourceOf))].flatMap((source) => headOf(source, records) ?? []);
  // The order of `heads` is kept, so the best match is simply the first that fits the search.
  const found = heads.filter(({ name }) => matchesSearch(search, name));
  return (
    <PanelSection
      title={t('control.builder.components.summary', { count: heads.length })}
      hint={t(`control.builder.components.${heads.length === 0 ? 'empty' : 'help'}`)}
      end={
        <Button
          size="s"
          kind="quiet"
          icon="refresh"
          label={t('control.builder.components.refresh')}
          onClick={() => void reloadTemplates()}
        />
      }
    >
      {heads.length > 0 && (
        <SearchField
          label={t('control.builder.components.searchAriaLabel')}
          value={search}
          onChange={setSearch}
          wide
          picks={found.length > 0}
        />
      )}
      {found.map((head, index) => (
        <ComponentCard
          key={sourceOf(head)}
          head={head}
          records={records}
          isOwn={ownIds.has(head.id)}
          isBest={search.trim() !== '' && index === 0}
        />
      ))}
    </PanelSection>
  );
}

interface CardProps {
  head: SavedTemplate;
  /**
   * The whole library, not just this component's versions; the card picks out its own.
   */
  records: readonly SavedTemplate[];
  /**
   * Judged by the newest version. Removal is offered for one's own components alone.
   */
  isOwn: boolean;
  /** Of those that were searched for: Enter adds it. */
  isBest: boolean;
}

function ComponentCard({ head, records, isOwn, isBest }: CardProps) {
  const t = useTranslate();
  const builder = useBuilder();
  const locale = useFormatLocale();
  const [isOpen, setOpen] = useState(false);
  // Opens the card when it becomes the best match and closes it when it stops being that. In
  // between, opening and closing by hand holds, since the effect runs again only when `isBest`
  // changes.
  useEffect(() => setOpen(isBest), [isBest]);
  // Null stands for the newest version.
  const [picked, setPicked] = useState<string | null>(null);
  const [isReviewing, setReviewing] = useState(false);
  const [removal, setRemoval] = useState<'asked' | 'runs' | null>(null);
  const [failed, setFailed] = useState<string | null>(null);
  const { name } = head;
  const versions = revisionsOf(sourceOf(head) ?? '', records);
  // Falls back to the newest also when the picked version has since gone from the library.
  const shown = versions.find(({ id }) => id === picked) ?? head;
  // Measured against the version shown, so picking another one can change which groups are offered
  // for updating.
  const stale = useGraphic((draft) => staleGroups(draft, shown));
  // A missing time comes out as empty text and an unreadable one as it was stored; formatting it
  // would give 'Invalid Date'.
  const dateOf = ({ createdAt = '' }: SavedTemplate) =>
    Number.isNaN(Date.parse(createdAt))
      ? createdAt
      : new Date(createdAt).toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short' });

  /** The newest first: what is left can still be used. */
  function insert() {
    // Read at the click, so the component goes by the selection and the canvas as they are then.
    const { listId } = builder.get().selection;
    // The selection is brought into view only if the builder took the change.
    if (builder.change(insertComponent(shown, listId, canvasPlace.get()))) revealSelected(builder);
  }

  async function remove() {
    // Keeps the dialog open and busy while the versions go one by one; null would close it.
    setRemoval('runs');
    setFailed(null);
    // Sorts a copy, as `sort` would reorder `versions` itself. The stored times are compared as
    // text in falling order, so versions without a time come last and are the last to go.
    const newestFirst = [...versions].sort((a, b) => (b.createdAt ?? '').localeCompare(a.createdAt ?? ''));
    // One request after the other, ending at the first failure. If the third of four fails, the
    // two newest are gone and the two oldest remain.
    for (const { id } of newestFirst) {
      const answer = await editorApi.deleteMyTemplate(id);
      if (answer.ok) continue;
      // An unreachable server has its own text; other errors say that the removal stopped partway.
      setFailed(answer.error === 'network' ? 'removeUnreachable' : 'removePartialError');
      break;
    }
    setRemoval(null);
    // Also after a failure, since some versions may be gone by then.
    await reloadTemplates();
  }
  // Builds the key of the title from two choices: one's own component with one version gives
  // 'headSummary', an imported one with three gives 'headSummaryImportedPlural'.
  const kind = `headSummary${isOwn ? '' : 'Imported'}${versions.length === 1 ? '' : 'Plural'}`;
  return (
    <Disclosure
      title={t(`control.builder.components.${kind}`, { name, count: versions.length })}
      hint={!isOwn && t('control.builder.components.importedNote')}
      open={isOpen}
      onToggle={setOpen}
    >
      <div className="cmp-picture">
        <GraphicThumbnail
          graphic={shown.def}
          label={t('control.builder.components.previewAriaLabel', { name })}
        />
      </div>
      {versions.length > 1 && (
        <Select
          size="s"
          label={t('control.builder.components.savedVersionLabel')}
          value={shown.id}
          options={versions.map((version) => ({
            value: version.id,
            label:
              version.id === head.id
                ? t('control.builder.components.latestOption', { date: dateOf(version) })
                : dateOf(version),
          }))}
          onChange={(id) => {
            setPicked(id);
            // An open review speaks of the version picked before, so it closes and has to be asked
            // for again.
            setReviewing(false);
          }}
        />
      )}
      <div className="cmp-keys">
        <Button
          size="s"
          icon="plus"
          aria-label={t('control.builder.components.insert', { name })}
          data-choice=""
          onClick={insert}
        >
          {t('control.builder.components.insertShort')}
        </Button>
        {stale.length > 0 && (
          <Button size="s" icon="refresh" on={isReviewing} onClick={() => setReviewing(!isReviewing)}>
            {stale.length === 1
              ? t('control.builder.components.reviewOne')
              : t('control.builder.components.reviewMany', { count: stale.length })}
          </Button>
        )}
        {isOwn && (
          <Button size="s" icon="trash" onClick={() => setRemoval('asked')}>
            {t('control.builder.components.removeFromLibrary')}
          </Button>
        )}
      </div>
      {isReviewing && stale.length > 0 && (
        <ReviewUpdate key={shown.id} record={shown} groups={stale} onClose={() => setReviewing(false)} />
      )}
      {removal && (
        <ConfirmDialog
          title={t('control.builder.components.removeTitle', { name })}
          text={t(
            `control.builder.components.${versions.length === 1 ? 'removeConfirmOne' : 'removeConfirm'}`,
            {
              count: versions.length,
            },
          )}
          confirmWords={t('control.builder.components.remove')}
          busy={removal === 'runs'}
          onConfirm={() => void remove()}
          onCancel={() => setRemoval(null)}
        />
      )}
      {failed && (
        <p role="alert" className="ui-section-hint">
          {t(`control.builder.components.${failed}`)}
        </p>
      )}
    </Disclosure>
  );
}

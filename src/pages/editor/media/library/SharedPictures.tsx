/*
 * Draws the panel of pictures that all graphics share, and the form that keeps a new picture or a
 * next version there. The list, the busy flag and the last error come from the mediaLibrary store,
 * while the form's texts and its picture are local state. A picture enters the form through the
 * prop, a chosen file or an item's edit; all three meet in pending, whose id tells a next version
 * from a new picture. Saving hands pending to changeMediaLibrary and empties the form after a true
 * answer, so what was typed survives a refusal.
 */
import { useContext, useEffect, useRef, useState } from 'react';
import { type LibraryItem, mediaLibraryLimits as limits } from '#common/domain/mediaLibrary.ts';
import { matchesSearch } from '#common/lib/searchText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Empty, Loading } from '../../../core/ui/Empty.tsx';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { SearchField } from '../../../core/ui/SearchField.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { useFileReading } from '../../../core/ui/useFileReading.ts';
import { BuilderContext } from '../../graphic/builder.ts';
import { notify } from '../../state/notice.ts';
import { useStore } from '../../state/store.ts';
import { checkImageFile, pictureTypes } from '../checkImageFile.ts';
import { titleOfFile } from '../useAddPicture.ts';
import { changeMediaLibrary, loadMediaLibrary, mediaLibrary } from './mediaLibrary.ts';
import { SharedPicture } from './SharedPicture.tsx';
import '../mediaTexts.ts';
import '../media.css';

export interface SharedFirst {
  readonly dataUrl: string;
  readonly name: string;
}

interface Props {
  /** A picture that is to be kept there. */
  first?: SharedFirst;
}

/** What is about to be kept. */
interface Pending {
  readonly dataUrl: string;
  /** Whose next version it is; without it, it is a new picture. */
  readonly id?: string;
}

/** Pictures that all graphics share, with their versions. */
export function SharedPictures({ first }: Props) {
  const t = useTranslate();
  // errorFrom decides where an error is shown: one from loading stands at the top with a retry,
  // one from a change stands in the form, or below it when no form is open.
  const { state, imported, busy, error, errorFrom } = useStore(mediaLibrary, (view) => view);
  // The context is null where no graphic is being built; the pictures and the search field then
  // get isInGraphic as false.
  const isInGraphic = useContext(BuilderContext) !== null;
  const [query, setQuery] = useState('');
  // The prop counts at the first render alone: a later value of first doesn't reach the form.
  // Without an id it is kept as a new picture.
  const [pending, setPending] = useState<Pending | null>(first ? { dataUrl: first.dataUrl } : null);
  // Cut here because maxLength limits what is typed, not a value that is set by code.
  const [name, setName] = useState(first?.name.slice(0, limits.name) ?? '');
  const [tags, setTags] = useState('');
  const [status, setStatus] = useState('');
  const { isReading, read, stop } = useFileReading();
  // A load that is already running makes this call return at once, so several views can ask when
  // they appear.
  useEffect(() => void loadMediaLibrary(), []);
  const nameField = useRef<HTMLInputElement>(null);
  // The effect below depends on the picture and not on pending as a whole: the name field gets the
  // focus when another picture comes in, and typing a name or tags doesn't move it.
  const asked = pending?.dataUrl;
  useEffect(() => {
    if (asked !== undefined) nameField.current?.focus();
  }, [asked]);

  const take = async (file: File) => {
    setStatus('');
    // A refusal is told through notify and leaves the form as it was, with the picture it had
    // before.
    const answer = await read(checkImageFile(file));
    if (!answer.ok) return notify(answer.refused, answer.vars);
    // Spreading the former value keeps its id, so a file chosen while an item is edited becomes
    // that item's next version. When nothing was pending, spreading null adds nothing and the
    // picture is new.
    setPending((now) => ({ ...now, dataUrl: answer.image.dataUrl }));
    // A name that is already there stays; the file's title fills an empty field only.
    setName((now) => now || titleOfFile(file).slice(0, limits.name));
  };
  // Fills the form from an item, replacing whatever stood in it. A reading that still runs is
  // stopped first, because take would put its file into this item's form when the answer comes.
  const edit = (item: LibraryItem, isImported: boolean) => {
    stop();
    setStatus('');
    // Imported pictures can't be changed, so theirs go in without an id and saving makes a new
    // shared picture. Spreading false adds no key.
    setPending({ dataUrl: item.revisions.at(-1)?.dataUrl ?? '', ...(!isImported && { id: item.id }) });
    setName(item.name);
    setTags(item.tags.join(', '));
  };
  // Sends the form and waits. On false it stays open with all its values, and the reason, if there
  // is one, is read from the store.
  const save = async () => {
    if (!pending) return;
    // "sport, , live " becomes sport and live: each part is trimmed, and the empty ones are
    // dropped in the change below.
    const words = tags.split(',').map((tag) => tag.trim());
    // pending brings dataUrl, and id only for a next version; the revision the service expects is
    // added in changeMediaLibrary.
    const change = { type: 'save', ...pending, name: name.trim(), tags: words.filter(Boolean) } as const;
    if (!(await changeMediaLibrary(change))) return;
    clear();
    setStatus(t('control.builder.media.savedNote'));
  };
  // Leaves status alone, so save can set its note after this and the note outlives the form.
  const clear = () => {
    setPending(null);
    setName('');
    setTags('');
  };

  // Name and tags are searched as one text. The names are changed while unpacking because name and
  // tags are already the form's state.
  const isFound = ({ name: its, tags: ofIt }: LibraryItem) => matchesSearch(query, [its, ...ofIt].join(' '));
  const own = (state?.items ?? []).filter(isFound);
  const others = imported.filter(isFound);
  // True for an empty library as well as for a search without a match; NothingThere tells the two
  // apart by the query.
  const isBare = own.length + others.length === 0;
  return (
    <PanelSection
      title={t('control.builder.media.heading')}
      hint={t('control.builder.media.help')}
      end={
        <Button
          kind="quiet"
          size="s"
          icon="refresh"
          label={t('control.builder.media.refresh')}
          busy={busy}
          onClick={() => void loadMediaLibrary()}
        />
      }
    >
      {error && errorFrom === 'load' && (
        <Empty
          isError
          fact={errorText(error, t)}
          action={
            <Button size="s" onClick={() => void loadMediaLibrary()}>
              {t('control.studio.save.retry')}
            </Button>
          }
        >
          {t('control.panelState.onAirUnchanged')}
        </Empty>
      )}
      <div className="md-keys">
        <FileButton
          icon="photo-up"
          accept={pictureTypes}
          busy={isReading}
          onPick={([file]) => void take(file)}
        >
          {t(
            pending?.id ? 'control.builder.media.chooseReplacement' : 'control.builder.media.uploadToLibrary',
          )}
        </FileButton>
      </div>
      {pending && (
        <form
          className="md-form"
          aria-label={t(pending.id ? 'control.builder.media.editLegend' : 'control.builder.media.saveLegend')}
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and leave the page.
            event.preventDefault();
            void save();
          }}
        >
          <img src={pending.dataUrl} alt="" />
          <TextField
            ref={nameField}
            label={t('control.builder.media.name')}
            placeholder={t('control.builder.media.name')}
            maxLength={limits.name}
            value={name}
            onChange={setName}
            wide
          />
          <TextField
            label={t('control.builder.media.tags')}
            placeholder={t('control.builder.media.tagsPlaceholder')}
            value={tags}
            onChange={setTags}
            wide
          />
          <p className="ui-section-hint">{t('control.builder.media.versioningHelp')}</p>
          {error && errorFrom === 'change' && <Message>{errorText(error, t)}</Message>}
          <div className="md-pair">
            <Button type="submit" busy={busy} disabled={!state || name.trim() === ''}>
              {t('control.builder.media.saveToLibrary')}
            </Button>
            <Button
              kind="quiet"
              onClick={() => {
                // Stopped before the form is emptied, for the same reason as in edit: a late
                // answer would open it again.
                stop();
                clear();
              }}
            >
              {t('control.builder.media.cancelEdit')}
            </Button>
          </div>
        </form>
      )}
      {!pending && error && errorFrom === 'change' && <Message>{errorText(error, t)}</Message>}
      <p role="status" className="ui-section-hint">
        {status}
      </p>
      {(state?.items.length || imported.length) > 0 && (
        <SearchField
          label={t('control.builder.media.search')}
          value={query}
          onChange={setQuery}
          wide
          picks={isInGraphic && !isBare}
        />
      )}
      {busy && !state && <Loading />}
      {!busy && isBare && errorFrom !== 'load' && (
        <NothingThere query={query.trim()} onClear={() => setQuery('')} />
      )}
      <ul className="md-list">
        {[...own.map((item) => [item, false] as const), ...others.map((item) => [item, true] as const)].map(
          ([item, isImported]) => (
            <SharedPicture
              key={`${isImported} ${item.id}`}
              item={item}
              isImported={isImported}
              isInGraphic={isInGraphic}
              onEdit={() => edit(item, isImported)}
            />
          ),
        )}
      </ul>
    </PanelSection>
  );
}

/**
 * Two cases: with an empty query the library itself has nothing, otherwise the search found
 * nothing and can be cleared. The query comes in trimmed, so blanks count as empty.
 */
function NothingThere({ query, onClear }: { query: string; onClear: () => void }) {
  const t = useTranslate();
  if (query === '') return <Empty icon="photo" fact={t('control.builder.media.emptyLibrary')} />;
  return (
    <Empty
      icon="search"
      fact={t('control.builder.media.noMatches')}
      action={
        <Button size="s" onClick={onClear}>
          {t('control.panelState.clearSearch')}
        </Button>
      }
    />
  );
}

/** By the service's code; all others can't come from here, or mean a full or broken disk. */
const errors: Readonly<Record<string, string>> = {
  network: 'network',
  revision_conflict: 'conflict',
  item_missing: 'conflict',
  metadata_invalid: 'words',
  image_invalid: 'image',
  library_full: 'full',
  revision_limit: 'versions',
  library_too_large: 'space',
  store_unreadable: 'unreadable',
  studio_read_only: 'readOnly',
};

/**
 * Turns a code into its text: item_missing and revision_conflict both give the one that ends in
 * conflict, and a code that isn't listed gives fallback. All four limits go along each time, so a
 * text can name whichever it needs.
 */
function errorText(code: string, t: Translate): string {
  const { items, revisions, tags, tag } = limits;
  return t(`control.builder.media.error.${errors[code] ?? 'fallback'}`, { items, revisions, tags, tag });
}

/*
 * Shows the open graphic with its name, copy and delete keys, and the list of begun drafts,
 * together or each alone. Both parts hand a graphic to be deleted up to one shared dialog, which
 * alone starts the deletion. The designs store supplies the lists, the builder holds the open
 * graphic, and going to another graphic runs through goTo once the server has answered.
 */
import { useEffect, useState } from 'react';
import { asNewGraphic } from '#common/document/asNewGraphic.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { uniqueDesignName } from '#common/document/uniqueDesignName.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Empty, Loading } from '../../core/ui/Empty.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { serverReachable } from '../api/studioAccess.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { designs, discardDraft, reloadDesigns, saveCopy } from '../graphic/designs.ts';
import { goTo } from '../state/intent.ts';
import { notify } from '../state/notice.ts';
import { openStudioPanel } from '../state/panels.ts';
import { useStore } from '../state/store.ts';
import { newestFirst } from './newestFirst.ts';
import './templateTexts.ts';
import './templates.css';

/** What is open, and the other graphics that the operator has begun. */
export const DesignsPanel = () => <Designs />;
/**
 * "only" names the part that stays: "this" drops the list of drafts, "others" drops the open
 * graphic, and without it both are drawn.
 */
export const ThisDesignPanel = () => <Designs only="this" />;
export const DraftsPanel = () => <Designs only="others" />;

function Designs({ only }: { only?: 'this' | 'others' }) {
  const t = useTranslate();
  const builder = useBuilder();
  // The graphic whose deletion waits for a yes; the dialog is open as long as this isn't null.
  const [asked, ask] = useState<Pick<GraphicDoc, 'id' | 'name'> | null>(null);
  const [note, setNote] = useState<string | null>(null);
  // Runs once per mount. The void keeps the promise from being returned, as React would take a
  // returned value for a cleanup function.
  useEffect(() => void reloadDesigns(), []);

  async function discard({ id }: Pick<GraphicDoc, 'id'>) {
    // Closes the dialog before the request goes out, so the same deletion can't be confirmed a
    // second time while it runs.
    ask(null);
    const answer = await discardDraft(id);
    setNote(null);
    if (!answer.ok) notify('control.builder.discardFailed', { code: answer.error });
    // When another draft was deleted, the editor stays where it is. A failure has been reported by
    // then in either case.
    if (id !== builder.draft.id) return;
    // Nothing of the open one is stored any more. What is still there, or what viewers have of it, is opened anew.
    const isThere = !answer.ok || designs.get().published.some((doc) => doc.id === id);
    // A refused deletion opens the draft again, and a deleted draft with a published version opens
    // that one. If neither is left, docId is missing altogether, since spreading false adds
    // nothing.
    await goTo({ editor: { kind: 'graphic', design: null, ...(isThere && { docId: id }) } });
  }

  async function duplicate() {
    const { drafts, published } = designs.get();
    // The open graphic is added to the names to avoid, because it may not be among the stored
    // drafts yet, or may have been renamed since they were read.
    const copy = asNewGraphic(
      builder.draft,
      uniqueDesignName(builder.draft.name, [...drafts, ...published, builder.draft]),
    );
    const answer = await saveCopy(copy, builder.draft);
    // Stays with the present graphic and says why; the note remains until the next deletion has
    // been answered.
    if (!answer.ok) return setNote(t('control.builder.duplicateFailed', { code: answer.error }));
    // Only after the copy is stored, as it is opened by its id.
    await goTo({ editor: { kind: 'graphic', design: null, docId: copy.id } });
  }

  return (
    <>
      {only !== 'others' && (
        <ThisDesign onDuplicate={() => void duplicate()} onDiscard={() => ask(builder.draft)} />
      )}
      {only !== 'this' && <Drafts onDiscard={ask} />}
      {note && (
        <p role="alert" className="tp-note">
          {note}
        </p>
      )}
      {asked && (
        <ConfirmDialog
          title={t('control.builder.discardConfirm', { name: asked.name })}
          text={t('control.builder.discardHint')}
          confirmWords={t('control.te.discard')}
          onConfirm={() => void discard(asked)}
          onCancel={() => ask(null)}
        />
      )}
    </>
  );
}

function ThisDesign({ onDuplicate, onDiscard }: { onDuplicate: () => void; onDiscard: () => void }) {
  const t = useTranslate();
  const builder = useBuilder();
  const name = useGraphic((draft) => draft.name);
  // There is something to delete only if a draft is stored under this id. For a graphic that is
  // merely published, the delete key stays disabled.
  const isStored = useStore(designs, ({ drafts }) => drafts.some(({ id }) => id === builder.draft.id));
  const isEmpty = useGraphic(({ elements }) => elements.length === 0);
  // False refuses the entry: a name of nothing but spaces changes nothing. Otherwise the trimmed
  // name and the slug made from it are set in one change, so the two can't drift apart.
  function rename(typed: string): boolean {
    const next = typed.trim();
    if (next === '') return false;
    builder.change((doc) => ({ ...doc, name: next, slug: nameSlug(next) }), 'name');
    return true;
  }
  return (
    <PanelSection title={t('control.studio.frame.design.thisDesign')}>
      <TextField
        label={t('control.builder.overlays.name')}
        value={name}
        onCommit={rename}
        storesPauses
        wide
      />
      <div className="tp-keys">
        <Button size="s" disabled={isEmpty} onClick={onDuplicate}>
          {t('control.te.duplicate')}
        </Button>
        <Button size="s" kind="warn" disabled={!isStored} onClick={onDiscard}>
          {t('control.te.discard')}
        </Button>
      </div>
    </PanelSection>
  );
}

function Drafts({ onDiscard }: { onDiscard: (draft: GraphicDoc) => void }) {
  const t = useTranslate();
  // The open draft can't be loaded again from the list, but it can be deleted there, with the same
  // consequences as by the key above.
  const openId = useGraphic(({ id }) => id);
  // "ready" tells an empty list from one that hasn't been read yet.
  const { drafts, ready } = useStore(designs, (now) => now);
  const isReachable = useStore(serverReachable, (reachable) => reachable);
  // Shared by the banner above a list that may be out of date and by the message that stands in
  // place of an empty one.
  const retry = (
    <Button size="s" onClick={() => void reloadDesigns()}>
      {t('control.studio.save.retry')}
    </Button>
  );
  // At most one message shows. Without a connection it is a banner if there are drafts, and an
  // error if there are none. With a connection and no drafts it is the loading bars until the list
  // is ready, then the way to the templates.
  return (
    <PanelSection title={t('control.builder.overlays.drafts')}>
      {!isReachable && drafts.length > 0 && (
        <Banner level="warn" fact={t('control.builder.library.draftsError')} actions={retry}>
          {t('control.panelState.onAirUnchanged')}
        </Banner>
      )}
      <ul>
        {newestFirst(drafts).map((draft) => (
          <li key={draft.id} className="tp-draft" title={`${draft.name}\n${draft.slug}`}>
            <span className="ui-cut">{draft.name}</span>
            <Button
              size="s"
              kind="quiet"
              disabled={draft.id === openId}
              aria-label={`${t('control.te.load')}: ${draft.name}`}
              onClick={() => void goTo({ editor: { kind: 'graphic', design: null, docId: draft.id } })}
            >
              {t('control.te.load')}
            </Button>
            <Button
              size="s"
              kind="quiet"
              icon="trash"
              title={t('control.te.discard')}
              aria-label={`${t('control.te.discard')}: ${draft.name}`}
              onClick={() => onDiscard(draft)}
            />
          </li>
        ))}
      </ul>
      {drafts.length === 0 && !ready && isReachable && <Loading bars={[62, 86, 44, 70]} />}
      {drafts.length === 0 && !isReachable && (
        <Empty isError fact={t('control.builder.library.draftsError')} action={retry}>
          {t('control.panelState.onAirUnchanged')}
        </Empty>
      )}
      {drafts.length === 0 && ready && isReachable && (
        <Empty
          fact={t('control.builder.library.noDrafts')}
          action={
            <Button size="s" onClick={() => openStudioPanel('design', 'templates')}>
              {t('control.builder.library.startFromTemplate')}
            </Button>
          }
        />
      )}
    </PanelSection>
  );
}

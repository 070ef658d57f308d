/*
 * Runs renaming, copying, deleting and restoring for the cards of a page and turns the answers
 * into notes. There is one note at a time, held in one state: a request clears it first, and what
 * is said afterwards replaces it, either for the page or below the card whose key it carries.
 * Deleting can pass through several notes, because their buttons call back into the functions here
 * to confirm, to undo or to go to the control page.
 */
import { useState } from 'react';
import { uniqueDesignName } from '#common/document/uniqueDesignName.ts';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { getSceneStore } from '../../../core/scene/sceneStore.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import {
  focusOverlayOnOpen,
  hasControlPage,
  openControlPage,
} from '../../../core/windows/controlNavigation.ts';
import type { Answer } from '../../api/requests.ts';
import { useReadOnly } from '../../graphic/ReadOnly.tsx';
import { duplicateDesign, removeDesign, renameDesign, restoreDesign } from '../designs/changeDesigns.ts';
import type { HubDesign } from '../designs/designList.ts';
import '../../templates/templateTexts.ts';
import '../hubTexts.ts';

/**
 * On the page, a failure is announced as an alert and the rest as a status. The actions become
 * buttons in the order given.
 */
export interface HubNote {
  readonly text: string;
  /** Something didn't work. */
  readonly isFailure?: true;
  readonly actions?: readonly NoteAction[];
}

interface NoteAction {
  /**
   * More than a React key: PageNote hangs its focus ref on 'undo', so that the keyboard can go
   * there when the card is gone.
   */
  readonly id: 'undo' | 'confirm' | 'keep' | 'open' | 'close';
  readonly label: string;
  readonly primary?: true;
  readonly run: () => void;
}

export interface DesignCardActions {
  /** Absent for those who may only look. */
  readonly change?: {
    readonly rename: (design: HubDesign, name: string) => Promise<void>;
    readonly duplicate: (design: HubDesign) => Promise<void>;
    readonly remove: (design: HubDesign) => Promise<void>;
  };
  /** For the page, above its cards. */
  readonly note: HubNote | null;
  /** What is said below the card itself. */
  readonly noteFor: (design: HubDesign) => HubNote | null;
}

/** What the cards of a page can do, and what there is to say about it: one thing at a time. */
export function useDesignCardActions(designs: readonly HubDesign[]): DesignCardActions {
  const t = useTranslate();
  const isReadOnly = useReadOnly();
  // `below` is the key of a card, and undefined means the page. The returned `note` and `noteFor`
  // divide on it, so a note is never said in both places.
  const [shown, show] = useState<{ readonly note: HubNote; readonly below?: string | undefined } | null>(
    null,
  );
  const say = (text: string, actions?: readonly NoteAction[]) =>
    show({ note: { text, ...(actions && { actions }) } });
  /** `below`: the card that it is about. */
  const complain = (key: string, vars: Readonly<Record<string, string>>, below?: string) =>
    show({ note: { text: t(key, vars), isFailure: true }, below });
  const clear = () => show(null);

  async function rename(design: HubDesign, name: string) {
    clear();
    const answer = await renameDesign(design, name);
    // Only a failure is told; after a success the note stays cleared.
    if (!answer.ok)
      complain('control.studio.card.renameFailed', { name: design.name, code: answer.error }, design.key);
  }

  async function duplicate(design: HubDesign) {
    clear();
    // The name is made unique against the designs given to the hook, so a caller should pass the
    // full list and not just the cards it shows.
    const name = uniqueDesignName(t('control.studio.card.copyName', { name: design.name }), designs);
    const answer = await duplicateDesign(design, name);
    if (answer.ok) say(t('control.studio.card.copied', { name }));
    else complain('control.studio.card.copyFailed', { name: design.name, code: answer.error }, design.key);
  }

  /** What was published asks first: it is more than an attempt. */
  async function remove(design: HubDesign) {
    const { kind, id, name, state } = design;
    // Comes before the draft case, so a graphic that is on in the scene is not sent for deletion
    // in any state. The scene can change after this reading, which is why moveToTrash handles the
    // answer 'on_air' as well.
    if (kind === 'graphic' && isOverlayOn(getSceneStore().read(), graphicKey(id))) return sayOnAir(design);
    // No question for a draft: the note that follows offers to undo.
    if (state === 'draft') return moveToTrash(design);
    const question =
      kind === 'graphic' ? 'control.studio.trash.confirmGraphic' : 'control.studio.trash.confirmLook';
    // A scene without such a list counts as one with no stings, and the search below finds
    // nothing.
    const { designs: inStings = [] } = getSceneStore().read().stings;
    const isInSting = kind === 'graphic' && inStings.some((design) => design.id === id);
    const confirm: NoteAction = {
      id: 'confirm',
      label: t('control.studio.card.trash'),
      primary: true,
      run: () => void moveToTrash(design),
    };
    const keep: NoteAction = { id: 'keep', label: t('control.studio.trash.keep'), run: clear };
    // For a look, or a graphic in no sting, the second entry is false and is filtered out, which
    // leaves the question alone.
    const text = [t(question, { name }), isInSting && t('control.studio.published.unpublishSting')];
    show({
      below: design.key,
      note: { text: text.filter(Boolean).join(' '), actions: [confirm, keep] },
    });
  }

  async function moveToTrash(design: HubDesign) {
    clear();
    const answer = await removeDesign(design);
    if (answer.ok) {
      // Said for the page, since a card that leaves the list can't show it. The undo button keeps
      // the design as it was before the deletion.
      say(t('control.studio.trash.deleted', { name: design.name }), [
        { id: 'undo', label: t('control.studio.trash.undo'), run: () => void restore(design) },
      ]);
    } else if (answer.error === 'on_air') sayOnAir(design);
    else complain('control.studio.trash.deleteFailed', { code: answer.error }, design.key);
  }

  async function restore(design: HubDesign) {
    clear();
    const { name } = design;
    const answer: Answer = await restoreDesign(design);
    // The design is the object from before the deletion, so its state still tells whether the
    // graphic was published. Such a graphic gets the words about coming back as a draft; a look
    // gets the plain ones in each state.
    const wasPublished = design.kind === 'graphic' && design.state !== 'draft';
    const back = wasPublished ? 'control.studio.trash.backAsDraft' : 'control.studio.trash.restored';
    // None of these notes carries a card's key, so they appear above the cards.
    if (answer.ok) say(t(back, { name }));
    else if (answer.error === 'exists') complain('control.studio.trash.exists', { name });
    else complain('control.studio.trash.failed', { code: answer.error });
  }

  function sayOnAir({ id, key, name }: HubDesign) {
    const open = () => {
      // The overlay is named first, so that the request stands before the control page opens.
      focusOverlayOnOpen(graphicKey(id));
      openControlPage('overlays');
      clear();
    };
    // Offered only where hasControlPage agrees; otherwise the note has just the button that closes
    // it.
    const toBoard: NoteAction = {
      id: 'open',
      label: t('control.publish.nextOpen'),
      primary: true,
      run: open,
    };
    const close: NoteAction = { id: 'close', label: t('control.publish.nextDismiss'), run: clear };
    show({
      below: key,
      note: {
        text: t('control.studio.trash.onAir', { name }),
        actions: hasControlPage('overlays') ? [toBoard, close] : [close],
      },
    });
  }

  return {
    ...(!isReadOnly && { change: { rename, duplicate, remove } }),
    note: shown && shown.below === undefined ? shown.note : null,
    // A page note has no key and so matches no card.
    noteFor: ({ key }) => (shown?.below === key ? shown.note : null),
  };
}

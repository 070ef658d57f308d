/*
 * Builds the studio for a whole look: it provides the look's editor by context, then shows the bar
 * and one of two views, page by page or all graphics on a sheet. The view, the page and the picked
 * part live in stores outside the components, so bar, column and canvas agree without passing them
 * along. Changes go through the editor, and the bar shows how saving and publishing stand.
 * Components that read the editor by hook must be mounted below the context set here.
 */
import { useEffect, useState } from 'react';
import { isPageKey, isSceneKey } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { useElementSize } from '../../../control/monitor/useElementSize.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Chip } from '../../../core/ui/Chip.tsx';
import { RehearsalContext } from '../../../core/ui/rehearsal.ts';
import { Segments } from '../../../core/ui/Segments.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { LookColumn } from '../../broadcast/column/LookColumn.tsx';
import { editScene } from '../../broadcast/editScene.ts';
import { lookView, openPage, pickedPart, showLook } from '../../broadcast/scenes/lookView.ts';
import { PartPane } from '../../broadcast/scenes/PartPane.tsx';
import { Staged } from '../../broadcast/scenes/RaceDaySettings.tsx';
import { StartDialog } from '../../broadcast/start/StartDialog.tsx';
import { startDialog } from '../../broadcast/start/startDialog.ts';
import { canvasRegionId, focusCanvas } from '../../graphic/canvasRegion.ts';
import { ReadOnlyFrame, useReadOnly } from '../../graphic/ReadOnly.tsx';
import { WindowDialogs } from '../../hub/WindowDialogs.tsx';
import { InLook } from '../../look/InLook.tsx';
import { OpenLookGround } from '../../look/LookGround.tsx';
import { LookContext, useLook, useLookEditor } from '../../look/lookEditor.ts';
import { openLook } from '../../look/openLook.ts';
import { LookSheet } from '../../preview/sheet/LookSheet.tsx';
import { sheetGroups, sheetOverlays } from '../../preview/sheet/sheetOverlays.ts';
import { countChanges } from '../../publish/ChangeList.tsx';
import { useLookChanges } from '../../publish/useLookChanges.ts';
import { goTo } from '../../state/intent.ts';
import { notify } from '../../state/notice.ts';
import { useStore } from '../../state/store.ts';
import { dockedFrom } from '../frameState.ts';
import { SaveChip } from '../SaveChip.tsx';
import { StudioBar } from '../StudioBar.tsx';
import { useHistoryKeys } from '../useHistoryKeys.ts';
import { LookPages } from './LookPages.tsx';
import { exportLook, importLook } from './lookFiles.ts';
import { useLookPublishState } from './useLookPublishState.ts';
import '../studioTexts.ts';
import './lookTexts.ts';
import '../studio.css';
import './lookStudio.css';

interface Props {
  /** The overlay to begin with: where the operator comes back from. */
  overlayKey?: string;
}

/** A whole look: what all graphics share at the left, and all graphics in it. */
export function LookStudio({ overlayKey }: Props) {
  const editor = openLook();
  // Kept as state and not in a ref: setting it renders again, and the size hook then gets the
  // mounted element.
  const [element, setElement] = useState<HTMLElement | null>(null);
  const { width } = useElementSize(element);
  const view = useStore(lookView, ({ kind }) => kind);
  // Gets the editor directly, because this component stands above the context that it provides.
  useHistoryKeys(editor);
  // The function is the effect itself, and what it returns is the cleanup. The empty list adds one
  // listener for as long as the studio is mounted.
  useEffect(leavePartByKey, []);
  // Runs on mounting, also without a key, and again whenever the key changes. `void` keeps the
  // result from being taken for a cleanup.
  useEffect(() => void openPage(overlayKey), [overlayKey]);
  useEffect(() => {
    void editor.reloadLists();
    // The key that led here has gone with its page.
    if (document.activeElement === document.body) focusCanvas();
  }, [editor]);
  // At a width of 1100 px the studio is docked, at 1099 it gets the class `narrow`. The bar and
  // both views read the look by context, so they have to stay inside `LookContext`.
  return (
    <LookContext value={editor}>
      <RehearsalContext value={editor.rehearse}>
        <OpenLookGround>
          <div ref={setElement} className={`studio ${width >= dockedFrom ? '' : 'narrow'}`}>
            <LookBar />
            <ReadOnlyFrame onHome={() => void goTo({ page: 'home' })}>
              {view === 'pages' ? <Pages width={width} /> : <Sheet />}
              <Start />
            </ReadOnlyFrame>
            <WindowDialogs />
          </div>
        </OpenLookGround>
      </RehearsalContext>
    </LookContext>
  );
}

/** Escape leaves the picked part, as it drops the selection in a graphic. What is open above the page has it first. */
function leavePartByKey(): () => void {
  const onKey = ({ key, target, defaultPrevented }: KeyboardEvent) => {
    // The target of a key event need not be an element, and only elements have `closest`.
    const isAbove = target instanceof Element && target.closest('[popover], [role=dialog], [role=menu]');
    // `defaultPrevented` tells that a handler before this one has used the key already.
    if (key === 'Escape' && !defaultPrevented && !isAbove) pickedPart.set(null);
  };
  // On the document, in the bubbling phase, this runs after the handlers of elements further in,
  // so their `preventDefault` is seen in time.
  document.addEventListener('keydown', onKey);
  return () => document.removeEventListener('keydown', onKey);
}

/** In both views. */
function Start() {
  // The dialog is mounted only while the store says so. Closing writes false to the store, which
  // takes it away again.
  const isAsked = useStore(startDialog, (isOpen) => isOpen);
  return isAsked && <StartDialog onClose={() => startDialog.set(false)} />;
}

/**
 * Collects all that the bar needs from the editor, the stores and the publish state. A read-only
 * look loses renaming, import, undo and redo in the bar, but can still be exported.
 */
function LookBar() {
  const t = useTranslate();
  const editor = useLookEditor();
  const name = useLook((look) => look.name);
  const [canUndo, canRedo] = useLook((_, { history }) => [
    history.past.length > 0,
    history.future.length > 0,
  ]);
  const saving = useLook((_, state) => state.saving);
  // One number for both the publish state and the chip, so the two can't disagree.
  const changes = countChanges(useLookChanges());
  const published = useLookPublishState(changes);
  const view = useStore(lookView, ({ kind }) => kind);
  const isReadOnly = useReadOnly();
  const rename = (next: string) => {
    // A name of nothing but spaces is ignored and the old one stays; spaces around a name are cut
    // off, so " Race " is stored as "Race".
    if (next.trim()) editor.edit({ name: next.trim() }, 'name');
  };
  return (
    <StudioBar
      surface="broadcast"
      name={name}
      onRename={isReadOnly ? undefined : rename}
      typeLabel={t('control.studio.type.broadcast')}
      history={{
        canUndo: canUndo && !isReadOnly,
        canRedo: canRedo && !isReadOnly,
        undo: editor.undo,
        redo: editor.redo,
      }}
      crumb={
        view === 'sheet'
          ? { label: t('control.studio.file.simpleView'), onBack: () => showLook({ kind: 'pages' }) }
          : undefined
      }
      actions={{
        import: isReadOnly ? null : () => importLook(editor, t),
        export: () => void exportLook(editor),
        // The same export as above, with a translated suffix handed along after a dash.
        backup: () => void exportLook(editor, ` - ${t('control.te.backupSuffix')}`),
        detailedView: view === 'pages' ? () => showLook({ kind: 'sheet', page: null }) : undefined,
        simpleView: view === 'sheet' ? () => showLook({ kind: 'pages' }) : undefined,
      }}
      saving={
        <SaveChip
          saving={saving}
          published={published}
          changes={changes}
          onRetry={() => void editor.save()}
        />
      }
    />
  );
}

/**
 * The type, the choices of the switch and their text keys all come from this list. A new word here
 * needs a text under `control.builder.workspace`, and `Sheet` has to know what to show for it.
 */
const panes = ['customise', 'preview'] as const;
type Pane = (typeof panes)[number];

/** All graphics beside the column of the look, or alone. */
function Sheet() {
  // Held here because both sides need it: the column is mounted only for `customise`, and the
  // graphics can switch back to it. In `preview` the column is unmounted, so its local state is
  // lost.
  const [pane, setPane] = useState<Pane>('customise');
  return (
    <div className={`studio-look ${pane === 'preview' ? 'alone' : ''}`}>
      {pane === 'customise' && (
        <InLook>
          <Column />
        </InLook>
      )}
      <Graphics pane={pane} onPane={setPane} />
    </div>
  );
}

/** The part that was pressed stands above what all graphics share. */
function Column() {
  // With nothing picked this is null, and nothing stands above the column.
  const pick = useStore(pickedPart, (part) => part);
  return <LookColumn above={pick && <PartPane pick={pick} />} />;
}

/**
 * A component of its own so that `useEditScene` runs below `LookContext`; `LookStudio` itself is
 * above it.
 */
function Pages({ width }: { width: number }) {
  return <LookPages width={width} onEdit={useEditScene()} InLook={InLook} />;
}

/**
 * Gives a function that opens an overlay for editing. `editScene` answers with something only when
 * it refuses, and that is shown as a notice; otherwise there is nothing more to do here.
 */
function useEditScene() {
  const t = useTranslate();
  const editor = useLookEditor();
  return async (key: OverlayKey) => {
    const refused = await editScene(editor, key, t);
    if (refused) notify(refused);
  };
}

/**
 * The sheet with its controls. The chip, the select and the sheet itself all change the same focus
 * by `showLook`, and each shows what another has set.
 */
function Graphics({ pane, onPane }: { pane: Pane; onPane: (pane: Pane) => void }) {
  const t = useTranslate();
  const look = useLook((now, { tried }) => tried?.look ?? now);
  // Null means that no single graphic is in focus; the chip for all is then on.
  const focus = useStore(lookView, ({ page }) => page);
  const pick = useStore(pickedPart, (part) => part);
  // An overlay without a display name is listed by its key.
  const nameOf = (key: string) => overlayDisplayName(key, undefined, t) ?? key;
  const edit = useEditScene();
  // The select works with text, so its choice is looked up in `sheetOverlays`. A value that isn't
  // found there becomes null, which brings all graphics back.
  return (
    <section
      id={canvasRegionId}
      className="studio-look-main"
      aria-label={t('control.te.sheet.all')}
      tabIndex={-1}
      data-tour="te-stage"
      data-region
    >
      <div className="studio-look-focus">
        <Segments
          size="s"
          label={t('control.builder.workspace.ariaThemePane')}
          value={pane}
          choices={panes.map((value) => ({ value, label: t(`control.builder.workspace.${value}`) }))}
          onChange={onPane}
        />
        <Chip on={focus === null} onPress={() => showLook({ page: null })}>
          {t('control.te.sheet.all')}
        </Chip>
        <Select
          size="s"
          label={t('control.te.sheet.focusPick')}
          value={focus ?? ''}
          options={[
            { value: '', label: t('control.te.sheet.focusPick') },
            ...sheetGroups.flatMap(({ suite, overlays }) =>
              overlays.map((key) => ({
                value: key as string,
                label: nameOf(key),
                group: t(`control.te.suiteGroup.${suite}`),
              })),
            ),
          ]}
          onChange={(key) => showLook({ page: sheetOverlays.find((one) => one === key) ?? null })}
        />
      </div>
      <div className="studio-look-sheet">
        <Staged>
          <LookSheet
            look={look}
            focus={focus}
            onFocus={(page) => showLook({ page })}
            picked={pick?.slot.id ?? null}
            onPick={(part) => {
              // Null comes through here too, and clears the pick without changing the pane.
              pickedPart.set(part);
              // Its properties stand in the column.
              if (part) onPane('customise');
            }}
            onEdit={(key) => {
              // Only scenes and pages are opened from the sheet; for another kind of overlay
              // nothing happens.
              if (isSceneKey(key) || isPageKey(key)) void edit(key);
            }}
          />
        </Staged>
      </div>
    </section>
  );
}

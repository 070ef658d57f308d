/*
 * Folds away the steps that decide which look is open and what it builds on: drafts, starting from
 * another look, the base theme and the saved looks. The groups share no state with each other;
 * they read the look and the lists through useLook and act through the look editor. Discarding,
 * restoring and deleting go through a confirm dialog first, and a failure is shown as a message in
 * its group.
 */
import { useState } from 'react';
import { findTheme, recommendedTheme } from '#common/domain/themes/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../../core/ui/Dialog.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { editorApi } from '../../api/editorApi.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import type { CustomTheme } from '../../state/look.ts';
import { newLookFrom, useLookSources } from './lookSources.ts';

/** Which look is open, and what it was made from. */
export function LookSetup() {
  const t = useTranslate();
  const [isOpen, setOpen] = useState(false);
  // A look without a base counts as one on the recommended theme; BaseGroup shows the same.
  const base = useLook((look) => look.base) ?? recommendedTheme;
  const from = useLook((look) => look.derivedFrom?.sourceName);
  // The theme that it was begun with may have been changed since.
  const isTheme = themeList.some(({ name }) => name === from);
  // A source that isn't a theme is named as it is. If the source is a theme, or there is none, the
  // name of the present base is shown: begun with theme A and since moved to theme B, the line
  // says B. A base that can't be found shows its id.
  const source = from && !isTheme ? from : (findTheme(base)?.name ?? base);
  return (
    <>
      <button
        type="button"
        className="lk-fold"
        aria-expanded={isOpen}
        title={t('control.te.rail.setupHint')}
        onClick={() => setOpen(!isOpen)}
      >
        <b>{t('control.te.rail.setup')}</b>
        <span className="ui-cut">{t('control.te.derivedFrom', { name: source })}</span>
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} />
      </button>
      {isOpen && (
        <div className="lk-panel lk-setup">
          <DraftGroup />
          <DeriveGroup />
          <BaseGroup />
          <SavedGroup />
        </div>
      )}
    </>
  );
}

/** A step that can't be taken back asks first. */
interface Question {
  readonly title: string;
  readonly confirmWords: string;
  /**
   * Gives null when it worked, else the words to show as a fault.
   */
  readonly run: () => Promise<string | null>;
}

/**
 * Names, opens, copies, discards and restores the look being edited. Discarding and restoring only
 * set a question; the one dialog at the end runs whichever was asked.
 */
function DraftGroup() {
  const t = useTranslate();
  const editor = useLookEditor();
  const look = useLook((now) => now);
  const { drafts, saved } = useLook((_, state) => state.lists);
  const [question, ask] = useState<Question | null>(null);
  const [fault, setFault] = useState<string | null>(null);
  // The saved look with the same id, if there is one. Without it there is nothing to restore and
  // the button is disabled.
  const published = saved.find(({ id }) => id === look.id);
  // The open look may not be among the drafts. It is then put in front, so that the list has an
  // entry for its selected value.
  const options = drafts.some(({ id }) => id === look.id) ? drafts : [look, ...drafts];
  return (
    <PanelSection title={t('control.te.draftGroup')} hint={t('control.te.draftGroupHint')}>
      <div className="bd-line wide">
        <span className="ui-cut">{t('control.te.draftName')}</span>
        <TextField
          wide
          label={t('control.te.draftName')}
          placeholder={t('control.te.draftNamePh')}
          value={look.name}
          onCommit={(name) => {
            // A blank name is not stored, and spaces around a name are dropped.
            if (name.trim()) editor.edit({ name: name.trim() }, 'name');
          }}
        />
      </div>
      {drafts.length > 0 && (
        <div className="bd-line wide">
          <span className="ui-cut">{t('control.te.draftPicker')}</span>
          <Select
            label={t('control.te.draftPicker')}
            value={look.id}
            options={options.map(({ id, name }) => ({ value: id, label: name }))}
            onChange={(id) => void editor.open({ look: id })}
          />
        </div>
      )}
      <div className="bd-end">
        <Button
          size="s"
          icon="plus"
          onClick={() => void editor.open({ theme: look.base ?? recommendedTheme })}
        >
          {t('control.te.newDraft')}
        </Button>
        <Button size="s" icon="copy" onClick={() => void editor.open({ copy: look }, true)}>
          {t('control.te.duplicate')}
        </Button>
        <Button
          kind="quiet"
          size="s"
          icon="trash"
          onClick={() =>
            ask({
              title: t('control.te.discardConfirm', { name: look.name }),
              confirmWords: t('control.te.discard'),
              run: async () => {
                // Nothing is thrown away before the dialog is confirmed. A refusal comes back as
                // text with its code and ends up in fault.
                const answer = await editor.discard();
                return answer.ok ? null : t('control.te.save.failed', { code: answer.error });
              },
            })
          }
        >
          {t('control.te.discard')}
        </Button>
        <Button
          kind="quiet"
          size="s"
          icon="history"
          disabled={!published}
          title={published ? undefined : t('control.te.restoreMissing')}
          onClick={() =>
            ask({
              title: t('control.te.restorePublishedConfirm', { name: look.name }),
              confirmWords: t('control.te.restorePublished'),
              run: async () => {
                // The button is disabled in this case already; the check also tells the compiler
                // that published is there below.
                if (!published) return t('control.te.restoreMissing');
                // A function that returns the saved look, where the name field passes only a
                // patch. It goes through edit like other changes.
                editor.edit(() => published);
                return null;
              },
            })
          }
        >
          {t('control.te.restorePublished')}
        </Button>
      </div>
      {fault && <Message>{fault}</Message>}
      {question && (
        <ConfirmDialog
          title={question.title}
          confirmWords={question.confirmWords}
          onCancel={() => ask(null)}
          onConfirm={() => {
            // The dialog closes before the work begins, so it can't be confirmed twice. The result
            // goes straight to setFault: null also clears the message of an earlier failure.
            ask(null);
            void question.run().then(setFault);
          }}
        />
      )}
    </PanelSection>
  );
}

/**
 * Opens a new look made from a chosen source. The value of the list stays empty, so it works as a
 * menu: it shows its prompt again, and the same source can be chosen once more.
 */
function DeriveGroup() {
  const t = useTranslate();
  const editor = useLookEditor();
  const options = useLookSources();
  return (
    <PanelSection title={t('control.te.deriveGroup')} hint={t('control.te.deriveGroupHint')}>
      <Select
        label={t('control.te.deriveGroup')}
        value=""
        options={[{ value: '', label: t('control.te.derivePick'), disabled: true }, ...options]}
        onChange={(choice) => {
          // The lists are read when the choice is made, not when the group was drawn. A choice
          // that leads to no look is ignored.
          const asked = newLookFrom(choice, editor.get().lists);
          if (asked) void editor.open(asked);
        }}
      />
    </PanelSection>
  );
}

/**
 * Changes the base of the open look in place, by an edit of that one field, where DeriveGroup
 * opens another look.
 */
function BaseGroup() {
  const t = useTranslate();
  const editor = useLookEditor();
  const base = useLook((look) => look.base) ?? recommendedTheme;
  return (
    <PanelSection title={t('control.te.baseGroup')} hint={t('control.te.baseGroupHint')}>
      <Select
        label={t('control.te.baseGroup')}
        value={base}
        options={themeList.map(({ id, name }) => ({ value: id as string, label: name }))}
        onChange={(id) => editor.edit({ base: id }, 'base')}
      />
    </PanelSection>
  );
}

/**
 * Lists the saved looks to open or delete. Deleting goes to the service directly and not through
 * an edit of the open look.
 */
function SavedGroup() {
  const t = useTranslate();
  const editor = useLookEditor();
  const { saved } = useLook((_, state) => state.lists);
  // Keeps the whole look, as the dialog needs its name and the deletion its id.
  const [asked, ask] = useState<CustomTheme | null>(null);
  const [fault, setFault] = useState<string | null>(null);
  // Has to come after the hooks, because React needs the same hooks in the same order on each
  // render.
  if (saved.length === 0) return null;
  // Closes the dialog first, then deletes. A failure sets the message and a success clears it. The
  // lists are loaded again in both cases, so that what is shown follows the service and not a
  // guess about the outcome.
  const remove = async ({ id }: CustomTheme) => {
    ask(null);
    const answer = await editorApi.deleteTheme(id);
    setFault(answer.ok ? null : t('control.te.deleteThemeFailed', { code: answer.error }));
    await editor.reloadLists();
  };
  return (
    <PanelSection title={t('control.te.savedGroup')} hint={t('control.te.savedGroupHint')}>
      {saved.map((look) => (
        <div key={look.id} className="bd-font">
          <span className="ui-cut">{look.name}</span>
          <Button
            kind="quiet"
            size="s"
            aria-label={`${t('control.te.load')}: ${look.name}`}
            onClick={() => void editor.open({ look: look.id })}
          >
            {t('control.te.load')}
          </Button>
          <Button
            kind="quiet"
            size="s"
            icon="trash"
            aria-label={`${t('control.te.removeTheme')}: ${look.name}`}
            title={t('control.te.removeTheme')}
            onClick={() => ask(look)}
          />
        </div>
      ))}
      {fault && <Message>{fault}</Message>}
      {asked && (
        <ConfirmDialog
          title={t('control.te.deleteThemeConfirm', { name: asked.name })}
          confirmWords={t('control.te.removeTheme')}
          onCancel={() => ask(null)}
          onConfirm={() => void remove(asked)}
        />
      )}
    </PanelSection>
  );
}

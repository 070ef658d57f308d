/*
 * Draws the menu from which a design is begun: the kinds of designs, a blank graphic, two further
 * ways to start a look, and the import of a bundle. A press on a kind goes to `useOpenType`, which
 * either starts it or gives back a question that is drawn instead of the menu. The starter, the
 * scratch look and the import all work on the look that `openLook()` returns and then go to the
 * broadcast editor. The starter and the scratch look report back through `onDone`, which closes
 * the menu.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { bundleFileExtension } from '#common/domain/bundles.ts';
import { findTheme, recommendedTheme } from '#common/domain/themes/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { importRefusal } from '../../../settings/themes/importBundle.ts';
import {
  importBundleIntoStudio,
  importResultText,
  readBundle,
} from '../../bundles/importBundleIntoStudio.ts';
import { openLook } from '../../look/openLook.ts';
import { designTypes } from '../../state/designTypes.ts';
import { goTo } from '../../state/intent.ts';
import { readKept } from '../pages/projects/useProjectList.ts';
import '../../editorTexts.ts';
import { StartPopup } from './StartPopup.tsx';
import { useOpenType } from './useOpenType.tsx';

interface Props {
  /** The key that has opened it. */
  anchor: Element;
  onClose: () => void;
}

/** All kinds of designs, further ways to begin a look, and what others have made. */
export function CreateMenu({ anchor, onClose }: Props) {
  const t = useTranslate();
  const [isMore, setMore] = useState(false);
  const kinds = useRef<HTMLDivElement>(null);
  const keys = useArrowKeys(kinds, 'grid');
  // This component stays mounted while the question replaces the popup, so the hook keeps its
  // state. All hooks have to stay above the return that follows.
  const { openType, choice } = useOpenType(onClose);
  // The question takes the menu's place below the same key.
  if (choice) return choice;
  return (
    <StartPopup
      label={t('control.studio.create.title')}
      className="hub-menu"
      anchor={anchor}
      staysOnBlur
      onClose={onClose}
    >
      <div ref={kinds} className="hub-kinds" {...keys}>
        {designTypes.map(({ id, icon, labelKey, hintKey }) => (
          <button
            key={id}
            type="button"
            className="ui-row"
            title={t(hintKey)}
            onClick={() => openType(id, anchor)}
          >
            <Icon name={icon} size={18} />
            <span className="ui-row-text">{t(labelKey)}</span>
          </button>
        ))}
      </div>
      <div className="hub-more">
        <button
          type="button"
          className="ui-row"
          onClick={() => {
            // Closes without waiting for `goTo`, unlike the two ways below, which close once it
            // has succeeded.
            onClose();
            void goTo({ editor: { kind: 'graphic', design: null, start: { kind: 'blank' } } });
          }}
        >
          <Icon name="plus" />
          <span className="ui-row-text">{t('control.builder.gallery.blank')}</span>
        </button>
        <button type="button" className="ui-row" aria-expanded={isMore} onClick={() => setMore(!isMore)}>
          <Icon name={isMore ? 'chevron-down' : 'chevron-right'} />
          <span className="ui-row-text">{t('control.studio.create.more')}</span>
        </button>
        {isMore && (
          <>
            <Starter onDone={onClose} />
            <Scratch onDone={onClose} />
          </>
        )}
      </div>
      <div className="hub-more">
        <Import />
      </div>
    </StartPopup>
  );
}

/** The templates that it needs are large: they come with the first press. */
function Starter({ onDone }: { onDone: () => void }) {
  const t = useTranslate();
  // `failed` shows the alert and leaves the button free for another try.
  const [state, setState] = useState<'idle' | 'busy' | 'failed'>('idle');
  const start = async () => {
    setState('busy');
    // A chunk that can't be loaded and a starter that throws both end as `false`, so either is
    // shown as a failure.
    const isStarted = await import('../../broadcast/start/layeredStarter.ts')
      .then(({ startLayered }) => startLayered(openLook()))
      .catch(() => false);
    if (!isStarted) return setState('failed');
    // The menu closes only when `goTo` gives a truthy result; otherwise it stays.
    if (await goTo({ editor: { kind: 'broadcast' } })) onDone();
  };
  return (
    <section className="hub-way">
      <b>{t('control.studio.create.starter.name')}</b>
      <p>{t('control.studio.create.starter.body')}</p>
      <Button busy={state === 'busy'} onClick={() => void start()}>
        {t(`control.studio.create.starter.${state === 'busy' ? 'busy' : 'action'}`)}
      </Button>
      {state === 'failed' && <small role="alert">{t('control.studio.create.starter.failed')}</small>}
    </section>
  );
}

/** Only the shapes of a theme. */
function Scratch({ onDone }: { onDone: () => void }) {
  const t = useTranslate();
  const { themeId } = useTheme().theme;
  // The current theme is just the first choice. If `findTheme` doesn't know its id, the
  // recommended one is used. Later changes of the theme don't move the selection, as the initial
  // state is read once.
  const [base, choose] = useState<string>(findTheme(themeId)?.id ?? recommendedTheme);
  const start = async () => {
    const name = t('control.studio.create.scratch.draftName');
    // Has to be done before `goTo`, so that the editor finds this draft open. The name is in the
    // language of the moment.
    await openLook().open({ theme: base, name, isBlank: true });
    if (await goTo({ editor: { kind: 'broadcast' } })) onDone();
  };
  return (
    <section className="hub-way">
      <b>{t('control.studio.create.scratch.name')}</b>
      <p>{t('control.studio.create.scratch.body')}</p>
      <Button onClick={() => void start()}>{t('control.studio.create.scratch.action')}</Button>
      <Select
        size="s"
        label={t('control.studio.create.scratch.base')}
        value={base}
        options={themeList.map(({ id, name }) => ({ value: id as string, label: name }))}
        onChange={choose}
      />
    </section>
  );
}

/**
 * Brings a bundle from a file into the studio. What can be edited leads to the broadcast editor;
 * any other outcome is told in the line below the button.
 */
function Import() {
  const t = useTranslate();
  const language = useLanguage();
  const [note, setNote] = useState('');
  const line = useRef<HTMLElement>(null);
  // The note may lie below the visible part of the menu. The effect runs once the text is in the
  // page, so the scrolling reckons with its height.
  useLayoutEffect(() => {
    if (note) line.current?.scrollIntoView({ block: 'nearest' });
  }, [note]);

  async function bringIn(file: File) {
    // Clearing first lets the same note appear anew: if two files fail alike, the state would
    // otherwise not change, and the effect wouldn't scroll to it again.
    setNote('');
    const bundle = await readBundle(file, t);
    // `readBundle` has three kinds of answers: a string is a message to show as it is, null means
    // a bundle that isn't supported, and anything else can be imported.
    if (typeof bundle === 'string') return setNote(bundle);
    if (bundle === null) return setNote(t('control.studio.create.import.unsupported'));
    const outcome = await importBundleIntoStudio(openLook(), bundle);
    if (outcome.kind === 'editing') return void goTo({ editor: { kind: 'broadcast' } });
    if (outcome.kind !== 'failed') {
      // Something has come in without opening an editor, so the kept projects are read again. The
      // note doesn't wait for that.
      void readKept();
      return setNote(importResultText(outcome.kind, outcome.counts, language, t));
    }
    // An unsupported bundle has a text of its own. For other reasons `importRefusal` is asked
    // first, and the general failure text steps in when it has none.
    setNote(
      outcome.reason === 'unsupported'
        ? t('control.studio.create.import.unsupported')
        : (importRefusal(outcome.detail, outcome.limit, t) ?? t('control.studio.create.import.failed')),
    );
  }

  return (
    <section className="hub-way">
      <b>{t('control.studio.create.import.name')}</b>
      <p>{t('control.studio.create.import.body')}</p>
      <FileButton accept={`${bundleFileExtension},application/json`} onPick={([file]) => void bringIn(file)}>
        {t('control.studio.create.import.action')}
      </FileButton>
      <small ref={line} role="status">
        {note}
      </small>
    </section>
  );
}

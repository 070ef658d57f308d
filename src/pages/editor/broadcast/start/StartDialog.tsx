/*
 * Offers the ways to begin a look or a graphic, or a notice with a retry button while the server
 * can't be reached. StartDialog picks between the two and hands onClose down, and Way gives the
 * four ways the same layout. A copied or blank look is opened through the look editor, the layered
 * one is begun by useStarter, and a graphic is reached through goTo. Only the layered start waits
 * for its result before it closes the dialog; the others close it right away.
 */
import { type ReactNode, useState } from 'react';
import { findTheme } from '#common/domain/themes/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { Empty } from '../../../core/ui/Empty.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import type { IconName } from '../../../core/ui/icons.ts';
import { Message } from '../../../core/ui/Message.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { serverReachable } from '../../api/studioAccess.ts';
import { useLookEditor } from '../../look/lookEditor.ts';
import { useGuidanceSlot } from '../../state/guidance.ts';
import { goTo } from '../../state/intent.ts';
import { useStore } from '../../state/store.ts';
import { newLookFrom, useLookSources } from '../column/lookSources.ts';
import { starterCount } from './layeredStarter.ts';
import { useStarter } from './useStarter.ts';
import '../broadcastTexts.ts';
import './start.css';

/** All ways to begin a look, or a graphic for it. */
export function StartDialog({ onClose }: { onClose: () => void }) {
  const t = useTranslate();
  const isReachable = useStore(serverReachable, (now) => now);
  const isShown = useGuidanceSlot('start', true);
  // Stands below the hooks, since React needs them to run in the same order on each render.
  if (!isShown) return null;
  return (
    <Dialog
      title={t('control.te.start.title')}
      wide
      onClose={onClose}
      actions={
        <>
          <span className="sta-foot">{t('control.te.start.dismissHint')}</span>
          <Button onClick={onClose}>{t('control.te.start.dismiss')}</Button>
        </>
      }
    >
      {isReachable ? <Ways onClose={onClose} /> : <Unreachable />}
    </Dialog>
  );
}

function Ways({ onClose }: { onClose: () => void }) {
  const t = useTranslate();
  return (
    <>
      <p>{t('control.te.start.subtitle')}</p>
      <section aria-label={t('control.te.start.scope.theme')}>
        <h3>{t('control.te.start.scope.theme')}</h3>
        <Layered onClose={onClose} />
        <Existing onClose={onClose} />
        <Scratch onClose={onClose} />
      </section>
      <section aria-label={t('control.te.start.scope.overlay')}>
        <h3>{t('control.te.start.scope.overlay')}</h3>
        <Way id="overlay" icon="template">
          <Button
            onClick={() => {
              // Closes before it leaves for the graphic editor; nothing here waits for goTo.
              onClose();
              void goTo({ editor: { kind: 'graphic', design: null, back: { kind: 'broadcast' } } });
            }}
          >
            {t('control.te.start.overlay.action')}
          </Button>
        </Way>
      </section>
    </>
  );
}

interface WayProps {
  /**
   * The ids are also part of the text keys: 'scratch' leads to 'control.te.start.scratch.name' and
   * to its '.body'. A new id therefore needs both texts.
   */
  id: 'starter' | 'existing' | 'scratch' | 'overlay';
  icon: IconName;
  badge?: ReactNode;
  children: ReactNode;
}

/**
 * Name and body come from the id, and the children are the controls at the end. The count of
 * starter graphics goes to the body text of each way, whether or not that text uses `n`.
 */
function Way({ id, icon, badge, children }: WayProps) {
  const t = useTranslate();
  return (
    <section className="sta-way" aria-label={t(`control.te.start.${id}.name`)}>
      <Icon name={icon} size={20} />
      <div>
        <b>
          {t(`control.te.start.${id}.name`)} {badge}
        </b>
        <p>{t(`control.te.start.${id}.body`, { n: starterCount })}</p>
      </div>
      <div className="sta-keys">{children}</div>
    </section>
  );
}

interface Leaving {
  onClose: () => void;
}

/**
 * Closes the dialog only when start() answers true. After false it stays open with the failure
 * message, and the button can be pressed again because the state is no longer 'busy'.
 */
function Layered({ onClose }: Leaving) {
  const t = useTranslate();
  const { state, start } = useStarter();
  return (
    <Way id="starter" icon="wand" badge={<Badge>{t('control.te.start.recommended')}</Badge>}>
      <Button
        kind="primary"
        busy={state === 'busy'}
        onClick={() => void start().then((isDone) => isDone && onClose())}
      >
        {t('control.studio.look.starter.start')}
      </Button>
      {state === 'failed' && <Message>{t('control.studio.look.starter.failed')}</Message>}
    </Way>
  );
}

/**
 * The value stays empty, so the select works like a menu: a choice is acted on at once and never
 * kept as a selection.
 */
function Existing({ onClose }: Leaving) {
  const t = useTranslate();
  const editor = useLookEditor();
  const options = useLookSources();
  return (
    <Way id="existing" icon="copy">
      <Select
        label={t('control.te.start.existing.name')}
        value=""
        options={[{ value: '', label: t('control.te.derivePick'), disabled: true }, ...options]}
        onChange={(choice) => {
          // The choice is turned into a request with the lists as they are at that moment. If
          // nothing comes of it, no look is opened, but the dialog closes all the same.
          const asked = newLookFrom(choice, editor.get().lists);
          if (asked) void editor.open(asked);
          onClose();
        }}
      />
    </Way>
  );
}

/**
 * Takes two steps, unlike the copy: choosing a theme only remembers it, and the button then opens
 * a blank look on it. The button stays disabled until findTheme knows the chosen id.
 */
function Scratch({ onClose }: Leaving) {
  const t = useTranslate();
  const editor = useLookEditor();
  const [base, choose] = useState('');
  return (
    <Way id="scratch" icon="palette">
      <Select
        label={t('control.te.start.scratch.basePick')}
        value={base}
        options={[
          { value: '', label: t('control.te.start.scratch.basePick'), disabled: true },
          ...themeList.map(({ id, name }) => ({ value: id as string, label: name })),
        ]}
        onChange={choose}
      />
      <Button
        disabled={!findTheme(base)}
        onClick={() => {
          void editor.open({ theme: base, isBlank: true });
          onClose();
        }}
      >
        {t('control.te.start.scratch.action')}
      </Button>
    </Way>
  );
}

/**
 * The button only asks for the lists again. The ways come back when serverReachable turns true, as
 * StartDialog listens to that store.
 */
function Unreachable() {
  const t = useTranslate();
  const editor = useLookEditor();
  return (
    <Empty
      isError
      fact={t('control.te.start.unreachable')}
      action={<Button onClick={() => void editor.reloadLists()}>{t('control.te.start.retry')}</Button>}
    >
      {t('control.panelState.onAirUnchanged')}
    </Empty>
  );
}

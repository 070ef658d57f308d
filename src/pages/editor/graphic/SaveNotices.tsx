import { useEffect, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { showToast } from '../../core/ui/toasts.ts';
import { notice, notify } from '../state/notice.ts';
import { askBeforeLeaving } from '../state/openWork.ts';
import { useStore } from '../state/store.ts';
import { type ConflictingGraphic, conflicts, keepMineAsCopy, loadOtherVersion } from './conflicts.ts';
import { designs } from './designs.ts';
import { dismissRecovery, findRecoveries, recover, recoveries } from './recovery.ts';
import { unkept } from './recoveryCopies.ts';
import './saveNotices.css';

/** What needs the operator so that nothing is lost, above all pages of the editors. */
export function SaveNotices() {
  useNotices();
  useLeaveWords();
  const isReady = useStore(designs, ({ ready }) => ready);
  useEffect(() => {
    if (isReady) void findRecoveries();
  }, [isReady]);
  const [conflict] = useStore(conflicts, (all) => all);
  return (
    <div className="ed-save-notices">
      <Unkept />
      {conflict && <Conflict key={conflict.draft.id} graphic={conflict} />}
      <Recovery />
    </div>
  );
}

/** Short notices are toasts: the window reads them out. */
function useNotices() {
  const t = useTranslate();
  const latest = useStore(notice, (now) => now);
  useEffect(() => {
    if (!latest) return;
    showToast({ text: t(latest.key, latest.vars), isWarning: !latest.isDone });
    notify(null);
  }, [latest, t]);
}

function useLeaveWords() {
  const t = useTranslate();
  useEffect(() => {
    askBeforeLeaving({
      title: t('control.studio.leave.title'),
      message: t('control.studio.leave.message'),
      detail: { kept: t('control.studio.leave.kept'), lost: t('control.studio.leave.lost') },
      stay: t('control.studio.leave.stay'),
      leave: t('control.studio.leave.leave'),
    });
  }, [t]);
}

function Unkept() {
  const t = useTranslate();
  const [first, ...others] = useStore(unkept, (all) => all);
  if (!first) return null;
  return (
    <Banner level="warn" alert fact={t('control.studio.unkept.title')}>
      {withOthers(t, 'control.studio.unkept.body', first.name, others.length)}
    </Banner>
  );
}

/** It takes no keyboard from whoever is typing: a space would choose for him. */
function Conflict({ graphic }: { graphic: ConflictingGraphic }) {
  const t = useTranslate();
  const [isBusy, setBusy] = useState(false);
  const { name } = graphic.draft;
  const run = async (resolve: () => ReturnType<typeof loadOtherVersion>) => {
    setBusy(true);
    const answer = await resolve();
    setBusy(false);
    if (!answer.ok) notify('control.studio.conflict.failed', { error: answer.error });
  };
  const copyName = t('control.studio.conflict.copyName', { name });
  return (
    <Banner
      level="warn"
      alert
      fact={t('control.studio.conflict.title')}
      actions={
        <>
          <Button size="s" disabled={isBusy} onClick={() => run(() => loadOtherVersion(graphic))}>
            {t('control.studio.conflict.load')}
          </Button>
          <Button size="s" disabled={isBusy} onClick={() => run(() => keepMineAsCopy(graphic, copyName))}>
            {t('control.studio.conflict.copy')}
          </Button>
        </>
      }
    >
      {t('control.studio.conflict.body', { name })}
    </Banner>
  );
}

function Recovery() {
  const t = useTranslate();
  const [first, ...others] = useStore(recoveries, (all) => all);
  const [isBusy, setBusy] = useState(false);
  if (!first) return null;
  return (
    <Banner
      level="note"
      fact={t('control.studio.recover.title')}
      actions={
        <>
          <Button
            size="s"
            busy={isBusy}
            onClick={() => {
              setBusy(true);
              void recover(first).finally(() => setBusy(false));
            }}
          >
            {t('control.studio.recover.recover')}
          </Button>
          <Button size="s" kind="quiet" disabled={isBusy} onClick={() => dismissRecovery(first)}>
            {t('control.studio.recover.discard')}
          </Button>
        </>
      }
    >
      {withOthers(t, 'control.studio.recover.body', first.doc.name, others.length)}
    </Banner>
  );
}

const withOthers = (t: ReturnType<typeof useTranslate>, key: string, name: string, count: number) =>
  count > 0 ? t(`${key}Many`, { name, count }) : t(key, { name });

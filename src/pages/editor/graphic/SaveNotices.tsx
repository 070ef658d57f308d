/*
 * Stacks the banners about unkept, conflicting, trashed and recoverable graphics. Each takes the
 * first entry of a module-wide store and is absent while that list is empty; the work behind the
 * buttons is done by the conflicts and recovery modules. Steps that answer later run through
 * useStep, which tells the buttons to wait and keeps the error for the banner's text. Mounting
 * also hands over the texts of the question asked before leaving.
 */
import { useEffect, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import type { Answer } from '../api/requests.ts';
import { askBeforeLeaving } from '../state/openWork.ts';
import { useStore } from '../state/store.ts';
import {
  bringBack,
  type ConflictingGraphic,
  conflicts,
  keepMineAsCopy,
  leaveInTrash,
  loadOtherVersion,
} from './conflicts.ts';
import { designs } from './designs.ts';
import { dismissRecovery, findRecoveries, recover, recoveries } from './recovery.ts';
import { unkept } from './recoveryCopies.ts';
import './saveNotices.css';
import './graphicTexts.ts';

/** What needs the operator so that nothing is lost, above all pages of the editors. */
export function SaveNotices() {
  useLeaveWords();
  const isReady = useStore(designs, ({ ready }) => ready);
  // The search waits for designs to be ready, and runs again only if that flag falls and rises or
  // the component is mounted anew.
  useEffect(() => {
    if (isReady) void findRecoveries();
  }, [isReady]);
  // One conflict is shown at a time; the next follows once this one leaves the store. Keys by
  // draft id give each graphic a fresh banner, so the error of one is not shown for another.
  const [conflict] = useStore(conflicts, (all) => all);
  return (
    <div className="ed-save-notices">
      <Unkept />
      {conflict &&
        (conflict.isTrashed() ? (
          <Trashed key={conflict.draft.id} graphic={conflict} />
        ) : (
          <Conflict key={conflict.draft.id} graphic={conflict} />
        ))}
      <Recovery />
    </div>
  );
}

function useLeaveWords() {
  const t = useTranslate();
  // The texts are handed over again when t changes, or the question would keep its old wording.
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
  // Both buttons share one step: while either runs both are disabled, so loading the other version
  // and keeping a copy cannot overlap.
  const { isBusy, failed, run } = useStep();
  const { name } = graphic.draft;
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
      {failed
        ? t('control.studio.conflict.failed', { error: failed })
        : t('control.studio.conflict.body', { name })}
    </Banner>
  );
}

function Trashed({ graphic }: { graphic: ConflictingGraphic }) {
  const t = useTranslate();
  // A failed step reuses the conflict's failure text, and the buttons come back for another try.
  const { isBusy, failed, run } = useStep();
  const { name } = graphic.draft;
  return (
    <Banner
      level="warn"
      alert
      fact={t('control.studio.trashed.title')}
      actions={
        <>
          <Button size="s" disabled={isBusy} onClick={() => run(() => bringBack(graphic))}>
            {t('control.studio.trashed.restore')}
          </Button>
          <Button size="s" kind="quiet" disabled={isBusy} onClick={() => run(() => leaveInTrash(graphic))}>
            {t('control.studio.trashed.leave')}
          </Button>
        </>
      }
    >
      {failed
        ? t('control.studio.conflict.failed', { error: failed })
        : t('control.studio.trashed.body', { name })}
    </Banner>
  );
}

function Recovery() {
  const t = useTranslate();
  const [first, ...others] = useStore(recoveries, (all) => all);
  // Hooks must run in the same order at each render, so this stands before the early return.
  const { isBusy, failed, run } = useStep();
  if (!first) return null;
  return (
    <Banner
      level="note"
      fact={t('control.studio.recover.title')}
      actions={
        <>
          <Button size="s" busy={isBusy} onClick={() => run(() => recover(first))}>
            {t('control.studio.recover.recover')}
          </Button>
          <Button size="s" kind="quiet" disabled={isBusy} onClick={() => dismissRecovery(first)}>
            {t('control.studio.recover.discard')}
          </Button>
        </>
      }
    >
      {failed
        ? t('control.studio.recover.failed', { error: failed })
        : withOthers(t, 'control.studio.recover.body', first.doc.name, others.length)}
    </Banner>
  );
}

/** One step at a time; `failed` is the code of the last one's failure. */
function useStep() {
  const [isBusy, setBusy] = useState(false);
  const [failed, setFailed] = useState<string | null>(null);
  // Does not look at isBusy itself: callers hold back their buttons with it. A failure is expected
  // as an Answer whose ok is false. An earlier error stays in view during a new try and goes once
  // a step succeeds.
  async function run(step: () => Promise<Answer>) {
    setBusy(true);
    const answer = await step();
    setBusy(false);
    setFailed(answer.ok ? null : answer.error);
  }
  return { isBusy, failed, run };
}

/**
 * Names the first and counts only the rest: three recoveries give the first one's name, count 2
 * and the key control.studio.recover.bodyMany; a single one takes the key without the ending.
 */
const withOthers = (t: ReturnType<typeof useTranslate>, key: string, name: string, count: number) =>
  count > 0 ? t(`${key}Many`, { name, count }) : t(key, { name });

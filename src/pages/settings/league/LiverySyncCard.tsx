/*
 * Shows the state of the paint sync, lets the operator switch it, start it, restore a car's own
 * paints or reload them in the simulator. The status comes from the bridge through
 * `useBridgeStatus`, and the answer to each action is written into the same state by `run`.
 * `SyncState` words the state of the sync as a whole, `CarPaints` that of one car. Restoring goes
 * through a confirmation first, and the number of backups decides whether there is anything to
 * restore.
 */
import { useState } from 'react';
import type { LiveryCarStatus, LiverySyncAnswer, LiverySyncStatus } from '#common/domain/bridge/liveries.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import './leagueTexts.ts';
import './league.css';

/**
 * Error codes of an answer and the texts for them. A code without an entry gives null in `run`,
 * which sets no message.
 */
const actionErrors: Readonly<Record<string, string>> = {
  CANNOT_RELOAD: 'control.settings.liveries.cannotReload',
  RESTORE_FAILED: 'control.settings.liveries.restoreFailed',
};
/** The operator's own paints wait for their return. */
const isReplaced = ({ backupCount }: LiveryCarStatus) => backupCount > 0;
/**
 * Maps a car's problem to the last part of its text key. A problem not listed here falls back to
 * 'generic' in `CarPaints`, with the raw code passed along for the text to name.
 */
const carProblems: Readonly<Record<string, string>> = {
  otherLeague: 'otherLeague',
  PAINT_UNUSABLE: 'paintUnusable',
  BANNER_FAILED: 'bannerFailed',
  PACK_INCOMPLETE: 'packIncomplete',
  PACK_UNAVAILABLE: 'packUnavailable',
};

/**
 * The league's paints in the simulator's folder on this PC, car by car, and the way back to one's own. Without a league
 * service only the way back is left.
 */
export function LiverySyncCard({ isServed }: { isServed: boolean }) {
  const t = useTranslate();
  const bridge = getBridge();
  const { liverySyncGetStatus, onLiverySyncStatus, liverySyncNow, liverySyncRestore, liveryReloadPaints } =
    bridge;
  // Live updates and the answers of the card's own actions end up in this one state, so the latest
  // to arrive is shown.
  const [status, setStatus] = useBridgeStatus(liverySyncGetStatus, onLiverySyncStatus);
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [restoring, setRestoring] = useState<LiveryCarStatus | null>(null);
  // Stands below the hooks, which must run on every render. It leaves the card out until a status
  // is there and on a bridge that lacks one of these methods; past this point the methods can be
  // called without further checks.
  if (!liverySyncGetStatus || !liverySyncNow || !liverySyncRestore || !liveryReloadPaints || !status)
    return null;

  // The path shared by all actions of the card: lock the buttons, drop the last error, await the
  // step, take over its answer. A step may give undefined, as when the bridge has no
  // `liverySyncSetEnabled`; then status and error stay as they are.
  const run = async (step: () => Promise<LiverySyncAnswer | LiverySyncStatus> | undefined) => {
    setBusy(true);
    setError(null);
    try {
      const answer = await step();
      // Answers come in two shapes, a wrapper with a `status` inside or the bare status. The
      // wrapped status is taken over even if `ok` is false, so a failed action still refreshes the
      // card.
      if (answer) setStatus('status' in answer ? answer.status : answer);
      if (answer && 'ok' in answer && !answer.ok) setError(actionErrors[answer.error ?? ''] ?? null);
    } catch {
      // A call that rejects carries no status, so the last one stays on screen beside this
      // message.
      setError('control.settings.notStored');
    }
    // Reached after failure too, since the catch above ends the rejection. Without that the
    // buttons would stay locked.
    setBusy(false);
  };
  const { enabled, syncing, cars, reloadSuggested, canReload } = status;
  // Without a league service the card stays only for the way back: one car with a `backupCount` of
  // 2 keeps it, while cars that all have 0 make it disappear.
  if (!isServed && !cars.some(isReplaced)) return null;
  return (
    <section className="lp-liveries" data-testid="league-liveries-card">
      <Line size="l" label={t('control.settings.liveries.title')} hint={t('control.settings.liveries.hint')}>
        <Toggle
          label={t('control.settings.liveries.enabled')}
          data-testid="livery-sync-enabled"
          on={enabled}
          disabled={isBusy}
          onChange={(on) => void run(() => bridge.liverySyncSetEnabled?.(on))}
        />
        <Button
          data-testid="livery-sync-now"
          disabled={isBusy || syncing || !enabled}
          onClick={() => void run(liverySyncNow)}
        >
          {t(syncing ? 'control.settings.liveries.syncing' : 'control.settings.liveries.syncNow')}
        </Button>
        <p className="set-note lp-row">{t('control.settings.liveries.tpNote')}</p>
        <SyncState status={status} />
      </Line>
      {cars.map((car) => (
        <CarPaints
          key={car.carPath}
          car={car}
          isOn={enabled}
          isBusy={isBusy}
          onRestore={() => setRestoring(car)}
        />
      ))}
      {reloadSuggested && (
        <div className="lp-bar">
          <span role="status" data-testid="livery-reload-hint">
            {t('control.settings.liveries.reloadHint')}
          </span>
          <Button
            data-testid="livery-reload"
            disabled={isBusy || !canReload}
            onClick={() => void run(liveryReloadPaints)}
          >
            {t('control.settings.liveries.reload')}
          </Button>
          <span className="set-note">{t('control.settings.liveries.ctrlR')}</span>
        </div>
      )}
      {error && <Message>{t(error)}</Message>}
      {restoring && (
        <ConfirmDialog
          title={t('control.settings.liveries.restoreConfirm', {
            n: restoring.backupCount,
            carPath: restoring.carPath,
          })}
          confirmWords={t('control.settings.liveries.restoreYes')}
          onCancel={() => setRestoring(null)}
          onConfirm={() => {
            // The dialog goes before the restore starts; `restoring` in this closure still names
            // the car for the next line.
            setRestoring(null);
            void run(() => liverySyncRestore(restoring.carPath));
          }}
        />
      )}
    </section>
  );
}

/** Why nothing is written, and when something last was. */
function SyncState({ status }: { status: LiverySyncStatus }) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const { block, error, syncing, lastSyncAt, paintsDir, cars } = status;
  // This block has two wordings: with the error 'TP_CHECK_FAILED' the text says that the check
  // failed, with any other error it is the block's own.
  const isUnchecked = block === 'tradingPaints' && error === 'TP_CHECK_FAILED';
  // Switching the sync off doesn't by itself bring back replaced paints, so an 'off' with backups
  // left is worded differently from a plain one.
  const isOffWithPaints = block === 'off' && cars.some(isReplaced);
  // For example, block 'off' with a car that has 2 backups gives 'offWithPaints', and with none it
  // gives 'off'. Without a block there is no key and so no text.
  const blockKey = isUnchecked ? 'tpCheckFailed' : isOffWithPaints ? 'offWithPaints' : block;
  const blockText = blockKey && t(`control.settings.liveries.block.${blockKey}`, { code: error ?? '' });
  // Judged by the block itself, so a failed check counts as grave as well. The remaining blocks,
  // 'off' among them, appear as a quiet note.
  const isGrave = block === 'tradingPaints' || block === 'error' || block === 'offline';
  // Null means that no sync has finished yet. While one is running, its text takes the place of
  // this one below.
  const last = lastSyncAt
    ? t('control.settings.liveries.lastSync', {
        time: new Date(lastSyncAt).toLocaleString(locale, { dateStyle: 'short', timeStyle: 'short' }),
      })
    : t('control.settings.liveries.never');
  return (
    <>
      {blockText && (
        <div className="lp-row" data-testid="livery-sync-block">
          {isGrave ? (
            <Message>{blockText}</Message>
          ) : (
            <p className="set-note" role="status">
              {blockText}
            </p>
          )}
        </div>
      )}
      <p className="set-note lp-row" data-testid="livery-sync-last">
        {syncing ? t('control.settings.liveries.syncing') : last}
        {paintsDir && ` ${t('control.settings.liveries.folder', { path: paintsDir })}`}
      </p>
      {cars.length === 0 && lastSyncAt && !block && (
        <p className="set-note lp-row" data-testid="livery-sync-empty">
          {t('control.settings.liveries.empty')}
        </p>
      )}
    </>
  );
}

function CarPaints({
  car,
  isOn,
  isBusy,
  onRestore,
}: {
  car: LiveryCarStatus;
  /**
   * Whether the sync is enabled. When it is off, the counts still show for a car with backups,
   * provided the roster isn't empty.
   */
  isOn: boolean;
  isBusy: boolean;
  onRestore: () => void;
}) {
  const t = useTranslate();
  // `leagueName` can be empty for a car that is listed only because of its backups; the heading
  // then is the bare `carPath`.
  const { carPath, carName, leagueName, approvedCount, rosterCount, missingCount, noPaint } = car;
  // The first three are summed to decide whether the line about changes appears. `backupCount` is
  // separate: with 0 changes and 2 backups that line is missing, yet the restore button is there
  // and says 2.
  const { written, removed, backedUp, backupCount, problem } = car;
  // Renamed to the names that the count texts use as placeholders.
  const counts = { approved: approvedCount, roster: rosterCount, missing: missingCount };
  return (
    <div className="lp-card" data-testid={`livery-car-${carPath}`}>
      <b>
        {leagueName
          ? t('control.settings.liveries.car', { league: leagueName, car: carName, carPath })
          : carPath}
      </b>
      {rosterCount > 0 && (isOn || isReplaced(car)) && (
        <p className="set-note">
          {t(
            noPaint === 'base'
              ? 'control.settings.liveries.countsBase'
              : 'control.settings.liveries.countsDefault',
            counts,
          )}
        </p>
      )}
      {written + removed + backedUp > 0 && (
        <p className="set-note" data-testid={`livery-car-changed-${carPath}`}>
          {t('control.settings.liveries.changed', { written, removed, backedUp })}
        </p>
      )}
      {problem && (
        <Message>
          {t(`control.settings.liveries.problem.${carProblems[problem] ?? 'generic'}`, { code: problem })}
        </Message>
      )}
      {isReplaced(car) && (
        <Button size="s" data-testid={`livery-restore-${carPath}`} disabled={isBusy} onClick={onRestore}>
          {t('control.settings.liveries.restore', { n: backupCount })}
        </Button>
      )}
    </div>
  );
}

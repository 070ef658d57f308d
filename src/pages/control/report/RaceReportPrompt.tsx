/*
 * Offers the report of a race that is over: as a dialog when the window is about to quit,
 * otherwise as a banner above the result. The race, its report and the steps to save, skip or
 * retry come from `useReportPrompt`; the only state held here is the report that somebody has
 * opened to read. That reader's dialog is drawn beside the offer, so it outlives the offer.
 */
import { useState } from 'react';
import type { ReportKey } from '#common/domain/bridge/reports.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Dialog } from '../../core/ui/Dialog.tsx';
import { ResultOfSession } from '../league/ResultOfSession.tsx';
import { RaceReportDialog } from './RaceReportDialog.tsx';
import { ResultToCount } from './ResultToCount.tsx';
import { placeOfRace } from './reportText.ts';
import { useHubExport } from './useHubExport.ts';
import { type PromptReport, useReportPrompt } from './useReportPrompt.ts';
import './reportTexts.ts';
import './report.css';

const enrichment = {
  confirmed: 'control.reportPrompt.enrichConfirmed',
  pending: 'control.reportPrompt.enrichPending',
  unavailable: 'control.reportPrompt.enrichUnavailable',
} as const;

/** Asks about the report of a race that is over. */
export function RaceReportPrompt() {
  const t = useTranslate();
  const { prompt, report, state, save, refresh, retry, skip, cancelQuit, past, dropPast } = useReportPrompt();
  const { exportReport } = useHubExport();
  const [opened, read] = useState<PromptReport | null>(null);
  // The queue is worked off from its front. Without a prompt `past` still shows its result, but
  // then without the banner, and it can be closed with `dropPast`.
  const race = prompt ? prompt.queue[0] : past;
  if (!race) return null;

  const isBusy = state === 'saving';
  const isQuit = prompt?.mode === 'before-quit';
  // While a report is at hand the line tells how its official results stand; in other states the
  // state's own name picks the text, as `loadFailed` does.
  const status =
    state === 'ready' || state === 'saving'
      ? report && t(enrichment[report.enrichment])
      : t(`control.reportPrompt.${state}`);
  // The race on show is part of the queue and isn't counted: with three in it, two remain.
  const more = prompt ? prompt.queue.length - 1 : 0;
  // These buttons are locked during a save, so that no skip, retry or cancel gets in its way.
  const key = (words: string, onClick: () => void) => (
    <Button kind="quiet" size={isQuit ? 'm' : 's'} disabled={isBusy} onClick={onClick}>
      {t(words)}
    </Button>
  );
  // Either the report itself couldn't be loaded, or it is there without confirmed results. Once
  // they are confirmed there is no retry button.
  const retryKey =
    state === 'loadFailed'
      ? key('control.reportPrompt.retryLoad', retry)
      : report && report.enrichment !== 'confirmed' && key('control.reportPrompt.retry', retry);
  // Opens at once with the report at hand and asks for a newer one afterwards; `inHand` swaps that
  // in when it comes.
  const open = () => {
    read(report);
    refresh();
  };
  const readKey = report && key('control.reportPrompt.open', open);
  // Stays with its reader when the next session takes the offer away. Until then it is kept up to date.
  const inHand = opened && report && isSameRace(report.frozen, opened.frozen) ? report : opened;
  const skipKey = key(isQuit ? 'control.reportPrompt.skipQuit' : 'control.reportPrompt.notNow', skip);
  const saveKey = (
    <Button
      kind={isQuit ? 'primary' : 'key'}
      size={isQuit ? 'm' : 's'}
      busy={isBusy}
      disabled={!report}
      onClick={() => void save()}
    >
      {t('control.reportPrompt.save')}
    </Button>
  );

  // Closing the quit dialog counts as a cancel, and is ignored during a save.
  return (
    <>
      {isQuit ? (
        <Dialog
          wide
          title={t('control.reportPrompt.title')}
          onClose={() => !isBusy && cancelQuit()}
          actions={
            <>
              {key('control.reportPrompt.cancel', cancelQuit)}
              {skipKey}
              {saveKey}
            </>
          }
        >
          {report && <b className="rep-race">{placeOfRace(report.frozen)}</b>}
          <p role="status">{status}</p>
          {more > 0 && <p>{t('control.reportPrompt.remaining', { n: more })}</p>}
          <div className="rep-tools">
            {readKey}
            {retryKey}
          </div>
        </Dialog>
      ) : (
        <div className="rep-offer">
          {prompt && (
            <Banner
              level="note"
              fact={t('control.reportPrompt.ready')}
              actions={
                <>
                  {retryKey}
                  {readKey}
                  {skipKey}
                  {saveKey}
                </>
              }
            >
              {status}
            </Banner>
          )}
          <ResultToCount />
          <ResultOfSession {...race} onClose={prompt ? undefined : dropPast} />
        </div>
      )}
      {inHand && (
        <RaceReportDialog
          report={inHand.report}
          tools={
            <Button disabled={isBusy} onClick={() => void exportReport(inHand.frozen)}>
              {t('control.hubExport.button')}
            </Button>
          }
          onClose={() => read(null)}
        />
      )}
    </>
  );
}

/**
 * Both numbers are needed: sessions of one event share the first, so 5/1 and 5/2 are different
 * races.
 */
const isSameRace = (a: ReportKey, b: ReportKey) =>
  a.subSessionId === b.subSessionId && a.sessionNum === b.sessionNum;

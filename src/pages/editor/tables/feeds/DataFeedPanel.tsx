/*
 * Sets up where a table gets its rows from by itself, a spreadsheet or a JSON address, and shows
 * how that goes. The saved feed comes from feeds and is turned into a form; the first edit makes a
 * typed copy that is shown from then on. Saving sends this copy through feeds.send and drops it on
 * success, so the form follows the saved feed again. FeedFields draws the fields for the chosen
 * source, SheetSteps the instructions for a spreadsheet, and FeedHealth the state of the saved
 * feed.
 */
import { useState } from 'react';
import type { DataFeedConfig } from '#common/document/data/dataFeeds.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { CopyButton } from '../../../core/ui/CopyButton.tsx';
import { Disclosure } from '../../../core/ui/Disclosure.tsx';
import { Empty, Loading } from '../../../core/ui/Empty.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { Segments } from '../../../core/ui/Segments.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { useKeptState } from '../../../core/ui/useKeptState.ts';
import { sheetScript } from '../../../settings/championship/sheetScript.ts';
import { loadCustomData } from '../../data/customData.ts';
import { useBegunName } from '../useBegun.ts';
import { useSaveTable } from '../useSaveTable.ts';
import { FeedHealth } from './FeedHealth.tsx';
import { emptyFeedForm, type FeedForm, feedOf, formOf, LEAST_SECONDS, secondsOf } from './feedForm.ts';
import type { Feeds } from './useTableFeeds.ts';
import '../tablesTexts.ts';

/**
 * The longest texts the fields take, in characters.
 */
const limits = { tab: 100, token: 200, path: 200 };

/** Where one table gets its rows from by itself, and how that is going. */
export function DataFeedPanel({ table, feeds }: { table: CustomDataCollection; feeds: Feeds }) {
  const t = useTranslate();
  // It may hold a password, which has no place in the browser's storage.
  const [typed, setTyped] = useKeptState<FeedForm | null>(useBegunName(table.id, 'feed'), null);
  /** Null: as the feed wants it. */
  const [isOpen, setOpen] = useState<boolean | null>(null);
  // Shared by both keys: while one piece of work runs, the save key shows as busy and the refresh
  // key is disabled.
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<'invalid' | 'failed' | null>(null);
  const known = feeds.feeds;
  // Undefined both before the feeds are loaded and when this table has none. Only own keys count,
  // so an id that is also the name of something built into objects finds nothing by mistake.
  const saved = known && Object.hasOwn(known, table.id) ? known[table.id] : undefined;
  // Later answers tell how it goes: what is being typed stays.
  const form = typed ?? (known && formOf(saved?.config));

  // Without a form the kind still has to be something, as it helps to decide whether the section
  // stands open.
  const { kind } = form ?? emptyFeedForm;
  // Puts the changed fields over the form as drawn, so the others stay: choosing another source
  // keeps the address and the seconds. Does nothing until there is a form.
  const change = (next: Partial<FeedForm>) => form && setTyped({ ...form, ...next });
  const run = async (work: () => Promise<unknown>) => {
    setBusy(true);
    await work();
    setBusy(false);
  };
  const save = () =>
    run(async () => {
      // The key is drawn only with a form, but the type still allows none.
      if (!form) return;
      setError(null);
      // With the source set to none this is sent as well: the save key stays there as long as a
      // feed is saved, so that the choice can be stored.
      const answer = await feeds.send({ type: 'set', collectionId: table.id, feed: feedOf(form) });
      // After a refusal the typed form stays, so it can be mended and sent again. Only
      // feed_invalid has words of its own; every other error is told as failed.
      if (answer.ok) setTyped(null);
      else setError(answer.error === 'feed_invalid' ? 'invalid' : 'failed');
    });
  const refresh = () =>
    run(async () => {
      // Only the table's id is sent, so what is typed but not saved has no part in it.
      const answer = await feeds.send({ type: 'refresh', collectionId: table.id });
      // The answer brings no rows into the tables here; they are loaded separately, and only after
      // a success.
      if (answer.ok) await loadCustomData();
    });
  // The section follows the feed until somebody opens or closes it; from then on that choice
  // counts. Loading, a failed loading and the form exclude each other, as the first two ask for a
  // missing form. A form that is already being typed therefore stays when loading fails.
  return (
    <Disclosure
      title={t('control.myData.feed.title')}
      open={isOpen ?? (saved !== undefined || kind !== 'none')}
      onToggle={setOpen}
    >
      <p className="mydata-hint">{t('control.myData.feed.intro')}</p>
      {!form && !feeds.hasFailed && (
        <div role="status" aria-label={t('control.myData.feed.loading')}>
          <Loading />
        </div>
      )}
      {!form && feeds.hasFailed && (
        <Empty
          isError
          fact={t('control.myData.feed.loadError')}
          action={<Button onClick={() => void feeds.reload()}>{t('control.myData.feed.retry')}</Button>}
        >
          {t('control.panelState.onAirUnchanged')}
        </Empty>
      )}
      {form && (
        <>
          <Segments
            label={t('control.myData.feed.source')}
            value={kind}
            choices={(['none', 'sheet', 'json'] as const).map((value) => ({
              value,
              label: t(`control.myData.feed.kind.${value}`),
            }))}
            onChange={(next) => change({ kind: next })}
          />
          {kind !== 'none' && <FeedFields {...{ table, form, change }} saved={saved?.config} />}
          {error && <Message>{t(`control.myData.feed.saveError.${error}`)}</Message>}
          {(kind !== 'none' || saved) && (
            <div className="mydata-keys">
              <Button busy={isBusy} onClick={() => void save()}>
                {t('control.myData.feed.save')}
              </Button>
              {saved && (
                <Button kind="quiet" icon="refresh" disabled={isBusy} onClick={() => void refresh()}>
                  {t('control.myData.feed.refreshNow')}
                </Button>
              )}
            </div>
          )}
          {saved && (
            <FeedHealth table={table} status={saved.status} isSheet={saved.config.kind === 'sheet'} />
          )}
        </>
      )}
    </Disclosure>
  );
}

interface FieldsProps {
  table: CustomDataCollection;
  form: FeedForm;
  change: (next: Partial<FeedForm>) => void;
  /**
   * The feed as it was last saved, not as typed. It is needed only to tell whether a password is
   * stored.
   */
  saved: DataFeedConfig | undefined;
}

/**
 * The address and the seconds are shared by both sources; the tab and the password belong to a
 * spreadsheet, the path to the rows to JSON.
 */
function FeedFields({ table, form, change, saved }: FieldsProps) {
  const t = useTranslate();
  const isSheet = form.kind === 'sheet';
  // A stored password shows only as a flag, so the placeholder tells of it while the field stays
  // as typed. It counts for the saved address alone: a space typed behind the address changes
  // nothing, but another address makes the placeholder say that there is none.
  const hasToken = saved?.kind === 'sheet' && saved.hasToken && saved.url === form.url.trim();
  // The seconds go from LEAST_SECONDS to 3600, which is an hour. The last hint takes its number
  // from secondsOf, not straight from the field.
  return (
    <>
      <Line label={t(isSheet ? 'control.myData.feed.sheetUrl' : 'control.myData.feed.jsonUrl')}>
        <TextField
          wide
          inputMode="url"
          spellCheck={false}
          placeholder="https://…"
          value={form.url}
          onChange={(url) => change({ url })}
        />
      </Line>
      {isSheet ? (
        <>
          <SheetSteps table={table} />
          <Line label={t('control.myData.feed.tab')}>
            <TextField wide value={form.tab} maxLength={limits.tab} onChange={(tab) => change({ tab })} />
          </Line>
          <Line label={t('control.myData.feed.token')}>
            <TextField
              wide
              type="password"
              autoComplete="off"
              maxLength={limits.token}
              placeholder={t(hasToken ? 'control.myData.feed.tokenSet' : 'control.myData.feed.tokenNone')}
              value={form.token}
              onChange={(token) => change({ token })}
            />
          </Line>
          <p className="mydata-hint">{t('control.myData.feed.sheetHelp')}</p>
        </>
      ) : (
        <>
          <Line label={t('control.myData.feed.rowsPath')}>
            <TextField
              wide
              spellCheck={false}
              maxLength={limits.path}
              placeholder={t('control.myData.feed.rowsPlaceholder')}
              value={form.rowsPath}
              onChange={(rowsPath) => change({ rowsPath })}
            />
          </Line>
          <p className="mydata-hint">{t('control.myData.feed.jsonHelp')}</p>
        </>
      )}
      <Line label={t('control.myData.feed.every', { min: LEAST_SECONDS })}>
        <NumberField
          value={form.pollSec}
          min={LEAST_SECONDS}
          max={3600}
          unit="s"
          onCommit={(pollSec) => change({ pollSec })}
        />
      </Line>
      <p className="mydata-hint">{t('control.myData.feed.mapHelp')}</p>
      <p className="mydata-hint">{t('control.myData.feed.whenOnAir', { seconds: secondsOf(form) })}</p>
    </>
  );
}

/** How a spreadsheet learns to answer. */
function SheetSteps({ table }: { table: CustomDataCollection }) {
  const t = useTranslate();
  // The first step saves a template made from this table.
  const save = useSaveTable();
  // The script is the same for each table and is copied as it stands.
  return (
    <ol className="mydata-steps">
      <li>
        <span>{t('control.myData.feed.step1')}</span>
        <Button size="s" onClick={() => save(table)}>
          {t('control.myData.csv.template')}
        </Button>
      </li>
      <li>
        <span>{t('control.myData.feed.step2')}</span>
        <CopyButton
          size="s"
          text={sheetScript}
          words={[t('control.myData.feed.copyScript'), t('control.myData.feed.copied')]}
        />
      </li>
      <li>
        <span>{t('control.myData.feed.step3')}</span>
      </li>
      <li>
        <span>{t('control.myData.feed.step4')}</span>
      </li>
    </ol>
  );
}

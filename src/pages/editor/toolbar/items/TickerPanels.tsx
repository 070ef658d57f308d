/*
 * Panels for a selected ticker: what it lists, how many items, how fast, how far apart, which way
 * and how long a page stays. They read it through useTicker and draw nothing without one. Number
 * and duration fields write through its set, whereas chips need an edit that can also be tried
 * out, which changeTicker builds. Both merge a patch by way of normaliseTicker. Changing between
 * cars and standings is the special case, as the row has to follow the list.
 */
import { elementDefaults } from '#common/document/format/defaults.ts';
import type { TickerElement } from '#common/document/format/elements.ts';
import { tickerLimits as limits } from '#common/document/format/limits.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { isChampionshipList } from '#common/domain/data/lists.ts';
import type { Patch } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { useTables } from '../../data/customData.ts';
import { normaliseTicker } from '../../doc/tickerSettings.ts';
import { RecordListFields } from '../../lists/RecordListFields.tsx';
import { rebindRow } from '../../lists/rebindRow.ts';
import { DurationField } from '../../style/motion/DurationField.tsx';
import { EditChips } from './EditChips.tsx';
import { editOf, useEdit } from './useEdit.ts';
import './itemTexts.ts';

/**
 * Gives back an edit without applying it; EditChips decides whether it is a trial or a change.
 */
const changeTicker = (patch: Patch<TickerElement>) =>
  editOf('ticker', (ticker) => normaliseTicker(ticker, patch));

/**
 * Pairs the selected ticker with a way to change it at once. The empty value of useEdit passes
 * through, so callers have to check before they read the ticker.
 */
function useTicker() {
  const edit = useEdit('ticker');
  return (
    edit && {
      ticker: edit.element,
      // Merges into the ticker as it is when the change runs, so that a patch needs to name just
      // the fields it touches.
      set: (patch: Patch<TickerElement>, mark?: string) =>
        edit.change((ticker) => normaliseTicker(ticker, patch), mark),
    }
  );
}

/** Cars of the race, or the championship. */
export function TickerListPanel() {
  const t = useTranslate();
  const edit = useTicker();
  const tables = useTables();
  if (!edit) return null;
  // A "topN" list may come without its own n; the field below then shows maxItems in its place.
  const { list, maxItems } = edit.ticker;
  return (
    <>
      <EditChips
        label={t('control.studio.ticker.source')}
        values={['cars', 'standings']}
        value={isChampionshipList(list) ? 'standings' : 'cars'}
        nameOf={(source) => t(`control.studio.ticker.source.${source}`)}
        edit={(source) => {
          // Choosing the kind that is there already must not reset the list: a top 5 would turn
          // into a top of maxItems. An edit has to be returned all the same, so it is one with an
          // empty patch.
          if ((source === 'standings') === isChampionshipList(list)) return changeTicker({});
          // A new list of cars starts with as many as the ticker shows: with maxItems at 12 it is
          // { type: 'topN', n: 12 }.
          const next: ListSource =
            source === 'standings' ? { type: 'championshipStandings' } : { type: 'topN', n: maxItems };
          // List and row change in one edit. The row was bound to the records of the old list, so
          // rebindRow gets both lists to carry it over; changing the list alone would leave the
          // row with its old bindings.
          return editOf('ticker', (ticker) =>
            normaliseTicker(ticker, { list: next, row: rebindRow(ticker.row, list, next, tables) }),
          );
        }}
      />
      <RecordListFields list={list} onList={(next) => edit.set({ list: next }, 'list')} />
      {list.type === 'topN' && (
        <Line label={t('control.studio.ticker.topCars')} size="s">
          <NumberField
            value={list.n ?? maxItems}
            min={limits.items[0]}
            max={limits.items[1]}
            onCommit={(n) => edit.set({ list: { type: 'topN', n } }, 'list')}
          />
        </Line>
      )}
    </>
  );
}

/**
 * Patches maxItems and does not name the n of a "topN" list, which has a field of its own in the
 * list panel. Both fields share the same range.
 */
export function TickerCountPanel() {
  const t = useTranslate();
  const edit = useTicker();
  return (
    edit && (
      <Line label={t('control.studio.toolbar.tickerCount')} size="s">
        <NumberField
          value={edit.ticker.maxItems}
          min={limits.items[0]}
          max={limits.items[1]}
          onCommit={(maxItems) => edit.set({ maxItems }, 'maxItems')}
        />
      </Line>
    )
  );
}

/**
 * The speed is in pixels per second, and the field moves in steps of 10 within the limits.
 */
export function TickerSpeedPanel() {
  const t = useTranslate();
  const edit = useTicker();
  return (
    edit && (
      <Line label={t('control.studio.ticker.speed')} size="s">
        <NumberField
          unit="px/s"
          value={edit.ticker.speedPxPerSec}
          min={limits.pxPerSec[0]}
          max={limits.pxPerSec[1]}
          step={10}
          onCommit={(speedPxPerSec) => edit.set({ speedPxPerSec }, 'speed')}
        />
      </Line>
    )
  );
}

export function TickerSpacingPanel() {
  const t = useTranslate();
  const edit = useTicker();
  if (!edit) return null;
  // The gap may be unset and then shows its default; the item width is shown as the ticker has it.
  const { gap = elementDefaults.ticker.gap, itemWidth } = edit.ticker;
  return (
    <>
      <Line label={t('control.studio.ticker.gap')} size="s">
        <NumberField
          unit="px"
          value={gap}
          min={limits.gap[0]}
          max={limits.gap[1]}
          onCommit={(px) => edit.set({ gap: px }, 'gap')}
        />
      </Line>
      <Line label={t('control.studio.ticker.itemWidth')} size="s">
        <NumberField
          unit="px"
          value={itemWidth}
          min={limits.itemWidth[0]}
          max={limits.itemWidth[1]}
          onCommit={(px) => edit.set({ itemWidth: px }, 'itemWidth')}
        />
      </Line>
    </>
  );
}

/**
 * An unset direction shows the default as chosen, and a click on a chip writes it out.
 */
export function TickerDirectionPanel() {
  const t = useTranslate();
  const edit = useTicker();
  if (!edit) return null;
  return (
    <EditChips
      label={t('control.studio.toolbar.tickerDirection')}
      values={['left', 'right']}
      value={edit.ticker.direction ?? elementDefaults.ticker.direction}
      nameOf={(direction) => t(`control.studio.ticker.direction.${direction}`)}
      edit={(direction) => changeTicker({ direction })}
    />
  );
}

/** Where nothing may move, it shows page after page. */
export function TickerHoldPanel() {
  const t = useTranslate();
  const edit = useTicker();
  if (!edit) return null;
  // The hold is kept in milliseconds, and the limits are passed in the same unit, although the
  // label speaks of seconds.
  const { pageHoldMs = elementDefaults.ticker.pageHoldMs } = edit.ticker;
  return (
    <>
      <p className="ui-section-hint">{t('control.studio.ticker.holdHint')}</p>
      <DurationField
        label={t('control.studio.ticker.holdSeconds')}
        value={pageHoldMs}
        min={limits.pageHoldMs[0]}
        max={limits.pageHoldMs[1]}
        onChange={(ms) => edit.set({ pageHoldMs: ms }, 'pageHoldMs')}
      />
    </>
  );
}

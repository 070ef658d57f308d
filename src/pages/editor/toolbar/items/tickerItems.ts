// Lists that run through the picture.
import { elementDefaults } from '#common/document/format/defaults.ts';
import type { ToolbarItems } from '../items.ts';
import { opens, toolOf } from './makeItems.ts';
import './itemTexts.ts';

/**
 * The six panels below share this module. It is fetched when the first of them is asked for; the
 * others then find it loaded.
 */
const load = () => import('./TickerPanels.tsx');

/** They keep their identity, so that a panel which was open before is there at once. */
const panels = {
  // Each loader is made once, here, and not inside the items, since items are made anew for each
  // context while the loader has to stay the same function.
  rows: () => load().then((m) => m.TickerListPanel),
  count: () => load().then((m) => m.TickerCountPanel),
  speed: () => load().then((m) => m.TickerSpeedPanel),
  spacing: () => load().then((m) => m.TickerSpacingPanel),
  direction: () => load().then((m) => m.TickerDirectionPanel),
  hold: () => load().then((m) => m.TickerHoldPanel),
};

/**
 * Apart from `tickerDirection` these are fixed keys, labelled by their id. That one shows its
 * present value in place of its name: a ticker without a direction falls back to the one in
 * `elementDefaults`, so the key has words for it even when the document says nothing.
 */
export const tickerItems = {
  tickerRows: toolOf(['ticker'], 'tickerRows', opens('layout-rows', panels.rows)),
  tickerCount: toolOf(['ticker'], 'tickerCount', opens('hash', panels.count)),
  tickerSpeed: toolOf(['ticker'], 'tickerSpeed', opens('gauge', panels.speed)),
  tickerSpacing: toolOf(['ticker'], 'tickerSpacing', opens('spacing-horizontal', panels.spacing)),
  tickerDirection: toolOf(
    ['ticker'],
    'tickerDirection',
    ({ direction = elementDefaults.ticker.direction }, { t }) => ({
      ...opens('layout-distribute-horizontal', panels.direction),
      label: t(`control.studio.ticker.direction.${direction}`),
      value: 'plain',
    }),
  ),
  tickerHold: toolOf(['ticker'], 'tickerHold', opens('stopwatch', panels.hold)),
} satisfies ToolbarItems;

/*
 * Shows the tables as a row of tabs, with a key behind them that opens cards for starting a new
 * table. Which tab is chosen is held by the parent: a click or a key press reports an id through
 * onSelect, and the new choice comes back as selected. Just the opening of the cards is kept here,
 * and it ends with a choice or a new table. The cards can also stand alone, as a start when there
 * are no tables.
 */
import { type KeyboardEvent, useRef, useState } from 'react';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import { type CustomDataScope, customDataScopes } from '#common/document/data/types.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import type { IconName } from '../../core/ui/icons.ts';
import { moveFocus } from '../../core/ui/moveFocus.ts';
import type { Tables } from '../data/customDataStore.ts';
import './tablesTexts.ts';

interface TabsProps {
  tables: Tables;
  selected: string;
  /** Of the panel that the chosen tab shows. */
  panelId: string;
  onSelect: (id: string) => void;
  onAdd: (scope: CustomDataScope) => void;
}

export function DataTableTabs({ tables, selected, panelId, onSelect, onAdd }: TabsProps) {
  const t = useTranslate();
  const list = useRef<HTMLDivElement>(null);
  const [isAdding, setAdding] = useState(false);
  // At the limit both the key and the cards are disabled, so cards that were already open can't
  // add one table too many.
  const isFull = tables.length >= customDataLimits.collections;
  // The cards close first, so a change of table doesn't leave them open above another one.
  const choose = (id: string) => {
    setAdding(false);
    onSelect(id);
  };
  // The tabs are read from the page in the order they are shown. Where moveFocus gives back a tab,
  // its data-tab holds the id, and that table is chosen at once. For other keys there is no id and
  // nothing happens.
  const onKeyDown = (event: KeyboardEvent) => {
    const tabs = [...(list.current?.querySelectorAll<HTMLElement>('[role=tab]') ?? [])];
    const id = moveFocus(event, tabs, 'row')?.dataset.tab;
    if (id) choose(id);
  };
  return (
    <>
      <div className="mydata-tabs">
        <div ref={list} role="tablist" aria-label={t('control.myData.tables')} onKeyDown={onKeyDown}>
          {tables.map(({ id, name, scope }) => (
            <button
              key={id}
              id={tabId(id)}
              type="button"
              role="tab"
              data-tab={id}
              aria-selected={id === selected}
              aria-controls={id === selected ? panelId : undefined}
              tabIndex={id === selected ? 0 : -1}
              className={id === selected ? 'on' : ''}
              onClick={() => choose(id)}
            >
              {name}
              <small>{t(`control.myData.kind.${scope}`)}</small>
            </button>
          ))}
        </div>
        <Button
          kind="quiet"
          icon="plus"
          disabled={isFull}
          aria-expanded={isAdding}
          onClick={() => setAdding(!isAdding)}
        >
          {t('control.myData.newTable')}
        </Button>
      </div>
      {isAdding && (
        <NewTableCards
          isFull={isFull}
          onAdd={(scope) => {
            setAdding(false);
            onAdd(scope);
          }}
        />
      )}
    </>
  );
}

/**
 * The one place where the id of a tab is made. MyData uses it to label the panel and to focus the
 * tab of a new table, so both depend on the same form.
 */
export function tabId(tableId: string): string {
  return `mydata-tab-${tableId}`;
}

const icons: Readonly<Record<CustomDataScope, IconName>> = {
  driver: 'steering-wheel',
  team: 'users',
  class: 'car',
  broadcast: 'broadcast',
};
/**
 * Puts broadcast last and leaves the others in their order: a pair with broadcast first gives 1 -
 * 0 = 1 and is swapped, a pair without it gives 0. toSorted makes a copy, so the shared list isn't
 * changed.
 */
const order = customDataScopes.toSorted((a, b) => Number(a === 'broadcast') - Number(b === 'broadcast'));

interface CardsProps {
  /**
   * Disables the cards. Left out, as on the start screen, they can be pressed.
   */
  isFull?: boolean;
  /** Nothing is there yet: they stand alone. */
  isStart?: boolean;
  onAdd: (scope: CustomDataScope) => void;
}

/** What a table can be about. */
export function NewTableCards({ isFull = false, isStart = false, onAdd }: CardsProps) {
  const t = useTranslate();
  return (
    <section className={`mydata-cards ${isStart ? 'start' : ''}`} aria-label={t('control.myData.newTable')}>
      {isStart && <h2>{t('control.myData.start.title')}</h2>}
      <div>
        {order.map((scope) => (
          <button key={scope} type="button" disabled={isFull} onClick={() => onAdd(scope)}>
            <Icon name={icons[scope]} size={20} />
            <b>{t(`control.myData.kind.${scope}`)}</b>
            <small>{t(`control.myData.card.${scope}`)}</small>
          </button>
        ))}
      </div>
    </section>
  );
}

/*
 * Shows lists and what opens beside a key: tabs, badges, menus, a floating panel, plain rows and a
 * list that can be put in order. Three separate pieces of state carry it: the chosen tab, the
 * order of the lines and the element that the floating panel hangs on. The tabs and their panel
 * are tied by the same id, which has to be changed in both places together.
 */
import { useState } from 'react';
import { Badge, Count } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { MenuButton, type MenuItem } from '../../core/ui/Menu.tsx';
import { MoveKeys } from '../../core/ui/MoveKeys.tsx';
import { OrderList } from '../../core/ui/OrderList.tsx';
import { PanelFloat } from '../../core/ui/PanelFloat.tsx';
import { Row } from '../../core/ui/Row.tsx';
import { Tabs, tabPanel } from '../../core/ui/Tabs.tsx';

/**
 * Used by both menu buttons. It mixes a heading, entries and the bare word "rule", which stands
 * between entries in place of an object, so code that walks the list must tell the string from the
 * objects first.
 */
const menu: readonly MenuItem[] = [
  { heading: 'Live Timing' },
  { label: 'Float', icon: 'picture-in-picture-off', onSelect: () => {} },
  { label: 'Open in own window', icon: 'external-link', onSelect: () => {} },
  { label: 'Class positions', icon: 'list-numbers', on: true, keys: 'C', onSelect: () => {} },
  { label: 'Move left', icon: 'arrow-left', disabled: true, onSelect: () => {} },
  'rule',
  { label: 'Close panel', icon: 'x', warn: true, onSelect: () => {} },
];

export function Lists() {
  // Moves the mark among the tabs only. The panel below draws the same badges and keys for each
  // tab, as this sample has no content to switch.
  const [tab, setTab] = useState('drivers');
  // Each line is its own key and its own name through String, so no text may occur twice. A move
  // hands back the whole new list, which is stored as it comes; removing filters by equal text, so
  // taking out "Pit stops" leaves the other three in order, and a double would vanish with it.
  const [order, setOrder] = useState(['Lap time', 'Gap to the leader', 'Pit stops', 'Places gained']);
  // The element and the open state in one: null means closed. It is kept in state and not in a ref
  // because the panel has to be drawn when it changes. currentTarget gives the Button's own
  // element even if the press lands on something inside it. Closing sets null, which unmounts the
  // panel.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  return (
    <div className="kit-stack">
      <Tabs
        id="kit-lists"
        label="League"
        value={tab}
        onChange={setTab}
        tabs={[
          { value: 'drivers', label: 'Drivers', icon: 'users' },
          { value: 'classes', label: 'Classes', icon: 'list-numbers' },
          { value: 'schedule', label: 'Schedule', icon: 'calendar-event', count: 12 },
          { value: 'season', label: 'Season', icon: 'trophy', disabled: true },
        ]}
      />
      <div {...tabPanel('kit-lists')} className="kit-line">
        <Badge tone="air">On air</Badge>
        <Badge tone="ready">Ready</Badge>
        <Badge tone="next">Preview</Badge>
        <Badge tone="warn">No data</Badge>
        <Badge>Pit</Badge>
        <Count value={28} />
        <MenuButton label="Panel" items={menu} />
        <MenuButton label="Add a panel" items={menu} icon="plus">
          Panel
        </MenuButton>
        <Button onClick={(event) => setAnchor(event.currentTarget)}>Controls</Button>
        {anchor && (
          <PanelFloat label="Controls" anchor={anchor} onClose={() => setAnchor(null)}>
            {(leave) => <Button onClick={leave}>Done</Button>}
          </PanelFloat>
        )}
        <MoveKeys upLabel="Move up" downLabel="Move down" onUp={undefined} onDown={() => {}} />
      </div>
      <div className="kit-halves">
        <div>
          <Row icon="sun">Appearance</Row>
          <Row icon="bolt" selected end={<Count value={3} />}>
            Automations
          </Row>
          <Row icon="keyboard" disabled>
            Hotkeys
          </Row>
        </div>
        <OrderList
          label="Lines"
          items={order}
          keyOf={String}
          nameOf={String}
          onMove={setOrder}
          onRemove={(item) => setOrder(order.filter((other) => other !== item))}
        />
      </div>
    </div>
  );
}

/*
 * Tests the controls as an operator meets them, in a real browser with real keys and presses. Most
 * tests draw a control, act on it and look at what its callback heard, where the focus is or what
 * the page shows. Where a control needs its value handed back, a small `Host` component keeps the
 * state. Steps that finish later are waited for, and `flushSync` is used where the next line needs
 * the drawing done.
 */
import { useState } from 'react';
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '../../../../tests/setup/show.tsx';
import { AppWindow } from './AppWindow.tsx';
import { Button } from './Button.tsx';
import { ColourField } from './ColourField.tsx';
import { Combobox } from './Combobox.tsx';
import { ConfirmButton } from './ConfirmButton.tsx';
import { Dialog } from './Dialog.tsx';
import { Group } from './Group.tsx';
import { Line } from './Line.tsx';
import { MenuButton } from './Menu.tsx';
import { NestedSection } from './NestedSection.tsx';
import { NumberField } from './NumberField.tsx';
import { requestNestedReveal } from './nestedReveal.ts';
import { OrderList } from './OrderList.tsx';
import { PanelFloat } from './PanelFloat.tsx';
import { PersonName } from './PersonName.tsx';
import { Select } from './Select.tsx';
import { Slider } from './Slider.tsx';
import { type Column, Table } from './Table.tsx';
import { Toggle } from './Toggle.tsx';

/**
 * The label goes before the words, as it does for screen readers. The first match in the page
 * wins, and a name that isn't there only fails where the element is used.
 */
const named = (name: string) =>
  [...document.querySelectorAll<HTMLElement>('button, input')].find(
    (element) => (element.ariaLabel ?? element.textContent) === name,
  ) as HTMLElement;
const focused = () => document.activeElement?.ariaLabel ?? document.activeElement?.textContent;

test('the number beside a slider can be typed between its steps', async () => {
  const onCommit = vi.fn();
  await show(
    <Slider label="Share" value={20} min={0} max={100} step={5} unit="%" decimals={1} {...{ onCommit }} />,
  );
  await userEvent.fill(document.querySelector('[role=spinbutton]') as HTMLElement, '98.5');
  await userEvent.keyboard('{Enter}');
  // The slider's step of 5 must not pull 98.5 to 100. The list of calls also proves that it was
  // stored once.
  expect(onCommit.mock.calls).toEqual([[98.5]]);
});

test('Escape closes the open list of choices alone, then the panel around it', async () => {
  const onClose = vi.fn();
  // Drawn first, because the panel wants a finished element as its anchor.
  const { host } = show(<button type="button">Key</button>);
  show(
    <PanelFloat label="Panel" anchor={host.querySelector('button') as HTMLElement} onClose={onClose}>
      {() => <Select label="Data of" value="a" options={[{ value: 'a', label: 'A' }]} onChange={() => {}} />}
    </PanelFloat>,
  );
  await userEvent.click(document.querySelector('select') as HTMLElement);
  await userEvent.keyboard('{Escape}');
  // The first Escape belongs to the open list; only the second may reach the panel.
  expect(onClose).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  expect(onClose).toHaveBeenCalledOnce();
});

test.each(['pointer', 'keyboard'])('a list that is filled late is whole when the %s opens it', async (by) => {
  const onChange = vi.fn();
  const options = ['a', 'b', 'c'].map((value) => ({ value, label: value.toUpperCase() }));
  await show(<Select fillsLate label="Graphic" value="b" {...{ options, onChange }} />);
  const select = document.querySelector('select') as HTMLSelectElement;
  // Until it is opened, the list holds just the chosen entry.
  expect([...select.options].map(({ value }) => value)).toEqual(['b']);
  if (by === 'pointer') await userEvent.click(select);
  else await userEvent.keyboard('{Tab}{Enter}');
  // One step down from b is c, so the other entries must be there before this key arrives.
  await userEvent.keyboard('{ArrowDown}{Enter}');
  expect(onChange.mock.calls).toEqual([['c']]);
});

test('Escape still closes a panel after a number in it was typed', async () => {
  const onClose = vi.fn();
  await show(
    <PanelFloat label="Fill" anchor={document.body} onClose={onClose}>
      {() => (
        <div style={{ width: 200 }}>
          <NumberField label="Share" value={20} onCommit={() => {}} />
        </div>
      )}
    </PanelFloat>,
  );
  await userEvent.fill(named('Share'), '30');
  await userEvent.keyboard('{Enter}');
  // Enter stores the number without closing the panel. After that the field has nothing left to
  // drop, so it must let the next Escape through.
  expect(onClose).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  expect(onClose).toHaveBeenCalledOnce();
});

// 999 is cut to the maximum of 120, and 1.26 is rounded to one decimal, with a point or a comma. A
// sum is worked out: (44-4)*2 is 80. Nothing is stored for words, after Escape, or for the 12 that
// is there already.
test.each([
  ['50{Enter}', [50]],
  ['999{Enter}', [120]],
  ['1.26{Enter}', [1.3]],
  ['1,26{Enter}', [1.3]],
  ['(44-4)*2{Enter}', [80]],
  ['often{Enter}', []],
  ['50{Escape}', []],
  ['12{Enter}', []],
  ['{ArrowUp}{ArrowUp}', [12.1, 12.2]],
])('typing %s into a number field stores %j', async (keys, stored) => {
  const onCommit = vi.fn();
  // Hands the stored number back, so that the second ArrowUp counts on from 12.1 and not from 12
  // again.
  function Host() {
    const [value, setValue] = useState(12);
    const commit = (next: number) => {
      onCommit(next);
      setValue(next);
    };
    return (
      <NumberField label="Hold" value={value} min={1} max={120} step={0.1} decimals={1} onCommit={commit} />
    );
  }
  show(<Host />);
  // The focus alone has to make the typing replace the 12. Added to it, 50 would make 1250 and be
  // cut to 120.
  named('Hold').focus();
  await userEvent.keyboard(keys);
  expect(onCommit.mock.calls.flat()).toEqual(stored);
});

test('a grave step wants two presses within three seconds', () => {
  vi.useFakeTimers();
  const onConfirm = vi.fn();
  const { host } = show(<ConfirmButton words="Reset" sureWords="Press again" onConfirm={onConfirm} />);
  const button = host.querySelector('button') as HTMLButtonElement;
  const width = button.offsetWidth;
  // Draws at once, so that the width and the next press meet the new state.
  const press = () => flushSync(() => button.click());
  press();
  // The other words must not change the size of the button, or its neighbours would move under the
  // pointer.
  expect(button.offsetWidth).toBe(width);
  // The first press has run out by now, so the next one counts as a first press again and only the
  // one after it confirms.
  flushSync(() => vi.advanceTimersByTime(3000));
  press();
  expect(onConfirm).not.toHaveBeenCalled();
  press();
  expect(onConfirm).toHaveBeenCalledOnce();
});

test('Escape closes the menu alone, then the dialog round it, and gives the focus back each time', async () => {
  function Host() {
    const [open, setOpen] = useState(false);
    return (
      <>
        <Button onClick={() => setOpen(true)}>Open</Button>
        {open && (
          <Dialog title="Panel" onClose={() => setOpen(false)}>
            <MenuButton
              label="More"
              items={[
                { label: 'Float', onSelect: () => {} },
                { label: 'Close', onSelect: () => {} },
              ]}
            />
          </Dialog>
        )}
      </>
    );
  }
  show(<Host />);
  await userEvent.click(named('Open'));
  // The focus moves into the dialog a little later, and Enter would otherwise go to the wrong
  // button.
  await vi.waitFor(() => expect(focused()).toBe('More'));
  await userEvent.keyboard('{Enter}');
  // Enter opened the menu with the focus on Float, so one step down is Close.
  await userEvent.keyboard('{ArrowDown}');
  expect(focused()).toBe('Close');
  await userEvent.keyboard('{Escape}');
  expect(document.querySelector('[role=menu]')).toBeNull();
  // The focus must be back on the menu's button, from where the next Escape reaches the dialog.
  expect(focused()).toBe('More');
  await userEvent.keyboard('{Escape}');
  expect(document.querySelector('[role=dialog]')).toBeNull();
  await vi.waitFor(() => expect(focused()).toBe('Open'));
});

// "angel" finds Ángel without the accent. "her" fits Hernández and Herrera, the first is marked at
// once, and Down goes on to the second. "20" also begins 204, which stands earlier in the list,
// but the exact number wins. "fisher" finds Fischer in spite of the missing letter.
test.each([
  ['angel{Enter}', 1],
  ['her{ArrowDown}{Enter}', 2],
  ['20{Enter}', 3],
  ['fisher{Enter}', 0],
])('of many drivers, %s picks by name or number, accents and slips aside', async (keys, picked) => {
  const onPick = vi.fn();
  const options = [
    { value: 0, label: 'Jonas Fischer', mark: '204' },
    { value: 1, label: 'Ángel Hernández', mark: '7' },
    { value: 2, label: 'Ana Herrera', mark: '8' },
    { value: 3, label: 'Øyvind Strand', mark: '20' },
  ];
  show(<Combobox label="Driver" options={options} onPick={onPick} />);
  named('Driver').focus();
  await userEvent.keyboard(keys);
  expect(onPick).toHaveBeenCalledExactlyOnceWith(picked);
  expect(document.querySelector('[role=listbox]')).toBeNull();
});

test('what takes away an own arrangement wants a second press, and forgets the first when it is left', async () => {
  const arrange = vi.fn();
  // Only an entry with `replaces` asks for the second press.
  const items = [
    { label: 'Timing', replaces: true as const, onSelect: arrange },
    { label: 'Lock', onSelect: () => {} },
  ];
  show(<MenuButton label="Panels" items={items} />);
  await userEvent.click(named('Panels'));
  // The first Enter is a first press on Timing. Going down and up again forgets it, so the second
  // Enter is a first press once more, and the menu is still open for the next.
  await userEvent.keyboard('{Enter}{ArrowDown}{ArrowUp}{Enter}');
  expect(arrange).not.toHaveBeenCalled();
  await userEvent.keyboard('{Enter}');
  expect(arrange).toHaveBeenCalledOnce();
  expect(document.querySelector('[role=menu]')).toBeNull();
});

test('a press on the words of a row turns its switch or goes to its field', async () => {
  const onChange = vi.fn();
  show(
    <AppWindow>
      <div className="ui-line">
        <span>Page through the field</span>
        <Toggle label="Page through the field" on={false} onChange={onChange} />
      </div>
      <Line size="l" label="Hold">
        <NumberField value={1} plain onCommit={() => {}} />
      </Line>
    </AppWindow>,
  );
  await userEvent.click(document.querySelector('.ui-line > span') as Element);
  // Exactly once: a press that was heard by both the words and the switch would turn it back.
  expect(onChange).toHaveBeenCalledExactlyOnceWith(true);
  await userEvent.click(document.querySelector('.set-field-label') as Element);
  // The field has no label of its own; it takes this name from the `Line` around it.
  expect(focused()).toBe('Hold');
});

test('a colour is picked by shade and opacity, and Escape gives the focus back', async () => {
  const onCommit = vi.fn();
  show(<ColourField label="Stripe" value="#ff000080" transparent onCommit={onCommit} />);
  await userEvent.click(named('Stripe: Choose a colour'));
  await userEvent.keyboard('{Shift>}{ArrowDown}{/Shift}');
  // Shift with Down takes a tenth of the brightness: 255 becomes 229.5, rounded to 230, which is
  // e6. The opacity of 80 stays.
  expect(onCommit).toHaveBeenLastCalledWith('#e6000080');
  named('Opacity').focus();
  await userEvent.keyboard('{End}');
  // The value handed in is still the first one, so the open picker has to remember the darker
  // shade itself. At full opacity the last two digits are left out.
  expect(onCommit).toHaveBeenLastCalledWith('#e60000');
  await userEvent.keyboard('{Escape}');
  expect(document.querySelector('[role=dialog]')).toBeNull();
  expect(focused()).toBe('Stripe: Choose a colour');
});

test('a group is one stop of the Tab key, and keeps the place in it', async () => {
  show(
    <>
      <Group label="Speed">
        {['Half', 'Live', 'Double'].map((speed) => (
          <Button key={speed} on={speed === 'Live'}>
            {speed}
          </Button>
        ))}
      </Group>
      <Button>After</Button>
    </>,
  );
  await userEvent.tab();
  // Tab enters at the button that is on, not at the first.
  expect(focused()).toBe('Live');
  await userEvent.keyboard('{ArrowRight}');
  await userEvent.tab();
  expect(focused()).toBe('After');
  await userEvent.tab({ shift: true });
  // The group remembers where the arrows went, even though Live is still the one that is on.
  expect(focused()).toBe('Double');
});

test('a row that is moved keeps the focus, so that it can be moved on', async () => {
  function Host() {
    const [items, setItems] = useState(['a', 'b', 'c']);
    return <OrderList label="Lines" items={items} keyOf={String} nameOf={String} onMove={setItems} />;
  }
  const { host } = show(<Host />);
  const order = () => [...host.querySelectorAll('li')].map((row) => row.dataset.key).join('');
  await userEvent.click(named('a: Move down'));
  // The press made it "bac". Enter works only if the focus went along with the row, and makes it
  // "bca".
  await userEvent.keyboard('{Enter}');
  expect(order()).toBe('bca');
  // There is no further down.
  expect(focused()).toBe('a: Move up');
});

test('a row is dragged to its place; Escape leaves it where it was', async () => {
  const onMove = vi.fn();
  const { host } = show(
    <OrderList label="Lines" items={['a', 'b', 'c']} keyOf={String} nameOf={String} onMove={onMove} />,
  );
  const rows = [...host.querySelectorAll('li')];
  const [first, last] = [rows[0], rows[2]].map((row) => row?.getBoundingClientRect());
  // A drag from the top of the first row to the bottom of the last; a key, if given, is pressed
  // before the release.
  const drag = async (key?: string) => {
    const hand = (type: string, y = 0) =>
      rows[0]?.dispatchEvent(new PointerEvent(type, { bubbles: true, clientY: y, pointerId: 1 }));
    // No real pointer is down.
    if (rows[0]) rows[0].setPointerCapture = () => {};
    hand('pointerdown', first?.top);
    hand('pointermove', last?.bottom);
    // The row has to be marked as the landing place before the release, or nothing would be moved
    // yet.
    await vi.waitFor(() => expect(rows[2]?.className).toBe('lands-below'));
    if (key) await userEvent.keyboard(key);
    // The release carries a height of 0, so the place must come from the last move and not from
    // here.
    hand('pointerup');
  };
  await drag('{Escape}');
  expect(onMove).not.toHaveBeenCalled();
  await drag();
  expect(onMove).toHaveBeenCalledExactlyOnceWith(['b', 'c', 'a']);
});

test('columns leave with their room, and rows are drawn again only when they change', async () => {
  const drawn: string[] = [];
  interface Car {
    name: string;
  }
  // Made once, outside `table`, because a new list would draw all rows again. In the first cell
  // `push` returns the new length, which is never zero, so the cell goes on to show the name.
  const columns: readonly Column<Car>[] = [
    { key: 'name', head: 'Driver', cell: (car) => drawn.push(car.name) && car.name },
    { key: 'team', head: 'Team', cell: () => 'Team', from: 400 },
  ];
  const [first, second] = [{ name: 'first' }, { name: 'second' }];
  const table = (rows: Car[], width: number) => (
    <div style={{ width }}>
      <Table label="Cars" columns={columns} rows={rows} keyOf={(car) => car.name} />
    </div>
  );
  const { host, update } = show(table([first, second], 500));
  const heads = () => [...host.querySelectorAll('th')].map((head) => head.textContent);
  await vi.waitFor(() => expect(heads()).toEqual(['Driver', 'Team']));
  // Empties the very list that the cells write to; a new one would stay empty.
  drawn.length = 0;
  // The second car is equal but a new object, so it alone is drawn again. The first is the same
  // object and is left alone.
  update(table([first, { name: 'second' }], 500));
  expect(drawn).toEqual(['second']);
  // Team wants a width of 400, so at 300 only the driver is left.
  update(table([first, second], 300));
  await vi.waitFor(() => expect(heads()).toEqual(['Driver']));
});

test('a block of settings stays as it was left, and a search opens it only for itself', async () => {
  const block = (
    <NestedSection title="Profiles">
      <p>inside</p>
    </NestedSection>
  );
  const { host } = await show(block);
  const head = () => host.querySelector('button') as HTMLElement;
  const isOpen = () => host.textContent?.includes('inside');
  const reveal = (open: boolean) => flushSync(() => requestNestedReveal('Profiles', open));
  reveal(true);
  // A search that opens the block stores nothing: null shows that the operator's own choice is
  // untouched.
  expect([isOpen(), localStorage.getItem('qor.settings.nested.Profiles')]).toEqual([true, null]);
  reveal(false);
  expect(isOpen()).toBe(false);
  // Now the operator opens it himself, so the end of the next search must not close it.
  await userEvent.click(head());
  reveal(true);
  reveal(false);
  expect(isOpen()).toBe(true);
  reveal(true);
  // A press counts during a search, too: it closes the block and is stored as "0".
  await userEvent.click(head());
  expect([isOpen(), localStorage.getItem('qor.settings.nested.Profiles')]).toEqual([false, '0']);
});

test('a tip shows what the pointer rests on, and leaves nothing behind', async () => {
  const tip = () => document.querySelector('.ui-tip')?.textContent;
  const titled = (title: string) => (
    <AppWindow>
      <button type="button" title={title}>
        Clear
      </button>
    </AppWindow>
  );
  const { update } = show(titled('Waits for the race'));
  expect(tip()).toBeUndefined();
  await userEvent.hover(named('Clear'));
  await vi.waitFor(() => expect(tip()).toBe('Waits for the race'));
  // The title changes while the pointer stays where it is, and the open tip has to follow.
  update(titled('Takes it off air'));
  await vi.waitFor(() => expect(tip()).toBe('Takes it off air'));
  await userEvent.unhover(named('Clear'));
  await vi.waitFor(() => expect(tip()).toBeUndefined());
  // The title is off the element while the tip is decided on or shown, so afterwards it must be
  // back, in its newest form.
  expect(named('Clear').title).toBe('Takes it off air');
});

test('a row has a tip only where its name is cut', async () => {
  const driver = 'Wilhelmina Montalvão';
  // The title is on the whole row and equals the name: at 80 px the name is cut and the tip helps,
  // at 400 px it would only say the same again.
  const row = (width: number) => (
    <AppWindow>
      <section title={driver}>
        <b>7</b>
        <div style={{ width }}>
          <PersonName name={driver} />
        </div>
      </section>
    </AppWindow>
  );
  const { host, update } = show(row(80));
  const tip = () => document.querySelector('.ui-tip')?.textContent;
  const line = host.querySelector('section') as HTMLElement;
  await userEvent.hover(line);
  await vi.waitFor(() => expect(tip()).toBe(driver));
  await userEvent.unhover(line);
  update(row(400));
  await userEvent.hover(line);
  // It goes when the tip is decided on, shown or not.
  await vi.waitFor(() => expect(line.hasAttribute('title')).toBe(false));
  expect(tip()).toBeUndefined();
});

test('in a narrow window the tip of a menu is seen whole, and leaves its entry free', async () => {
  await page.viewport(420, 600);
  const hint = 'Holds the tower and all cards until the race is green again';
  show(
    <AppWindow>
      <MenuButton label="More" items={[{ label: 'Hold the graphics on air', hint, onSelect: () => {} }]} />
    </AppWindow>,
  );
  await userEvent.click(named('More'));
  await userEvent.hover(named('Hold the graphics on air'));
  await vi.waitFor(() => expect(document.querySelector('.ui-tip')?.textContent).toBe(hint));
  // A missing part counts as an empty box at 0, so a tip that isn't there fails the check on its
  // left edge.
  const boxOf = (part: Element | null) => part?.getBoundingClientRect() ?? new DOMRect();
  // Tried again until it holds, for the tip may reach its place only after it is drawn.
  await vi.waitFor(() => {
    const tip = boxOf(document.querySelector('.ui-tip'));
    expect(tip.left).toBeGreaterThan(0);
    expect(tip.right).toBeLessThan(420);
    expect(tip.top).toBeGreaterThanOrEqual(boxOf(document.querySelector('[role=menuitem]')).bottom);
  });
});

import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../../tests/setup/show.tsx';
import { FactRows } from './FactRows.tsx';

interface Fact {
  readonly label: string;
  readonly value: string;
}

/**
 * Starts with one stored fact. Its `clean` drops facts whose value is blank but doesn't trim the
 * others, which is why 'Harbour ' keeps its space below.
 */
function open() {
  let stored: readonly Fact[] = [{ label: 'Club', value: 'Lindhaven' }];
  const form = () => (
    <FactRows
      name="7"
      facts={stored}
      parts={[
        { key: 'label', label: 'What', max: 24 },
        { key: 'value', label: 'Value', max: 60 },
      ]}
      max={3}
      clean={(facts) => facts.filter(({ value }) => value.trim() !== '')}
      onChange={(facts) => {
        // Has to come before the update, since `form()` reads `stored` when it is called.
        stored = facts;
        page.update(form());
        return true;
      }}
    />
  );
  const page = show(form());
  // The cast hides that a missing field gives null; the second test relies on that null.
  const field = (name: string) => page.host.querySelector(`[aria-label="${name}"]`) as HTMLInputElement;
  return {
    field,
    // Leaves the field with the tab key after filling it, so that the entry is finished as a user
    // would finish it.
    async type(name: string, text: string) {
      await userEvent.fill(field(name), text);
      await userEvent.tab();
    },
    add: () => userEvent.click(page.host.querySelector('.ui-btn') as Element),
    read: () => stored,
    // Replaces the facts without going through `onChange`, so the form's draft no longer matches
    // what is stored.
    changeElsewhere(facts: readonly Fact[]) {
      stored = facts;
      page.update(form());
    },
  };
}

test('a name waits for its value, and a fact that is emptied keeps its name', async () => {
  const form = open();
  await form.add();
  await form.type('What 2', 'Home');
  // The second row has a name but no value, so cleaning leaves it out of the store.
  expect(form.read()).toHaveLength(1);
  await form.type('Value 1', '');
  expect(form.read()).toEqual([]);
  // Nothing is stored any more, so both names can only come from the draft.
  expect(form.field('What 1').value).toBe('Club');
  expect(form.field('What 2').value).toBe('Home');
  await form.type('Value 2', 'Norway');
  await form.type('Value 1', 'Harbour ');
  expect(form.read()).toEqual([
    { label: 'Club', value: 'Harbour ' },
    { label: 'Home', value: 'Norway' },
  ]);
});

test('facts that come from elsewhere are shown, and what is half typed waits for those that it belongs to', async () => {
  const form = open();
  const ownLeague = form.read();
  await form.add();
  await form.type('What 2', 'Home');
  form.changeElsewhere([{ label: 'Age', value: '31' }]);
  expect(form.field('Value 1').value).toBe('31');
  // The draft belongs to other facts, so its second row isn't shown now, yet it isn't thrown away
  // either.
  expect(form.field('What 2')).toBeNull();
  form.changeElsewhere(ownLeague);
  expect(form.field('What 2').value).toBe('Home');
});

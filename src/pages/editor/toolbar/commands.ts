// What menus offer for the selected elements, besides the tools that set something.
import type { Translate } from '#common/lib/translateType.ts';
import type { MenuItem } from '../../core/ui/Menu.tsx';
import { setLocked } from '../doc/arrange.ts';
import type { Edit } from '../doc/edit.ts';
import { activeElement } from '../doc/elements.ts';
import { GROUP_KEYS, groupSelected } from '../doc/groups.ts';
import { type Operation, type OperationId, operations } from '../doc/operations.ts';
import type { SelectionKind } from '../doc/selectionKind.ts';
import { unwrapStack } from '../doc/stacks/unwrapStack.ts';
import { wrapInStack } from '../doc/stacks/wrapInStack.ts';
import type { BuilderController } from '../graphic/builder.ts';
import { clipboard } from '../graphic/clipboard.ts';
import { type ClipboardOperation, clipboardOperations } from '../graphic/clipboardOperations.ts';
import { openStudioPanel } from '../state/panels.ts';
import { ariaKeys, keyHint } from './keyWords.ts';

export type CommandId =
  OperationId | ClipboardOperation['id'] | 'lock' | 'hide' | 'group' | 'wrapStack' | 'unwrap' | 'allSettings';

interface At {
  readonly builder: BuilderController;
  readonly t: Translate;
}
/**
 * A row that can be pressed: rules and headings are taken out of what a menu may hold.
 */
export type Command = Exclude<MenuItem, 'rule' | { readonly heading: string }>;
type MakeCommand = (at: At) => Command;

/** Greyed when nothing would change. When it is refused, a press says why. */
const ofOperation =
  ({ labelKey, icon, keys, edit }: Omit<Operation, 'id'>): MakeCommand =>
  ({ builder, t }) => {
    const { draft } = builder;
    // The edit is tried on the draft just to see what it would do; the result is thrown away.
    // Whether anything would change is told by identity, so an edit has to return the very same
    // draft when it does nothing. A copy with equal contents would leave the command enabled.
    const edited = edit(draft, builder.get().selection);
    return {
      label: t(labelKey),
      icon,
      ...keyProps(keys, t),
      disabled: edited === draft,
      refused: 'refused' in edited,
      // Hands over the edit and not the result from above, which belongs to the draft at the time
      // the menu was made.
      onSelect: () => void builder.change(edit),
    };
  };

const ofClipboard =
  ({ labelKey, icon, keys, run, takes }: ClipboardOperation): MakeCommand =>
  ({ builder, t }) => ({
    label: t(labelKey),
    icon,
    ...keyProps(keys, t),
    disabled: takes !== undefined && !takes(clipboard.get()),
    onSelect: () => void run(builder),
  });

/**
 * The same keys in two forms, one to be read and one for assistive technology. Without keys
 * neither property is set.
 */
const keyProps = (keys: string | undefined, t: Translate) =>
  keys ? { keys: keyHint(keys, t), ariaKeys: ariaKeys(keys) } : {};

/**
 * Made anew for each call because `groupSelected` needs the translation, which is not known when
 * the module loads.
 */
const group: MakeCommand = (at) =>
  ofOperation({
    labelKey: 'control.builder.menu.group',
    icon: 'box-multiple',
    keys: GROUP_KEYS,
    edit: groupSelected(at.t),
  })(at);

/** All of them, as long as one isn't. */
const lock: MakeCommand = (at) => {
  // One locked and one unlocked element give false, so both are locked; once both are, the command
  // turns into unlocking. With no elements `every` is true, and unlocking is what is offered.
  const isLocked = selectedIn(at.builder).every((element) => element.locked);
  const toggle: Edit = setLocked(!isLocked);
  return isLocked
    ? ofOperation({ labelKey: 'control.builder.menu.unlock', icon: 'lock-open', edit: toggle })(at)
    : ofOperation({ labelKey: 'control.builder.menu.lock', icon: 'lock', edit: toggle })(at);
};

function selectedIn(builder: BuilderController) {
  const { selection } = builder.get();
  // Looked up one id at a time, with the rest of the selection kept, so elements in a row are
  // found in their list. An id without an element is dropped.
  return selection.ids.flatMap((id) => activeElement(builder.draft, { ...selection, ids: [id] }) ?? []);
}

/** Only while it is edited: viewers see it all the same. */
const hide: MakeCommand = ({ builder, t }) => {
  const { selection, hiddenIds } = builder.get();
  const isHidden = selection.ids.every((id) => hiddenIds.has(id));
  // What is hidden but not selected stays hidden either way. With a and b hidden and b and c
  // selected, the first press hides a, b and c; the next one leaves just a hidden.
  const others = [...hiddenIds].filter((id) => !selection.ids.includes(id));
  return {
    label: t(isHidden ? 'control.builder.menu.show' : 'control.builder.menu.hide'),
    icon: isHidden ? 'eye' : 'eye-off',
    // Goes to `setHidden` and not through `change`, as the hidden ids are kept beside the draft.
    onSelect: () => builder.setHidden(new Set(isHidden ? others : [...others, ...selection.ids])),
  };
};

const allSettings: MakeCommand = ({ t }) => ({
  label: t('control.builder.menu.allSettings'),
  icon: 'adjustments-horizontal',
  onSelect: () => void openStudioPanel('allSettings', undefined, { focus: true }),
});

/**
 * Needs no translation for its edit, so this and `unwrap` are made once, when the module loads.
 */
const wrapStack = ofOperation({
  labelKey: 'control.builder.menu.wrapStack',
  icon: 'layout-columns',
  edit: wrapInStack,
});
const unwrap = ofOperation({
  labelKey: 'control.studio.stack.unwrap',
  icon: 'layout-distribute-vertical',
  edit: unwrapStack,
});

/** One that has no line here isn't offered. */
const commands: { readonly [I in CommandId]?: MakeCommand } = {
  ...Object.fromEntries(operations.map((operation) => [operation.id, ofOperation(operation)])),
  ...Object.fromEntries(clipboardOperations.map((operation) => [operation.id, ofClipboard(operation)])),
  group,
  wrapStack,
  unwrap,
  lock,
  hide,
  allSettings,
};

/**
 * Null stands for a command without a maker. Callers have to expect it; `menuItems` filters it
 * out.
 */
export const commandOf = (id: CommandId, at: At): Command | null => commands[id]?.(at) ?? null;

/** In the row of a list. */
export const columnCommands = ['columnLeft', 'columnRight'] as const satisfies readonly CommandId[];

const zOrder = ['bringFront', 'bringForward', 'sendBackward', 'sendBack'] as const;
const styles = ['copyStyle', 'pasteStyle'] as const;
const whole = ['duplicate', 'delete', 'lock', 'group', 'ungroup'] as const;

const usual: readonly (readonly CommandId[])[] = [whole, zOrder, styles, ['allSettings']];
/**
 * For several elements wrapping in a stack is added and the order of layers is left out.
 */
const several: typeof usual = [[...whole, 'wrapStack'], styles, ['allSettings']];
const ofKind: { readonly [K in SelectionKind]?: typeof usual } = {
  none: [['allSettings']],
  texts: several,
  multi: several,
  stack: [[...whole, 'unwrap'], zOrder, styles, ['allSettings']],
};

/** What stands under "More", in groups. */
export const toolbarCommands = (kind: SelectionKind): typeof usual => ofKind[kind] ?? usual;

/** With a rule between the groups that have something. */
export function menuItems(groups: readonly (readonly (Command | null)[])[]): MenuItem[] {
  // Empty groups are dropped before the rules are set, so no rule comes first or twice in a row.
  // The groups [a, b], [null] and [c] become a, b, rule, c.
  return groups
    .map((items) => items.filter((item) => item !== null))
    .filter((items) => items.length > 0)
    .flatMap((items, index) => (index > 0 ? ['rule' as const, ...items] : items));
}

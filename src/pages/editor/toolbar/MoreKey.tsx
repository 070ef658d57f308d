/*
 * Draws the key that opens a menu of folded tools and commands. A folded tool with `run` acts
 * straight from the menu; one without it is remembered in state, and its panel or field opens in a
 * float at the same key.
 */
import { useRef, useState } from 'react';
import { Button } from '../../core/ui/Button.tsx';
import { Menu } from '../../core/ui/Menu.tsx';
import { type Command, columnCommands, commandOf, menuItems, toolbarCommands } from './commands.ts';
import { ItemFloat } from './ItemKey.tsx';
import type { ToolbarContext, ToolbarItem } from './items.ts';

interface Props {
  context: ToolbarContext;
  /** Tools that have no room in the bar. */
  folded: readonly ToolbarItem[];
}

/** The last key of the toolbar: what has no room in it, and what can be done with the selected elements. */
export function MoreKey({ context, folded }: Props) {
  const label = context.t('control.studio.toolbar.more');
  const key = useRef<HTMLButtonElement>(null);
  const [isOpen, setOpen] = useState(false);
  // Kept apart from `isOpen`, so the float can stay when the menu closes.
  const [tool, setTool] = useState<ToolbarItem | null>(null);
  // A field is wrapped as if it were a panel to load, since the float takes a loader. The function
  // is new on each drawing, which does no harm because `ItemPanel` holds on to the first.
  const load = tool?.panel ?? (tool?.Field && (async () => tool.Field ?? Nothing));
  return (
    <>
      <Button
        ref={key}
        kind="quiet"
        icon="dots"
        label={label}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      />
      {isOpen && key.current && (
        <Menu
          label={label}
          anchor={key.current}
          placement="bottom-end"
          items={itemsOf(context, folded, setTool)}
          onClose={() => setOpen(false)}
        />
      )}
      {tool && load && key.current && (
        <ItemFloat label={tool.label} anchor={key.current} load={load} onClose={() => setTool(null)} />
      )}
    </>
  );
}

const Nothing = () => null;

function itemsOf(
  { builder, kind, t }: ToolbarContext,
  folded: readonly ToolbarItem[],
  open: (tool: ToolbarItem) => void,
) {
  // `on` is set just for tools that have a pressed state, so the others don't appear as switched
  // off.
  const tools = folded.map((tool): Command => {
    const { label, icon, swatch, run, pressed } = tool;
    return {
      ...{ label, ...(swatch ? { swatch } : icon && { icon }) },
      ...(run && pressed !== undefined && { on: pressed }),
      onSelect: run ?? (() => open(tool)),
    };
  });
  const inRow = builder.get().selection.listId !== undefined;
  // In the row of a list the column commands come first, ahead of the groups for the kind of
  // selection.
  const groups = [...(inRow ? [columnCommands] : []), ...toolbarCommands(kind)];
  const commands = groups.map((ids) => ids.map((id) => commandOf(id, { builder, t })));
  return menuItems([tools, ...commands]);
}

/*
 * Draws the tools of the current selection as labelled lines in a settings panel. Both exported
 * components render the same list, one of them without the tools that sections hold. On each
 * render the tools of the selected kind are filtered, made into items from the toolbar context and
 * gathered by line. Each line then takes the first form that fits: a field or switch, a panel in
 * the line, a row that folds out, or a group of keys.
 */
import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Group } from '../../core/ui/Group.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { FoldRow, PanelSection } from '../../core/ui/PanelSection.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import type { SelectionKind } from '../doc/selectionKind.ts';
import { ItemFace, ItemKey, ItemPanel } from '../toolbar/ItemKey.tsx';
import type { ToolbarItem } from '../toolbar/items.ts';
import { type ToolId, tools, toolsOf } from '../toolbar/tools.ts';
import { useToolbarContext } from '../toolbar/useToolbarContext.ts';

/** What the sections above the tools say already. */
const saidAbove: { readonly [K in SelectionKind]?: readonly ToolId[] } = {
  list: ['rows', 'show', 'editRow'],
  text: ['colour'],
  dataText: ['colour'],
  image: ['replace', 'fit'],
  clip: ['replace', 'fit'],
  icon: ['iconPick'],
  tyre: ['follows'],
  sectors: ['follows'],
  carRender: ['follows'],
  driverPhoto: ['follows'],
  cameraFrame: ['cameraFollows'],
};

/** The tools of the selected elements, one a line. */
export function ToolLines() {
  return <Lines />;
}

/** Those that no section of "All settings" says: some elements have nothing else of their own. */
export function OwnTools() {
  return <Lines onlyOwn />;
}

/** `onlyOwn`: without those that sections say. */
function Lines({ onlyOwn = false }: { onlyOwn?: boolean }) {
  const t = useTranslate();
  const context = useToolbarContext();
  // The key of the one line that is folded out. Opening another replaces it, so two are never open
  // together.
  const [open, setOpen] = useState<string | null>(null);
  const lines = new Map<string, [id: ToolId, item: ToolbarItem][]>();
  for (const id of toolsOf[context.kind] ?? []) {
    const { inSettings } = tools[id];
    // For a `text` selection `colour` is dropped here, while a kind without an entry in
    // `saidAbove` loses nothing by that last test.
    const isSaid =
      inSettings === 'no' || (onlyOwn && inSettings === 'section') || saidAbove[context.kind]?.includes(id);
    // `make` may answer nothing for this selection; the tool then gets no line.
    const item = isSaid ? null : tools[id].make(context);
    if (!item) continue;
    const isShared = inSettings === 'letters' || inSettings === 'align' || inSettings === 'distribute';
    // Tools marked `align` all land under the key `align`, any other tool under its own id. A Map
    // keeps the order of first insertion, so a shared line stands where its first tool came.
    const line = isShared ? inSettings : id;
    lines.set(line, [...(lines.get(line) ?? []), [id, item]]);
  }
  if (lines.size === 0) return null;
  return (
    <PanelSection>
      {[...lines].map(([line, shown]) => {
        // The first tool speaks for the whole line: its item decides the form below.
        const [[id, item] = []] = shown;
        if (!id || !item) return null;
        const label = t(line === id ? `control.studio.toolbar.${id}` : `control.studio.allSettings.${line}`);
        const { Field, run, pressed } = item;
        // `pressed` set to false still makes a switch, one that is off. Only undefined means that
        // the tool has no state to show.
        const isSwitch = shown.length === 1 && run && pressed !== undefined;
        if (Field || isSwitch) {
          return (
            <Line key={line} label={label} size="s">
              {Field ? <Field /> : <Toggle on={pressed === true} onChange={() => run?.()} />}
            </Line>
          );
        }
        if (item.panel && tools[id].inSettings === 'inLine') {
          return (
            <Line key={line} label={label} size="s">
              <ItemPanel load={item.panel} />
            </Line>
          );
        }
        return shown.length === 1 && item.panel ? (
          <FoldRow
            key={line}
            label={label}
            face={
              <>
                <ItemFace item={item} />
                {id === 'font' ? item.label : t('control.studio.allSettings.change')}
              </>
            }
            open={open === line}
            onToggle={(isOpen) => setOpen(isOpen ? line : null)}
          >
            <ItemPanel load={item.panel} />
          </FoldRow>
        ) : (
          <Line key={line} label={label} size="s">
            <Group label={label} joined>
              {shown.map(([tool, each]) => (
                <ItemKey key={tool} item={each} size="s" />
              ))}
            </Group>
          </Line>
        );
      })}
    </PanelSection>
  );
}

import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Group } from '../../core/ui/Group.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { FoldRow, PanelSection } from '../../core/ui/PanelSection.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import type { SelectionKind } from '../doc/selectionKind.ts';
import { ItemFace, ItemKey, ItemPanel } from '../toolbar/ItemKey.tsx';
import { type ToolbarItem, toolbarItem } from '../toolbar/items.ts';
import { toolbarLayout } from '../toolbar/layout.ts';
import { useToolbarContext } from '../toolbar/useToolbarContext.ts';

/** They have a line of their own here, or lead to panels that stand beside this one. */
const leftOut = ['options', 'data', 'languages', 'opacity', 'animate', 'position', 'more'];
const saidBySections = [...leftOut, 'rules', 'angle', 'carSource'];
/** What the sections above the tools say already. */
const saidAbove: { readonly [K in SelectionKind]?: readonly string[] } = {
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

/** Tools that share a line. All others have one each. */
const lineOf: Readonly<Record<string, string | undefined>> = {
  bold: 'letters',
  italic: 'letters',
  case: 'letters',
  align: 'letters',
  steadyNumbers: 'letters',
  alignLeft: 'align',
  alignHCenter: 'align',
  alignRight: 'align',
  alignTop: 'align',
  alignVMiddle: 'align',
  alignBottom: 'align',
  distributeH: 'distribute',
  distributeV: 'distribute',
};

/** Their panel is a choice of a few words: those have room in the line, and say what is set. */
const fewWords: ReadonlySet<string> = new Set([
  ...['fit', 'ifMissing', 'tyreShape', 'flagShape', 'flagIfUnknown'],
  ...['chartType', 'chartColours', 'tickerDirection', 'stackAlign'],
]);

/** The tools of the selected elements, one a line. */
export function ToolLines() {
  return <Lines without={leftOut} />;
}

/** Those that no section of "All settings" says: some elements have nothing else of their own. */
export function OwnTools() {
  return <Lines without={saidBySections} />;
}

function Lines({ without }: { without: readonly string[] }) {
  const t = useTranslate();
  const context = useToolbarContext();
  const [open, setOpen] = useState<string | null>(null);
  const lines = new Map<string, [id: string, item: ToolbarItem][]>();
  const unwanted = new Set([...without, ...(saidAbove[context.kind] ?? [])]);
  for (const { id } of toolbarLayout[context.kind] ?? []) {
    const item = unwanted.has(id) ? null : toolbarItem(id, context);
    if (!item) continue;
    const line = lineOf[id] ?? id;
    lines.set(line, [...(lines.get(line) ?? []), [id, item]]);
  }
  if (lines.size === 0) return null;
  return (
    <PanelSection>
      {[...lines].map(([line, tools]) => {
        const [[id, item] = []] = tools;
        if (!id || !item) return null;
        const label = t(line === id ? `control.studio.toolbar.${id}` : `control.studio.allSettings.${line}`);
        const { Field, run, pressed } = item;
        const isSwitch = tools.length === 1 && run && pressed !== undefined;
        if (Field || isSwitch) {
          return (
            <Line key={line} label={label} size="s">
              {Field ? <Field /> : <Toggle on={pressed === true} onChange={() => run?.()} />}
            </Line>
          );
        }
        if (item.panel && fewWords.has(id)) {
          return (
            <Line key={line} label={label} size="s">
              <ItemPanel load={item.panel} />
            </Line>
          );
        }
        return tools.length === 1 && item.panel ? (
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
              {tools.map(([tool, each]) => (
                <ItemKey key={tool} item={each} size="s" />
              ))}
            </Group>
          </Line>
        );
      })}
    </PanelSection>
  );
}

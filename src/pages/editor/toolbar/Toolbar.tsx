import { type CSSProperties, useLayoutEffect, useReducer, useRef, useState } from 'react';
import { useElementSize } from '../../control/monitor/useElementSize.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { useGraphic } from '../graphic/builder.ts';
import { offeredPanels } from '../state/panels.ts';
import { useStore } from '../state/store.ts';
import { CanvasMenu } from './CanvasMenu.tsx';
import { type Foldable, foldToolbar, toolbarWidth } from './foldToolbar.ts';
import { ItemKey } from './ItemKey.tsx';
import type { ToolbarItem } from './items.ts';
import { MoreKey } from './MoreKey.tsx';
import { type ToolId, tools, toolsOf } from './tools.ts';
import { useToolbarContext } from './useToolbarContext.ts';
import './toolbar.css';

const GAP = 4;
/** Of a key with an icon alone, px. "More" is one, and always stays. */
const ICON_PX = 32;
/** So much wider than planned what shows a value gets where there is room; px. */
const MOST_MORE = 64;

interface Entry extends Foldable {
  readonly id: ToolId;
}

/** Above the canvas: what is set most about the selected elements. What has no room stands under "More". */
export function Toolbar() {
  const t = useTranslate();
  const [bar, setBar] = useState<HTMLElement | null>(null);
  const { width } = useElementSize(bar);
  const context = useToolbarContext();
  const isMany = useGraphic((_, { selection }) => selection.ids.length > 2);
  // Tools that lead to a panel come with it.
  useStore(offeredPanels, (panels) => panels);
  const group = useRef<HTMLElement>(null);

  const items = new Map<string, ToolbarItem>();
  const entries = (toolsOf[context.kind] ?? []).flatMap((id): Entry[] => {
    const { width: planned = ICON_PX, fold = 0, ofThree } = tools[id];
    const item = ofThree && !isMany ? null : tools[id].make(context);
    if (item) items.set(id, item);
    // A key without its words is an icon, wherever else it has them.
    const isIcon = item && !item.hasWords && !item.value && !item.Field;
    return item ? [{ id, width: isIcon ? ICON_PX : planned, fold }] : [];
  });
  const wide = useTrueWidths(bar, entries);
  const room = (width || Number.POSITIVE_INFINITY) - ICON_PX - GAP;
  const { visible, overflow } = foldToolbar(wide, room, GAP);
  const isValue = (id: string) => items.get(id)?.value !== undefined || items.get(id)?.Field !== undefined;
  const values = visible.filter(({ id }) => isValue(id)).length;
  const spare = width ? Math.max(0, room - toolbarWidth(visible, GAP)) : 0;
  const more = Math.min(MOST_MORE, Math.floor(spare / Math.max(1, values)));
  const folded = overflow.flatMap(({ id }) => items.get(id) ?? []);
  return (
    <>
      <div
        ref={(element) => {
          group.current = element;
          setBar(element);
        }}
        role="toolbar"
        aria-label={t('control.studio.toolbar.label')}
        className="tb-bar"
        {...useArrowKeys(group, 'grid')}
      >
        {visible.map((entry) => {
          const item = items.get(entry.id);
          return (
            item && (
              <span
                key={entry.id}
                data-tool={entry.id}
                data-whole={isValue(entry.id) ? '' : undefined}
                style={{ '--room': `${entry.width + more}px` } as CSSProperties}
              >
                <ItemKey item={item} />
              </span>
            )
          );
        })}
        <MoreKey context={context} folded={folded} />
      </div>
      <CanvasMenu />
    </>
  );
}

/** Words are as wide as they are in the operator's language: where that is more than planned, it counts. */
function useTrueWidths(bar: HTMLElement | null, entries: readonly Entry[]): readonly Entry[] {
  const language = useLanguage();
  const known = useRef(new Map<string, number>());
  const [, drawAgain] = useReducer((times: number) => times + 1, 0);
  const keyOf = (id: string) => `${language} ${id}`;
  useLayoutEffect(() => {
    if (!bar) return;
    let isNew = false;
    for (const tool of bar.querySelectorAll<HTMLElement>(':scope > [data-tool]:not([data-whole])')) {
      const id = tool.dataset.tool ?? '';
      const width = Math.ceil(tool.getBoundingClientRect().width);
      if (known.current.get(keyOf(id)) === width) continue;
      known.current.set(keyOf(id), width);
      const planned = entries.find((entry) => entry.id === id)?.width ?? 0;
      isNew ||= width > planned;
    }
    if (isNew) drawAgain();
  });
  return entries.map((entry) => {
    const width = known.current.get(keyOf(entry.id)) ?? 0;
    return width > entry.width ? { ...entry, width } : entry;
  });
}

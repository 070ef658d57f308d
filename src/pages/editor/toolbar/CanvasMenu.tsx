/*
 * Listens for presses on the canvas and shows a menu at the point where a `menu` press happened.
 * The point and the layers beneath it are kept in state; the commands are made from the current
 * selection when the menu is drawn. Without a point or a selection nothing is drawn.
 */
import { useEffect, useState } from 'react';
import type { Point } from '#common/document/format/style.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Menu, type MenuItem } from '../../core/ui/Menu.tsx';
import { useBuilder } from '../graphic/builder.ts';
import { onCanvasPress } from '../graphic/canvasPress.ts';
import { type Command, type CommandId, commandOf, menuItems } from './commands.ts';

/**
 * The order counts: the first six align and work from two elements on, the last two spread and are
 * offered from three on. The menu cuts the list at six.
 */
const arrange = [
  ...['alignLeft', 'alignHCenter', 'alignRight', 'alignTop', 'alignVMiddle', 'alignBottom'],
  ...['distributeH', 'distributeV'],
] as readonly CommandId[];

/** What the second button of the mouse offers on an element, and "More" beside the selection. */
export function CanvasMenu() {
  const t = useTranslate();
  const builder = useBuilder();
  const [at, setAt] = useState<Point | null>(null);
  const [covered, setCovered] = useState<readonly HTMLElement[]>([]);
  useEffect(
    () =>
      onCanvasPress(({ kind, element, client }) => {
        if (kind !== 'menu') return;
        // A press beside all elements has no element, so the point becomes null and an open menu
        // closes.
        setAt(element && client);
        setCovered(element ? coveredAt(client) : []);
      }),
    [],
  );
  const { ids, listId } = builder.get().selection;
  if (!at || ids.length === 0) return null;

  const all = (...wanted: readonly CommandId[]) => wanted.map((id) => commandOf(id, { builder, t }));
  // Unlike `all`, which keeps greyed commands in their place, this leaves out what can't be done
  // now.
  const possible = (...wanted: readonly CommandId[]) => all(...wanted).filter(isPossible);
  const isInRow = listId !== undefined;
  return (
    <Menu
      // Another press elsewhere is another menu.
      key={`${at.x} ${at.y}`}
      label={t('control.builder.menu.aria')}
      anchor={at}
      placement="right-start"
      onClose={() => setAt(null)}
      items={[
        ...menuItems([
          all('duplicate', 'copy', 'paste', 'delete'),
          all('bringFront', 'bringForward', 'sendBackward', 'sendBack'),
          possible('group', 'ungroup', ...(ids.length > 1 ? (['wrapStack'] as const) : [])),
          isInRow ? possible('columnLeft', 'columnRight') : all('lock', 'hide'),
          ids.length > 1 ? all(...arrange.slice(0, ids.length > 2 ? undefined : 6)) : [],
        ]),
        ...(covered.length > 0 ? (['rule', { heading: t('control.builder.menu.covered') }] as const) : []),
        ...covered.map(
          (area): MenuItem => ({
            label: area.ariaLabel ?? '',
            icon: 'stack-2',
            // Clicking the covered area itself lets it react as if it had been pressed directly.
            onSelect: () => area.click(),
          }),
        ),
      ]}
    />
  );
}

const isPossible = (command: Command | null) => command !== null && !command.disabled && !command.refused;

/** What can't be pressed there, since another layer of the graphic, or of the row, lies over it. */
function coveredAt({ x, y }: Point): readonly HTMLElement[] {
  // The browser lists elements from the topmost down, so the cut below keeps the five nearest to
  // the top. If something other than an area lies on top, nothing counts as covered.
  const [top, ...below] = document.elementsFromPoint(x, y);
  if (!top?.classList.contains('cv-area')) return [];
  const isBeside = (one: Element): one is HTMLElement =>
    one.classList.contains('cv-area') && one.parentElement === top.parentElement;
  return below.filter(isBeside).slice(0, 5);
}

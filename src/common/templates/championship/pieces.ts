// What the boards and cards of the championship have in common.

import type { GraphicElement, RepeaterElement, TextElement } from '../../document/format/elements.ts';
import type { ChampionshipListSource } from '../../domain/data/listSource.ts';
import { championship, standing, when } from '../kit/data.ts';
import { type Box, dash, element, frame, hide, shrink, text, value, words } from '../kit/elements.ts';
import { type Look, style } from '../kit/look.ts';

export const noStandings = 'No standings yet';

/** The drivers of the championship in its order. `more` can name another part of the table or another order. */
export function championshipRows(
  id: string,
  box: Box,
  [rowCount, rowHeight, rowGap]: readonly [count: number, height: number, gap?: number],
  row: readonly GraphicElement[],
  emptyLook: Look,
  more: Partial<Omit<RepeaterElement, 'list'>> & {
    readonly list?: Omit<ChampionshipListSource, 'type'>;
  } = {},
): RepeaterElement {
  const { list, ...fields } = more;
  return {
    id,
    type: 'repeater',
    frame: frame(box),
    list: { type: 'championshipStandings', ...list },
    rowCount,
    rowHeight,
    ...(rowGap !== undefined && { rowGap }),
    emptyText: noStandings,
    style: style({ ink: 'textDim', align: 'center', ...emptyLook }),
    ...fields,
    row,
  };
}

/** A row's driver over his team, each with its own place there; without a team the name stands in the middle. */
export function driverAndTeam(
  prefix: string,
  [[x, top, w, nameHeight], name]: readonly [Box, Look],
  [[, teamTop, , teamHeight], team]: readonly [Box, Look],
  smallestNamePx = 12,
): GraphicElement {
  const height = nameHeight + teamHeight;
  const middle = (top + teamTop + teamHeight) / 2;
  const sized = { item: { hug: false } } as const;
  return element('stack', `${prefix}-who`, [x, middle - height / 2, w, height], {
    name: 'Driver and team',
    direction: 'column',
    justify: 'center',
    // biome-ignore format: one element a line
    children: [
      value(`${prefix}-name`, [0, 0, w, nameHeight], standing('row', 'displayName'), name, { ...dash, ...shrink(smallestNamePx), ...sized }),
      value(`${prefix}-team`, [0, 0, w, teamHeight], standing('row', 'team'), team, { ...hide, ...shrink(12), ...sized }),
    ],
  });
}

/** While the sheet that the standings come from can't be read, they may be old. */
export const isStale = when(championship('championshipSourceStale'), 'eq', true);

export function staleBadge(id: string, x: number, y: number): TextElement {
  return text(
    id,
    [x, y, 160, 22],
    words('Provisional', 'Vorläufig', 'Provisional', 'Provisório'),
    { ink: 'live', font: [16, 700], uppercase: true, letterSpacing: 2, align: 'right' },
    { visible: isStale },
  );
}

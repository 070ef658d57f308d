// How a design in a built-in board's place turns its pages, and how large it is: as the operator has set it for the board.
import equal from 'fast-deep-equal';
import { type ComponentType, type ReactNode, useEffect, useMemo, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { podiumGroups } from '../../../logic/boards/podiumGroups.ts';
import { useManualGridStep } from '../../../logic/grid/useManualGridStep.ts';
import { type ListPaging, ListPagingContext } from '../../custom/ListPagingContext.ts';
import { useGridSteps } from '../../timing/grid/useGridSteps.ts';
import { ofClass, standingsRows } from './designLists.ts';
import { MovedFrame } from './MovedFrame.tsx';
import { useFollowsSettings } from './showRules.tsx';

interface Props {
  design: GraphicDoc;
  Graphic: ComponentType<{ def: GraphicDoc }>;
}

/**
 * Overlays that are not listed get no frame, and the gate draws their design directly. The strip
 * for status stands outside Following, so its size applies whether or not designs follow the
 * settings.
 */
export const designFrames: { readonly [K in OverlayKey]?: ComponentType<Props> } = {
  'championship-standings': (props) => (
    <Following family="championship" Pages={ChampionshipPages} {...props} />
  ),
  grid: (props) => <Following family="grid" Pages={GridPages} {...props} />,
  podium: (props) => <Following family="podium" Pages={PodiumClasses} {...props} />,
  results: (props) => <Following family="results" Pages={ResultsPages} {...props} />,
  status: StatusStrip,
};

/**
 * The settings are read inside Pages, not here, so that a design that does not follow them starts
 * no timers and gets no paging.
 */
function Following({ family, Pages, ...props }: Props & { family: string; Pages: ComponentType<Props> }) {
  return useFollowsSettings(family) ? <Pages {...props} /> : <props.Graphic def={props.design} />;
}

/** The grid ends after its last page; without pages, after its time. */
function GridPages({ design, Graphic }: Props) {
  const { size, holdSec } = useSceneValue(
    ({ grid, gridIntro }) =>
      grid.style === 'intro'
        ? { size: gridIntro.rows, holdSec: gridIntro.holdSec }
        : { size: 0, holdSec: grid.holdSec },
    equal,
  );
  const cars = useTopic('standings', (standings) => standings.cars.length) ?? 0;
  const rows = useMemo(() => standingsRows(design, cars), [design, cars]);
  // Twelve rows in pages of four give three steps, each held for holdSec. With size 0 there is one
  // step, so the grid still ends after a single hold.
  const index = useGridSteps({
    count: size > 0 ? Math.ceil(rows / size) : 1,
    holdMs: () => holdSec * 1000,
  });
  return (
    <Pages paging={{ size, index, hold: true, lists: 'car' }}>
      <Graphic def={design} />
    </Pages>
  );
}

function ResultsPages({ design, Graphic }: Props) {
  const { style, pageSize, pageSec, manual, step } = useSceneValue((config) => config.results);
  // The index is never brought back to zero, here or in the championship pages, so it runs past
  // the last page and the reader of the paging has to bring it into range.
  const index = useTurns(pageSec * 1000, manual, step);
  const size = style === 'cards' ? pageSize : 0;
  return (
    <Pages paging={{ size, index, hold: true, lists: 'car' }}>
      <Graphic def={design} />
    </Pages>
  );
}

function ChampionshipPages({ design, Graphic }: Props) {
  const { pageSize, pageSeconds } = useSceneValue((config) => config.championshipOverlay);
  const index = useTurns(pageSeconds * 1000);
  return (
    <Pages paging={{ size: pageSize, index, hold: false, lists: 'championship' }}>
      <Graphic def={design} />
    </Pages>
  );
}

/** One class after the other. */
function PodiumClasses({ design, Graphic }: Props) {
  const { classMode, cycleMs } = useSceneValue((config) => config.podium);
  const classes =
    useTopic('standings', ({ cars }) => podiumGroups(cars).map(({ classId }) => classId), equal) ?? [];
  const turn = useTurns(cycleMs);
  // With two classes, turns 0, 1 and 2 give the first, the second and the first again. A single
  // class or another mode gives undefined, and the design is drawn unchanged.
  const classId = classMode === 'scroll' && classes.length > 1 ? classes[turn % classes.length] : undefined;
  const shown = useMemo(() => (classId === undefined ? design : ofClass(design, classId)), [design, classId]);
  return <Graphic def={shown} />;
}

/** Without a size, lists show what fits. */
function Pages({ paging, children }: { paging: ListPaging; children: ReactNode }) {
  const { size, index, hold, lists } = paging;
  // Stays the same object while its parts are the same, so readers of the context do not render
  // again without need.
  const value = useMemo(() => (size > 0 ? { size, index, hold, lists } : null), [size, index, hold, lists]);
  return <ListPagingContext value={value}>{children}</ListPagingContext>;
}

/** Counts up with time, or with each step that the operator makes. */
function useTurns(everyMs: number, manual = false, step = 0): number {
  const [turns, setTurns] = useState(0);
  // Works on the count before it, so the interval may keep the turn of an earlier render, and the
  // effect need not name it.
  const turn = () => setTurns((before) => before + 1);
  useManualGridStep(true, manual, step, turn);
  useEffect(() => {
    if (manual) return;
    // A new pace or a switch from manual starts a full interval anew, but the count goes on from
    // where it was.
    const interval = setInterval(turn, everyMs);
    return () => clearInterval(interval);
  }, [manual, everyMs]);
  return turns;
}

function StatusStrip({ design, Graphic }: Props) {
  const sizePct = useSceneValue((config) => config.statusStrip.sizePct);
  const graphic = <Graphic def={design} />;
  // A size of 80 scales by 0.8 from the middle of the top edge. Going to or from 100 adds or
  // removes the frame, which mounts the design anew.
  if (sizePct === 100) return graphic;
  return (
    <MovedFrame transform={`scale(${sizePct / 100})`} origin="50% 0">
      {graphic}
    </MovedFrame>
  );
}

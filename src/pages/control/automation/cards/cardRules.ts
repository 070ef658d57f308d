// The cards that can come up by themselves, with their rules and what stands in the dock now.
import { isOverlayOn } from '#common/domain/scene/features.ts';
import {
  type AutoCard,
  type CardAuto,
  DOCK_KINDS,
  type DockKind,
} from '#common/domain/scene/ovalPylon/cardAuto.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { shownDockKind } from '../../../logic/tower/pylonDockRules.ts';

type CardRule = Pick<CardAuto, 'moments' | 'everyMin' | 'afterLaps'>;

/** In the order in which they come up when one moment calls several. */
export function cardRules({ ovalPylon, raceInfo }: SceneConfig): [AutoCard, CardRule][] {
  const dockRules = DOCK_KINDS.flatMap((kind): [AutoCard, CardRule][] => {
    const rule = ovalPylon.dock.cards[kind];
    return rule ? [[kind, rule]] : [];
  });
  return [...dockRules, ['raceInfo', raceInfo.auto], ['raceRecap', ovalPylon.raceRecapShow]];
}

export function isDockCard(card: AutoCard): card is DockKind {
  return (DOCK_KINDS as readonly string[]).includes(card);
}

export function isInDock({ ovalPylon }: SceneConfig, kind: DockKind): boolean {
  return ovalPylon.dock.items.includes(kind);
}

/** The card that was fired and still has time, or the held one. */
export function dockCardOnAir({ ovalPylon: { dock } }: SceneConfig, nowMs: number): DockKind | null {
  const { fire } = dock;
  const holdSec = fire ? (dock.cards[fire.kind]?.holdSec ?? dock.holdSec) : 0;
  // The clock may have been set back since.
  const isUp = fire !== null && (holdSec === 0 || Math.abs(nowMs - fire.nonce) < holdSec * 1000);
  return shownDockKind(isUp ? fire.kind : null, dock.held, dock);
}

export function mayShowRaceInfo(config: SceneConfig): boolean {
  return isOverlayOn(config, 'race-info') && !config.raceInfo.active && !config.grid.active;
}

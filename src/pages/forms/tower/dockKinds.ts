import { DOCK_KINDS, type DockKind } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import { dockTable } from '../../overlays/timing/pylon/dockTable.ts';
import './towerFormTexts.ts';

/** The cards below the tower that are drawn: others would leave their place empty. */
export const dockKinds = DOCK_KINDS.filter((kind) => dockTable[kind] !== undefined);

export const dockNameKey = (kind: DockKind): string => `control.pylonDock.kind.${kind}`;

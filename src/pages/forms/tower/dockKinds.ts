import { DOCK_KINDS } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import { dockTable } from '../../overlays/timing/pylon/dockTable.ts';

/** The cards below the tower that are drawn: others would leave their place empty. */
export const dockKinds = DOCK_KINDS.filter((kind) => dockTable[kind] !== undefined);

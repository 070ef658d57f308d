import type { useLayoutEditBridge } from '../../core/edit/useLayoutEditBridge.ts';

/** What the monitor, the layers and the inspector share: who is being edited, and what the picture shows of it. */
export type MonitorEdit = ReturnType<typeof useLayoutEditBridge>;

import { createStore, type Store } from '../../state/store.ts';
import type { PreflightReport } from '../findings.ts';

/** Of the look that was open last; null while none was checked. */
export const lookReport: Store<PreflightReport | null> = createStore<PreflightReport | null>(null);

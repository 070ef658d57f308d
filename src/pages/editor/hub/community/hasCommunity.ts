import { getBridge } from '../../../core/bridge/getBridge.ts';

/** Only windows of the program reach the community, not pages typed into a browser. */
export const hasCommunity = () => getBridge().communityBrowse !== undefined;

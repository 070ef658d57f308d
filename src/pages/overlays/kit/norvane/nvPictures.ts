import { pageAssetUrl } from '../../../core/server/serverAddress.ts';

export const nvLogoUrl = () => pageAssetUrl('brand/norvane-logo-red.svg');
/** Fills the screen behind boards. */
export const nvBackdropUrl = () => pageAssetUrl('brand/norvane-bg-blur.svg');

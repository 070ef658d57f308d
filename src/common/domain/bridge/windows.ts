// Windows of the application, and who may edit in them.
import type { Subscribe } from './bridgeTypes.ts';

export interface WindowBridge {
  /** Opens the window of that key, or brings it to the front; unknown keys do nothing. */
  showWindow(key: string): Promise<void>;
  openCommentatorWindow(): Promise<void>;
  popOutPanel(id: string, title: string): Promise<void>;
  closeAllPreviews(): Promise<void>;
  listPreviewWindows(): Promise<PreviewWindow[]>;
  fitPreviewToDisplay(): Promise<void>;
  getPreviewsOnTop(): Promise<boolean>;
  setPreviewsOnTop(on: boolean): Promise<void>;
  getPreviewOverlay(): Promise<boolean>;
  setPreviewOverlay(on: boolean): Promise<void>;
  setPreviewClickThrough(on: boolean): Promise<void>;
  getStartMaximized(): Promise<boolean>;
  setStartMaximized(on: boolean): Promise<void>;
}

export interface PreviewWindow {
  key: string;
  title: string;
}

export interface QorStudioAccess {
  get(): Promise<StudioAccess>;
  set(change: { operatorMode?: boolean; brandControls?: boolean }): Promise<StudioAccess>;
  onChanged: Subscribe<StudioAccess>;
}

export interface StudioAccess {
  canEdit: boolean;
  /** Null exactly when `canEdit`. */
  reason: 'role' | 'roleUnknown' | 'operatorMode' | null;
  role: string | null;
  operatorMode: boolean;
  brandControls: boolean;
}

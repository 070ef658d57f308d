// What the system needs from the program that shows its windows.
import type { Subscribe } from '#common/domain/bridge/bridgeTypes.ts';
import type { HostCapabilities, WindowInit } from '#common/domain/bridge/windowInit.ts';
import type { WindowBounds } from '#common/domain/settings.ts';

/** In pixels of the whole desktop. */
export type Area = Omit<WindowBounds, 'maximized'>;

export interface WindowSpec {
  key: string;
  /** URL fragment without "#". */
  route: string;
  title: string;
  /** Without x and y the system chooses the place. */
  bounds: Partial<WindowBounds> & { w: number; h: number };
  /** Null: a page without a bridge. */
  init: WindowInit | null;
}

export interface HiddenPageSpec {
  url: string;
  width: number;
  height: number;
  transparent: boolean;
  /** Lets the page open the machine's cameras without asking. */
  camera: boolean;
  init: WindowInit | null;
}

export interface DesktopHost {
  capabilities: HostCapabilities;
  open(spec: WindowSpec): Promise<HostWindow>;
  openHidden(spec: HiddenPageSpec): Promise<HiddenPage>;
  /** Null when the host can't tell. */
  gpuInfo(): Promise<GpuInfo | null>;
  /** Ends the process that reads the machine's cameras; the browser starts another. False when there was none. */
  endVideoCapture(): Promise<boolean>;
  /** Forgets the pages' HTTP cache. */
  clearCache(): Promise<void>;
  /** Hands an http(s) address or a file to the system's own program; false when none took it. */
  openExternal(target: string): Promise<boolean>;
  close(): Promise<void>;
  /** The last app window has closed. */
  onEmpty: Subscribe<void>;
}

export interface GpuInfo {
  adapter: string | null;
  softwareFallback: boolean;
}

export interface HostWindow {
  focus(): Promise<void>;
  url(): string;
  bounds(): Promise<WindowBounds>;
  setBounds(bounds: Partial<WindowBounds>): Promise<void>;
  /** The usable area of the display that holds most of the window. */
  display(): Promise<Area>;
  reload(): Promise<void>;
  /** False: the page has unsaved work and stays. `force` doesn't ask it. */
  close(options: { force: boolean }): Promise<boolean>;
  ask(question: LeaveQuestion): Promise<'stay' | 'leave'>;
  /** Null when the operator cancels. */
  openFile(file: { extensions: readonly string[]; description: string }): Promise<ChosenFile | null>;
  saveFile(file: FileToSave): Promise<{ saved: string } | null>;
  /** Runs a function in the page; it may use nothing from around it. Argument and answer travel as JSON. */
  evaluate<A, R>(run: (argument: A) => R, argument: A): Promise<Awaited<R>>;
  onClosed: Subscribe<void>;
  /** The page, or the whole browser, ended by itself. The window is of no more use. */
  onCrashed: Subscribe<void>;
  onNavigated: Subscribe<{ url: string; reload: boolean }>;
  /** The page has unsaved work and refused to close, or to reload. */
  onUnloadRefused: Subscribe<{ reload: boolean }>;
}

export interface LeaveQuestion {
  title: string;
  message: string;
  detail: string;
  stay: string;
  leave: string;
}

export interface ChosenFile {
  path: string;
  name: string;
}

export interface FileToSave {
  suggestedName: string;
  extensions: readonly string[];
  description: string;
  data: string | Uint8Array;
}

/** A page that nobody sees: cameras, pictures and frames for video outputs. */
export interface HiddenPage {
  /** PNG of the whole page, with its transparency. */
  capture(): Promise<Uint8Array>;
  /**
   * The same picture for each change, the next after the last was taken; colours are multiplied by their opacity.
   * `onPicture` must not reject.
   */
  cast(onPicture: (png: Uint8Array) => Promise<void>): Promise<{ stop(): Promise<void> }>;
  evaluate<A, R>(run: (argument: A) => R, argument: A): Promise<Awaited<R>>;
  reload(): Promise<void>;
  close(): Promise<void>;
  onClosed: Subscribe<void>;
  onCrashed: Subscribe<void>;
}

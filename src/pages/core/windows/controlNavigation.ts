// Doors to the pages of the control window, from wherever a button stands. The control window shows the page itself;
// its other windows leave the request in the storage that they share with it, and bring it to the front.
import { isRecord } from '#common/lib/isRecord.ts';
import { listeners } from '#common/lib/listeners.ts';
import { getBridge } from '../bridge/getBridge.ts';

/** What to bring into view: a new record for each request, so that whoever asks twice is taken there twice. */
export interface PageFocus {
  /** A part of the page: "league-schedule". */
  readonly section: string;
  /** The label of a row in it, as the operator reads it. */
  readonly row?: string;
}

/** Shows one of the window's own pages, such as "settings" with a section; false when it has no such page. */
export type ShowControlPage = (page: string, focus?: PageFocus) => boolean;
type PageExists = (page: string, section?: string) => boolean;

const PAGE_KEY = 'qor.control.openPage';
const OVERLAY_KEY = 'qor.control.focusOverlay';
/** A request that no control window took in this time is forgotten: nobody waits for it any more. */
const REQUEST_LASTS_MS = 15_000;

let showPage: ShowControlPage | null = null;
let pageExists: PageExists = () => true;

/** For the other windows: what the control window has, so that they offer nothing else. */
export function knowControlPages(exists: PageExists): void {
  pageExists = exists;
}

/** For the control window: shows what it is asked for, also what was asked before it stood. Returns the end of it. */
export function provideControlPages(show: ShowControlPage, exists: PageExists = () => true): () => void {
  const takeRequest = () => {
    const request = takeStored(PAGE_KEY);
    if (typeof request?.page !== 'string' || !isRecent(request.at)) return;
    const text = (value: unknown) => (typeof value === 'string' ? value : undefined);
    show(request.page, pageFocus(text(request.section), text(request.row)));
  };
  const onStorage = ({ key, newValue }: StorageEvent) => {
    if (key === PAGE_KEY && newValue !== null) takeRequest();
  };
  showPage = show;
  pageExists = exists;
  addEventListener('storage', onStorage);
  takeRequest();
  return () => {
    removeEventListener('storage', onStorage);
    if (showPage === show) showPage = null;
  };
}

/** Whether a control window can be asked: not from OBS, nor from a page typed into a browser. */
export function canOpenControl(): boolean {
  return showPage !== null || getBridge().showWindow !== undefined;
}

/** Whether a button that leads there makes sense. */
export function hasControlPage(page: string, section?: string): boolean {
  return canOpenControl() && pageExists(page, section);
}

/** True when the page is shown or on its way. */
export function openControlPage(page: string, section?: string, row?: string): boolean {
  if (showPage) return showPage(page, pageFocus(section, row));
  const { showWindow } = getBridge();
  if (!showWindow || !store(PAGE_KEY, { page, section, row, at: Date.now() })) return false;
  void showWindow('control');
  return true;
}

function pageFocus(section?: string, row?: string): PageFocus | undefined {
  return section === undefined ? undefined : { section, row };
}

const overlayAsked = listeners<void>();
/** For the board: this window asks for an overlay. Returns the end of it. */
export const onOverlayAsked = overlayAsked.subscribe;

/** Brings the overlay's settings into view, on the board in sight or on the next one that opens. */
export function focusOverlayOnOpen(overlayKey: string): void {
  store(OVERLAY_KEY, { overlayKey, at: Date.now() });
  overlayAsked.emit();
}

/** For the board: the overlay that was asked for, once. */
export function takeOverlayFocus(): string | null {
  const request = takeStored(OVERLAY_KEY);
  return typeof request?.overlayKey === 'string' && isRecent(request.at) ? request.overlayKey : null;
}

function isRecent(at: unknown): boolean {
  return typeof at === 'number' && Date.now() - at < REQUEST_LASTS_MS;
}

/** False where the browser keeps nothing. */
function store(key: string, request: object): boolean {
  try {
    localStorage.setItem(key, JSON.stringify(request));
    return true;
  } catch {
    return false;
  }
}

function takeStored(key: string): Readonly<Record<string, unknown>> | null {
  try {
    const request: unknown = JSON.parse(localStorage.getItem(key) ?? 'null');
    localStorage.removeItem(key);
    return isRecord(request) ? request : null;
  } catch {
    return null;
  }
}

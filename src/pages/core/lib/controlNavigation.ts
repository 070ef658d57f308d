// Doors to the pages of the control window, from wherever a button stands. The control window shows the page itself;
// its other windows leave the request in the storage that they share with it, and bring it to the front.
import { isRecord } from '../../../common/lib/isRecord.ts';
import { getBridge } from '../bridge/getBridge.ts';

/** Shows one of the window's own pages, such as "settings" with its section "roster"; false when it has no such page. */
export type ShowControlPage = (page: string, section?: string) => boolean;

const PAGE_KEY = 'qor.control.openPage';
const OVERLAY_KEY = 'qor.control.focusOverlay';
/** A request that no control window took in this time is forgotten: nobody waits for it any more. */
const REQUEST_LASTS_MS = 15_000;

let showPage: ShowControlPage | null = null;

/** For the control window: shows what it is asked for, also what was asked before it stood. Returns the end of it. */
export function provideControlPages(show: ShowControlPage): () => void {
  const takeRequest = () => {
    const request = takeStored(PAGE_KEY);
    if (typeof request?.page !== 'string' || !isRecent(request.at)) return;
    show(request.page, typeof request.section === 'string' ? request.section : undefined);
  };
  const onStorage = ({ key, newValue }: StorageEvent) => {
    if (key === PAGE_KEY && newValue !== null) takeRequest();
  };
  showPage = show;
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

/** True when the page is shown or on its way. */
export function openControlPage(page: string, section?: string): boolean {
  if (showPage) return showPage(page, section);
  const { showWindow } = getBridge();
  if (!showWindow || !store(PAGE_KEY, { page, section, at: Date.now() })) return false;
  void showWindow('control');
  return true;
}

/** The next time that the board of overlays opens, this one is in view. */
export function focusOverlayOnOpen(overlayKey: string): void {
  store(OVERLAY_KEY, { overlayKey, at: Date.now() });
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

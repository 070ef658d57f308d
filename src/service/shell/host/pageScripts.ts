// Functions that the host runs inside its pages. They travel as text, so each may use only what it declares
// itself and what the browser gives.
import type { WindowInit } from '#common/domain/bridge/windowInit.ts';
import type { LeaveQuestion } from './desktopHost.ts';

// The browser's side, as far as these functions use it.
interface PageElement {
  textContent: string;
  autofocus: boolean;
  returnValue: string;
  adoptedStyleSheets: StyleSheet[];
  append(...children: PageElement[]): void;
  attachShadow(options: { mode: 'closed' }): PageElement;
  addEventListener(event: string, listener: () => void): void;
  showModal(): void;
  close(answer: string): void;
  remove(): void;
}
interface StyleSheet {
  replaceSync(css: string): void;
}
declare const CSSStyleSheet: new () => StyleSheet;
declare const document: {
  title: string;
  body: PageElement;
  createElement(name: string): PageElement;
  querySelector(selector: string): unknown;
  fonts: { status: string };
};
declare const location: { origin: string };
declare const top: unknown;
declare const localStorage: Record<string, string>;
declare const self: Record<string, unknown>;
declare const screen: { availLeft: number; availTop: number; availWidth: number; availHeight: number };
declare function addEventListener(event: string, listener: (event: { preventDefault(): void }) => void): void;
declare function showSaveFilePicker(options: object): Promise<{
  name: string;
  createWritable(): Promise<{ write(data: Uint8Array): Promise<void>; close(): Promise<void> }>;
  /** Only Chromium's own. */
  remove?(): Promise<void>;
}>;
declare const navigator: { mediaDevices?: { enumerateDevices(): Promise<{ label: string }[]> } };
declare function atob(base64: string): string;

/** While this global of a page is true, it refuses to close. */
export const HOLD_KEY = '__qorHoldOpen';

export interface Birth {
  /** The local server's: no other page may see the record, for it holds the bridge's token. */
  origin: string;
  title: string;
  initKey: string;
  init: WindowInit | null;
  holdKey: string;
}

/** Runs before the page's own scripts, in embedded pages of other sites too. */
export function giveBirth({ origin, title, initKey, init, holdKey }: Birth): void {
  if (self !== top || location.origin !== origin) return;
  if (init) Object.defineProperty(self, initKey, { value: init });
  addEventListener('DOMContentLoaded', () => {
    document.title = title;
  });
  addEventListener('beforeunload', (event) => {
    if (self[holdKey] === true) event.preventDefault();
  });
}

/** For made-up cameras: only a page that may use them sees their names. */
export function hideDepthCamera(): void {
  const { mediaDevices } = navigator;
  if (!mediaDevices) return;
  const list = mediaDevices.enumerateDevices.bind(mediaDevices);
  mediaDevices.enumerateDevices = async () => (await list()).filter(({ label }) => label !== 'fake_device_1');
}

export function setGlobal({ key, value }: { key: string; value: unknown }): void {
  self[key] = value;
}

export function getGlobal(key: string): unknown {
  return self[key] ?? null;
}

/** All that the pages have stored for themselves. */
export function readStorage(_nothing: null): Record<string, string> {
  return { ...localStorage };
}

/** The display that holds most of the window, without task bars. */
export function usableDisplay() {
  return { x: screen.availLeft, y: screen.availTop, w: screen.availWidth, h: screen.availHeight };
}

/** A box over the page, out of reach of its styles. Escape stays. */
export function askInPage(question: LeaveQuestion & { css: string }): Promise<'stay' | 'leave'> {
  const add = (parent: PageElement, name: string, text = '') => {
    const element = document.createElement(name);
    element.textContent = text;
    parent.append(element);
    return element;
  };
  const host = add(document.body, 'div');
  const root = host.attachShadow({ mode: 'closed' });
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(question.css);
  root.adoptedStyleSheets = [sheet];
  const dialog = add(root, 'dialog');
  add(dialog, 'h2', question.title);
  add(dialog, 'p', question.message);
  add(dialog, 'small', question.detail);
  const buttons = add(dialog, 'footer');
  const leave = add(buttons, 'button', question.leave);
  const stay = add(buttons, 'button', question.stay);
  stay.autofocus = true;
  leave.addEventListener('click', () => dialog.close('leave'));
  stay.addEventListener('click', () => dialog.close('stay'));
  return new Promise((resolve) => {
    dialog.addEventListener('close', () => {
      host.remove();
      resolve(dialog.returnValue === 'leave' ? 'leave' : 'stay');
    });
    dialog.showModal();
  });
}

/** Follows the page's light or dark mode; the second values are for pages without the desk's tokens. */
export const ASK_STYLE = `
dialog { max-width: 420px; padding: 20px; border: 0; border-radius: 8px; background: var(--ui-raise, #22262b);
  color: var(--ui-text, #e4e6ea); box-shadow: var(--ui-modal, 0 24px 64px #000000b3);
  font: 13px/18px var(--ui-font, system-ui, sans-serif); }
dialog::backdrop { background: var(--ui-scrim, #05070acc); }
h2 { margin: 0 0 8px; font: 600 15px/20px var(--ui-font, system-ui, sans-serif); }
p { margin: 0; }
small { display: block; margin-top: 6px; font-size: 12px; color: var(--ui-text-2, #b0b6bd); }
footer { display: flex; justify-content: flex-end; gap: 6px; margin-top: 16px; }
button { height: 28px; padding: 0 12px; border: 0; border-radius: 5px; font: inherit; font-weight: 500;
  background: var(--ui-warn-soft, #33250f); color: var(--ui-warn-text, #f7c15f); }
button:last-child { font-weight: 600; background: var(--ui-pick, #dbdee2); color: var(--ui-pick-text, #0d1013); }
button:focus-visible { outline: 2px solid var(--ui-focus, #4ba3f7); outline-offset: 2px; }`;

/** Null when the operator cancels. */
export function pickFile(accept: string): Promise<unknown> {
  const input = document.createElement('input') as PageElement & {
    type: string;
    accept: string;
    files: unknown[];
    click(): void;
  };
  input.type = 'file';
  input.accept = accept;
  return new Promise((resolve) => {
    input.addEventListener('change', () => resolve(input.files[0] ?? null));
    input.addEventListener('cancel', () => resolve(null));
    input.click();
  });
}

export interface PickedSave {
  suggestedName: string;
  types: { description: string; accept: Record<string, string[]> }[];
  base64: string;
}

/** Null when the operator cancels. */
export async function savePickedFile(file: PickedSave): Promise<string | null> {
  let target: Awaited<ReturnType<typeof showSaveFilePicker>>;
  try {
    target = await showSaveFilePicker({ suggestedName: file.suggestedName, types: file.types });
  } catch (error) {
    if ((error as Error).name === 'AbortError') return null;
    throw error;
  }
  const bytes = Uint8Array.from(atob(file.base64), (char) => char.charCodeAt(0));
  try {
    const stream = await target.createWritable();
    await stream.write(bytes);
    await stream.close();
  } catch (error) {
    // Choosing its name has made it: an empty file looks like one that was saved.
    await target.remove?.().catch(() => {});
    throw (error as Error).name === 'QuotaExceededError' ? new Error('disk_full') : error;
  }
  return target.name;
}

/**
 * Answers once the page shows such an element and has fetched nothing for a while: fonts and pictures come after it.
 * False when it never shows one.
 */
export async function waitUntilDrawn(wanted: {
  selector: string;
  quietMs: number;
  mostMs: number;
}): Promise<boolean> {
  const start = performance.now();
  let fetched = -1;
  let quietSince = start;
  while (performance.now() - start < wanted.mostMs) {
    const isDrawn = document.querySelector(wanted.selector) !== null && document.fonts.status === 'loaded';
    const { length } = performance.getEntriesByType('resource');
    if (!isDrawn || length !== fetched) quietSince = performance.now();
    else if (performance.now() - quietSince >= wanted.quietMs) return true;
    fetched = length;
    await new Promise((done) => setTimeout(done, 50));
  }
  return document.querySelector(wanted.selector) !== null;
}

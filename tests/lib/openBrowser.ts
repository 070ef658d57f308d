import { type Browser, chromium } from 'playwright-core';
import { findBrowser } from '../../tools/findBrowser.mjs';

/** Opens the installed browser without a window. */
export function openBrowser(): Promise<Browser> {
  return chromium.launch({ executablePath: findBrowser() ?? undefined });
}

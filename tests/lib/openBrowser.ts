import { type Browser, chromium } from 'playwright-core';
import { testBrowser } from '../../tools/testBrowser.ts';

/** Opens the installed browser without a window. */
export function openBrowser(args: string[] = []): Promise<Browser> {
  return chromium.launch({ executablePath: testBrowser(), args });
}

import { getBridge } from '../bridge/getBridge.ts';

/** The commentator's window; a tab where the program has no windows of its own. */
export function openCommentator(): void {
  const { openCommentatorWindow } = getBridge();
  if (openCommentatorWindow) void openCommentatorWindow();
  else open(`${location.pathname}${location.search}#/commentator`, 'qor-commentator');
}

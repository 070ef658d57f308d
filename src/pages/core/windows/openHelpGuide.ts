import { getBridge } from '../bridge/getBridge.ts';
import { openControlPage } from './controlNavigation.ts';

/** Shows a section of the help: "heavy-videos". `query`: words to bring into view there. */
export function openHelpGuide(section: string, query?: string): void {
  if (!openControlPage('help', section, query)) void getBridge().showWindow?.('help');
}

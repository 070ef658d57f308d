import type { ReportBridge } from '../../../../common/domain/bridge/reports.ts';
import { asText } from '../arguments.ts';
import type { BridgeServer } from '../server.ts';

// biome-ignore lint/suspicious/noControlCharactersInRegex: file systems refuse them.
const NOT_IN_FILE_NAMES = /[\\/:*?"<>|\u0000-\u001f\u007f]/g;

export function registerReports(bridge: BridgeServer): void {
  bridge.register<ReportBridge>({
    async saveRaceReport(caller, markdown, baseName) {
      const window = await caller.window();
      const name = asText(baseName).replace(NOT_IN_FILE_NAMES, '_') || 'race-report';
      const saved = await window.saveFile({
        suggestedName: `${name}.md`,
        extensions: ['md'],
        description: 'Markdown',
        data: asText(markdown),
      });
      return saved ?? {};
    },
  });
}

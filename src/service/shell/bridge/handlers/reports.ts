import type { ReportBridge } from '#common/domain/bridge/reports.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { FinishReportStore } from '../../../race/store/finishReportStore.ts';
import type { Windows } from '../../windows/windows.ts';
import { asText } from '../arguments.ts';
import type { BridgeServer, Handlers } from '../server.ts';

// biome-ignore lint/suspicious/noControlCharactersInRegex: file systems refuse them.
const NOT_IN_FILE_NAMES = /[\\/:*?"<>|\u0000-\u001f\u007f]/g;

/** Answers how to ask the operator, before a quit, about reports that he has neither saved nor discarded. */
export function registerReports(
  bridge: BridgeServer,
  deps: { store: FinishReportStore | null; windows: Pick<Windows, 'list'> },
): () => Promise<boolean> {
  const { store, windows } = deps;
  const answers = listeners<boolean>();

  const handlers: Handlers<ReportBridge> = {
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
    resolveQuitAfterReport: (_caller, proceed) => answers.emit(proceed === true),
  };
  bridge.register<ReportBridge>(handlers, { events: ['onPromptSaveReport'] });

  return async () => {
    const control = windows.list().find(({ key }) => key === 'control')?.window;
    const pending = (control && (await store?.pendingKeys())) ?? [];
    if (!control || pending.length === 0) return true;
    await control.focus();
    return new Promise<boolean>((resolve) => {
      const stop = [
        answers.subscribe(settle),
        control.onClosed(() => settle(true)),
        control.onCrashed(() => settle(true)),
        // The question went with the page.
        control.onNavigated(({ reload }) => reload && settle(false)),
      ];
      function settle(proceed: boolean) {
        for (const unsubscribe of stop) unsubscribe();
        resolve(proceed);
      }
      // The reports stay where they are: nothing is lost when no page asks.
      if (!bridge.publish('onPromptSaveReport', pending, 'control')) settle(true);
    });
  };
}

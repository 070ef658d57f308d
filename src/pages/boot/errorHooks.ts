import { pageErrorOf, reportPageError } from '../core/page/reportPageError.ts';

/** Tells the log of everything that fails outside of the component tree. */
export function installErrorHooks(): void {
  addEventListener('error', ({ error, message }) => {
    // The browser's way of saying that it goes on measuring in the next frame.
    if (message.startsWith('ResizeObserver loop')) return;
    reportPageError({ ...pageErrorOf(error, 'window.onerror'), message });
  });
  addEventListener('unhandledrejection', ({ reason }) =>
    reportPageError(pageErrorOf(reason, 'unhandledrejection')),
  );
}

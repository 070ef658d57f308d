/*
 * Turns the stored settings of a data feed into plain form values and back into what is sent. The
 * form holds the values of both kinds at once, and kind decides which of them count.
 */
import type { DataFeedConfig, DataFeedInput } from '#common/document/data/dataFeeds.ts';

export interface FeedForm {
  readonly kind: 'none' | 'sheet' | 'json';
  readonly url: string;
  readonly tab: string;
  readonly token: string;
  readonly rowsPath: string;
  readonly pollSec: number;
}

/** More often would only trouble the sheet. */
export const LEAST_SECONDS = 10;

export const emptyFeedForm: FeedForm = {
  kind: 'none',
  url: '',
  tab: '',
  token: '',
  rowsPath: '',
  pollSec: 60,
};

/** What is set already. The password of a sheet stays with the service. */
export function formOf(config: DataFeedConfig | undefined): FeedForm {
  if (!config) return emptyFeedForm;
  const { kind, url, pollSec } = config;
  return kind === 'sheet'
    ? { ...emptyFeedForm, kind, url, pollSec, tab: config.tab }
    : { ...emptyFeedForm, kind, url, pollSec, rowsPath: config.rowsPath };
}

export function secondsOf({ pollSec }: Pick<FeedForm, 'pollSec'>): number {
  // NaN and 0 fall back to 10 through the ||, 3 is raised to 10, and 12.6 becomes 13.
  return Math.max(LEAST_SECONDS, Math.round(pollSec) || LEAST_SECONDS);
}

/** Null takes the feed away. */
export function feedOf(form: FeedForm): DataFeedInput | null {
  const { kind } = form;
  const common = { url: form.url.trim(), pollSec: secondsOf(form) };
  const token = form.token.trim();
  // A blank token is left out altogether, since formOf leaves it blank even where one is set.
  if (kind === 'sheet') return { kind, ...common, tab: form.tab.trim(), ...(token && { token }) };
  return kind === 'json' ? { kind, ...common, rowsPath: form.rowsPath.trim() } : null;
}

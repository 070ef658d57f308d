import { serviceBack } from '../live/pageClient.ts';
import { pageErrorOf, reportPageError } from './reportPageError.ts';

/** Wait before code is asked for again; each further failure doubles it. */
const RETRY_MS = 1000;
const RETRY_MAX_MS = 30_000;

/**
 * The code that the loader fetches. What can't be had now is asked for again until it comes, at once when the service is
 * back: nobody loads a source in OBS anew, and an operator would lose the whole window. Code that fails as it starts is
 * waited for all the same: thrown on, its error would take every other graphic off air.
 */
export async function fetchCode<T>(load: () => Promise<T>): Promise<T> {
  for (let waitMs = RETRY_MS; ; waitMs = Math.min(RETRY_MAX_MS, 2 * waitMs)) {
    try {
      return await load();
    } catch (error) {
      if (waitMs === RETRY_MS) reportPageError(pageErrorOf(error, 'page.code'));
    }
    await serviceBack(waitMs);
  }
}

import { isRecord } from '../../../common/lib/isRecord.ts';
import { overlayBaseUrl } from './serverAddress.ts';

/** The service's answer when it says that all went well; null for any other, and when there is none. */
export async function fetchAnswer(path: string): Promise<Readonly<Record<string, unknown>> | null> {
  try {
    const answer: unknown = await (await fetch(overlayBaseUrl() + path)).json();
    return isRecord(answer) && answer.ok === true ? answer : null;
  } catch {
    return null;
  }
}

import { isRecord } from '#common/lib/isRecord.ts';
import { onServiceBack } from '../live/pageClient.ts';
import { overlayBaseUrl } from './serverAddress.ts';

type Answer = Readonly<Record<string, unknown>> | null;

/** The service's answer when it says that all went well; null for any other, and when there is none. */
export async function fetchAnswer(path: string): Promise<Answer> {
  try {
    return await readAnswer(await fetch(overlayBaseUrl() + path));
  } catch {
    return null;
  }
}

/** The same for what a page asks only once: while the service is away, it waits and asks again. */
async function fetchLasting(path: string): Promise<Answer> {
  for (;;) {
    const response = await fetch(overlayBaseUrl() + path).catch(() => null);
    if (response) return readAnswer(response).catch(() => null);
    await new Promise<void>((resolve) => {
      const stop = onServiceBack(() => {
        stop();
        resolve();
      });
    });
  }
}

/** The address of a logo; null when there is none. */
export async function fetchLogoUrl(path: string): Promise<string | null> {
  const logoUrl = (await fetchLasting(path))?.logoUrl;
  return typeof logoUrl === 'string' && logoUrl !== '' ? logoUrl : null;
}

async function readAnswer(response: Response): Promise<Answer> {
  const answer: unknown = await response.json();
  return isRecord(answer) && answer.ok === true ? answer : null;
}

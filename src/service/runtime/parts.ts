import type { LeagueServices } from '../league/contracts.ts';
import type { DataLinkSender } from '../relay/contracts.ts';
import type { AppRuntimeOptions } from './contracts.ts';
import type { LinkReceiver } from './receiver.ts';

/** What the parts of the runtime share. */
export interface RuntimeParts {
  options: AppRuntimeOptions;
  league: LeagueServices;
  /** On a machine that shows another machine's race. */
  link: LinkReceiver | null;
  /** While other machines may show this one's. */
  sender(): DataLinkSender | null;
  /** Wall clock, milliseconds. */
  now: () => number;
}

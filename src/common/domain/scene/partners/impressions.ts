import { counter, map, text, whole } from '../section.ts';

/** How often each partner was on air in the session of `partnerImpressionsSession`. */
export const partnerImpressions = whole(map(counter()));
export const partnerImpressionsSession = text(200);

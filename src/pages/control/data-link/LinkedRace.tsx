import { useTranslate } from '../../core/texts/useTranslate.ts';
import './dataLinkTexts.ts';

/** Whose race is shown here. */
export function LinkedRace({ sender }: { sender: string }) {
  return useTranslate()('control.dataLink.shows', { sender });
}

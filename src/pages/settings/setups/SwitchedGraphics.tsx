import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { useOverlayLookup } from '../../overlays/useOverlayCatalogue.ts';
import type { SwitchedKeys } from './describeSetupLoad.ts';
import './setupTexts.ts';

/** The names of these overlays. A graphic that was deleted since has none, and can't come on air either. */
export function useGraphicNames(): (keys: readonly string[]) => string[] {
  const t = useTranslate();
  const find = useOverlayLookup();
  return (keys) => keys.flatMap((key) => overlayDisplayName(key, find(key)?.label, t) ?? []);
}

/** What goes on and off air with a set-up. */
export function SwitchedGraphics({ on, off }: SwitchedKeys) {
  const t = useTranslate();
  const list = new Intl.ListFormat(useLanguage(), { type: 'conjunction' });
  const namesOf = useGraphicNames();
  return Object.entries({ on: namesOf(on), off: namesOf(off) }).map(
    ([way, names]) =>
      names.length > 0 && (
        <p key={way}>
          {t(`control.settings.seriesProfiles.load.${way}`, { names: list.format(names.sort()) })}
        </p>
      ),
  );
}

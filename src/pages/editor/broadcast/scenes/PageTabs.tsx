/*
 * Draws a row of tabs, one for each overlay of the sheet, with a small picture of it in the open
 * look. The look is read once for the whole row, and each tab is handed just the linked graphic of
 * its own page. Clicks and keys change the page through lookView, while the marked tab follows the
 * current prop, which also makes that tab scroll into view.
 */
import { type KeyboardEvent, memo, useEffect, useRef } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { PictureFrame } from '../../../overlays/PictureFrame.tsx';
import { useLook } from '../../look/lookEditor.ts';
import { LookPicture } from '../../preview/sheet/LookPicture.tsx';
import { LookStage } from '../../preview/sheet/LookStage.tsx';
import { sheetOverlays } from '../../preview/sheet/sheetOverlays.ts';
import { useLinkedGraphics } from '../../preview/sheet/useLinkedGraphics.ts';
import { showLook, stepPage } from './lookView.ts';
import './sceneTexts.ts';
import './scenes.css';

/** The longest time that timers know: small pictures needn't follow the race. */
const ONCE_MS = 2 ** 31 - 1;

/** All pages of the look in a row, each drawn in it. */
export function PageTabs({ current }: { current: OverlayKey }) {
  const t = useTranslate();
  const list = useRef<HTMLDivElement>(null);
  const look = useLook((now) => now);
  const graphics = useLinkedGraphics(look);
  // Looks the tab up by its data-page attribute, so focus can move before current has changed; a
  // tab with tabIndex -1 still takes focus from code. For null no tab matches, and focus stays
  // where it is.
  const focusTab = (key: OverlayKey | null) =>
    list.current?.querySelector<HTMLElement>(`[data-page="${key}"]`)?.focus();
  const onKeyDown = (event: KeyboardEvent) => {
    const first = sheetOverlays[0] ?? null;
    const last = sheetOverlays.at(-1) ?? null;
    const goTo = (page: OverlayKey | null) => {
      showLook({ page });
      return page;
    };
    // Each move changes the page first and then returns the key whose tab is to get the focus.
    const moves: Readonly<Record<string, (() => OverlayKey | null) | undefined>> = {
      ArrowRight: () => stepPage(1),
      ArrowLeft: () => stepPage(-1),
      Home: () => goTo(first),
      End: () => goTo(last),
    };
    const move = moves[event.key];
    // Other keys, such as Tab and Enter, keep their usual effect.
    if (!move) return;
    // Without this the arrows, Home and End would scroll as well.
    event.preventDefault();
    focusTab(move());
  };
  return (
    <LookStage look={look} periodMs={ONCE_MS} className="sc-pages">
      <div ref={list} role="tablist" aria-label={t('control.studio.pages.aria')} onKeyDown={onKeyDown}>
        {sheetOverlays.map((key) => (
          <PageTab key={key} page={key} isCurrent={key === current} graphic={graphics[key]} />
        ))}
      </div>
    </LookStage>
  );
}

interface TabProps {
  page: OverlayKey;
  isCurrent: boolean;
  graphic: GraphicDoc | undefined;
}

/**
 * Memoised because the pictures are many: going from one page to another changes isCurrent for two
 * tabs, and the others keep their props and needn't be drawn again.
 */
const PageTab = memo(function PageTab({ page, isCurrent, graphic }: TabProps) {
  const t = useTranslate();
  const name = overlayDisplayName(page, undefined, t) ?? page;
  const tab = useRef<HTMLButtonElement>(null);
  // Later it moves no further than it must: other tabs stay below the pointer.
  const isFirst = useRef(true);
  useEffect(() => {
    if (isCurrent)
      tab.current?.scrollIntoView({ block: 'nearest', inline: isFirst.current ? 'center' : 'nearest' });
    // Stands outside the condition on purpose: tabs that aren't current at first clear it too, so
    // one that is picked later scrolls by "nearest" and isn't centred.
    isFirst.current = false;
  }, [isCurrent]);
  return (
    <button
      ref={tab}
      type="button"
      role="tab"
      data-page={page}
      aria-label={name}
      aria-selected={isCurrent}
      tabIndex={isCurrent ? 0 : -1}
      onClick={() => showLook({ page })}
    >
      <span className="sc-page-picture">
        <Icon name="photo" size={20} />
        <PictureFrame label={name} zoomed>
          <LookPicture overlayKey={page} graphic={graphic} />
        </PictureFrame>
      </span>
      <span className="ui-cut">{name}</span>
    </button>
  );
});

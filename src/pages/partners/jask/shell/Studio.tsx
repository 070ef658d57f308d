/*
 * Puts the studio together in one of three views: the whole with menu and dock, the race deck, or
 * one section alone. The section comes from the caller, and every move to another goes back
 * through onOpen. What the parts share, such as the set-ups and the dock, travels in
 * StudioContext. The dock and the filled preview are stored switches and exist in the whole view
 * only.
 */
import { useMemo } from 'react';
import { useStoredSwitch } from '../../../core/storage/useStoredSwitch.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useLeagueSetups } from '../../../settings/setups/useLeagueSetups.ts';
import { StudioContext } from '../StudioContext.ts';
import { hasSection } from '../sectionBodies.ts';
import { LeagueBar } from '../setups/LeagueBar.tsx';
import type { StudioSectionId } from '../studioSections.ts';
import { Band } from './Band.tsx';
import { Deck } from './Deck.tsx';
import { DockedMain } from './DockedMain.tsx';
import { SectionBody } from './SectionBody.tsx';
import { SectionFoot } from './SectionFoot.tsx';
import { SectionHead } from './SectionHead.tsx';
import { StudioMenu } from './StudioMenu.tsx';
import '../jaskTexts.ts';
import '../jask.css';

interface Props {
  isPopout?: boolean;
  /** "section": one of them alone. */
  view: 'studio' | 'deck' | 'section';
  /**
   * Needed in the deck as well, where it is the section that the whole studio opens at.
   */
  section: StudioSectionId;
  /** A window that had less becomes the whole studio. */
  onOpen: (section: StudioSectionId) => void;
}

export function Studio({ isPopout = false, view, section, onOpen }: Props) {
  const t = useTranslate();
  const setups = useLeagueSetups();
  const [isDockOpen, setDockOpen] = useStoredSwitch('qor.jask.dock');
  const [fills, setFills] = useStoredSwitch('qor.jask.previewFills');
  const isWhole = view === 'studio';
  // The switch stays on when another section opens, but counts only at the preview. Band, league
  // bar and menu thus return elsewhere, and go again on coming back.
  const isFilled = isWhole && fills && section === 'preview';
  // Memoised because a new object would render every reader of the context again. Anything added
  // to the object must join the dependencies, or readers keep an old value.
  const studio = useMemo(
    () => ({
      setups,
      isPopout,
      open: onOpen,
      has: hasSection,
      dock: isWhole ? { isOpen: isDockOpen, show: () => setDockOpen(true) } : null,
      fill: isWhole ? { isOn: fills, set: setFills } : null,
    }),
    [setups, isPopout, onOpen, isWhole, isDockOpen, setDockOpen, fills, setFills],
  );
  const alone = view === 'deck' ? t('control.jask.deck.title') : t(`control.jask.section.${section}`);
  // The key mounts the content anew for each section, so no local state or scroll position carries
  // over to the next.
  const content = (
    <div key={section} className="jask-content" data-region>
      <SectionHead section={section} />
      <div className="jask-cards">
        <SectionBody id={section} />
      </div>
      {isWhole && <SectionFoot section={section} />}
    </div>
  );
  return (
    <StudioContext value={studio}>
      <div className={`jask ${isFilled ? 'filled' : ''}`}>
        {!isFilled && (
          <Band
            shown={isWhole ? null : alone}
            dock={isWhole ? { isOpen: isDockOpen, set: setDockOpen } : null}
            onWhole={isWhole ? null : () => onOpen(section)}
          />
        )}
        {view === 'deck' && <Deck />}
        {view === 'section' && content}
        {isWhole && !isFilled && <LeagueBar />}
        {isWhole && (
          <div className="jask-body">
            {!isFilled && <StudioMenu section={section} />}
            <DockedMain isOpen={isDockOpen && section !== 'preview'} onClose={() => setDockOpen(false)}>
              {content}
            </DockedMain>
          </div>
        )}
      </div>
    </StudioContext>
  );
}

/*
 * Shows the tour's chapters in a modal window, from which one chapter, the whole tour or the
 * welcome can be opened. Which chapters are done comes from the tour's state, and each press is
 * handed back to `useTour`. Nothing is kept here.
 */
import { createPortal } from 'react-dom';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { useModal } from '../../core/ui/useModal.ts';
import { useNewStudioFlag } from '../../core/windows/newStudio.ts';
import { shownChapters } from './chapters.ts';
import { LanguagePicker } from './LanguagePicker.tsx';
import { studioKeyRemap } from './studioTour.ts';
import { useTour } from './useTour.ts';

/** The chapters of the tour, with those that are done. */
export function TourHub() {
  const t = useTranslate();
  // Decides which wording a chapter gets: the keys of its title and blurb both go through
  // `studioKeyRemap` with this flag.
  const [isStudioOn] = useNewStudioFlag();
  const { closeHub, openWelcome, start, state } = useTour();
  // `closeHub` serves the modal hook, the backdrop and the button in the header alike.
  const dialog = useModal<HTMLDivElement>(true, closeHub);
  const title = t('control.tour.hub.title');
  // Put directly under the body, so that no parent's clipping or stacking affects the layer.
  return createPortal(
    <div
      ref={dialog}
      role="dialog"
      aria-modal="true"
      aria-label={title}
      tabIndex={-1}
      className="ui-layer tour-root"
    >
      <div className="tour-backdrop" onClick={closeHub} aria-hidden="true" />
      <div className="wel-hub">
        <header className="wel-head">
          <h2>{title}</h2>
          <Button kind="quiet" icon="x" label={t('control.tour.close')} onClick={closeHub} />
        </header>
        <p className="ui-soft">{t('control.tour.hub.intro')}</p>
        <LanguagePicker />
        <ul className="tour-chapters">
          {shownChapters().map(({ id, titleKey, blurbKey }) => {
            // A chapter that is done can be started again; only its icon, look and words change.
            const isDone = state.completed.includes(id);
            return (
              <li key={id}>
                <Entry
                  icon={isDone ? 'check' : 'chevron-right'}
                  isDone={isDone}
                  title={t(studioKeyRemap(titleKey, isStudioOn))}
                  blurb={t(studioKeyRemap(blurbKey, isStudioOn))}
                  words={t(isDone ? 'control.tour.hub.replay' : 'control.tour.hub.start')}
                  onPress={() => start(id)}
                />
              </li>
            );
          })}
        </ul>
        <div className="tour-whole">
          <Button icon="route" title={t('control.tour.hub.fullBlurb')} onClick={() => start('full')}>
            {t('control.tour.hub.full')}
          </Button>
          <Button kind="quiet" title={t('control.tour.hub.welcomeBlurb')} onClick={openWelcome}>
            {t('control.tour.hub.welcome')}
          </Button>
        </div>
      </div>
    </div>,
    document.body,
  );
}

interface EntryProps {
  icon: 'check' | 'chevron-right';
  isDone: boolean;
  title: string;
  blurb: string;
  /**
   * The call at the end of the row, to start or to replay.
   */
  words: string;
  onPress: () => void;
}

/**
 * The whole row is one button, so the words at its end are no control of their own. It holds spans
 * instead of blocks because a button may contain only phrasing content.
 */
function Entry({ icon, isDone, title, blurb, words, onPress }: EntryProps) {
  return (
    <button type="button" className={`tour-chapter ${isDone ? 'done' : ''}`} onClick={onPress}>
      <Icon name={icon} />
      <span>
        <b>{title}</b>
        <span className="ui-soft">{blurb}</span>
      </span>
      <span className="tour-chapter-words">{words}</span>
    </button>
  );
}

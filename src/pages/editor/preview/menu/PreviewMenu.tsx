/*
 * Draws the button that opens the dialog of preview choices, and the dialog with it. Choices are
 * written with `changePreview` into shared settings and read back through `usePreviewSettings`, so
 * the dialog itself keeps hardly any state. It can be opened by its button or by `openPart` in
 * those settings. The player of the scripted race stands beside the dialog, not in it, so a race
 * started here goes on after the dialog has closed.
 */
import './menuTexts.ts';
import '../previewTexts.ts';
import './previewMenu.css';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Chip } from '../../../core/ui/Chip.tsx';
import { Float } from '../../../core/ui/Float.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { focusableIn } from '../../../core/ui/moveFocus.ts';
import { RaceMomentsPlayer } from '../moments/RaceMomentsPlayer.tsx';
import { playRaceFrom } from '../moments/raceClock.ts';
import { raceMoments } from '../race/raceMoments.ts';
import { findSituation, raceSituations, situationGroups } from '../race/situations.ts';
import { changePreview, usePreviewSettings } from '../settings.ts';
import { MotionButtons } from './MotionButtons.tsx';
import { PreviewLanguageChoice } from './PreviewLanguageChoice.tsx';
import { ScreenOptions } from './ScreenOptions.tsx';
import { previewScreens } from './screens.ts';

/** In which race, how and on which screen the graphics are looked at. Viewers see nothing of it. */
export function PreviewMenu({ onRaceStates }: { onRaceStates?: () => void }) {
  const t = useTranslate();
  // The button serves as anchor of the dialog and gets the focus back when the dialog is left by
  // keyboard.
  const key = useRef<HTMLButtonElement>(null);
  const [isOpened, setOpened] = useState(false);
  const asked = usePreviewSettings((settings) => settings.openPart);
  const situation = findSituation(usePreviewSettings((settings) => settings.scenario));
  // Any `openPart` that is not null opens the dialog, whatever its value; the value 'screen' also
  // unfolds `ScreenPart`.
  const isOpen = isOpened || asked !== null;
  // Only a situation other than 'normal' is named on the button, as a badge and in its spoken
  // label. Otherwise the label stays undefined and the visible text names the button.
  const isUsual = situation.id === 'normal';
  const name = t(situation.labelKey);
  // Both sources of `isOpen` have to be reset: with `openPart` still set, the dialog would stay
  // open whatever the local state says.
  const close = () => {
    setOpened(false);
    changePreview({ openPart: null });
  };
  return (
    <>
      <Button
        ref={key}
        kind="quiet"
        icon="eye"
        data-tour="te-preview"
        on={isOpen}
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        aria-label={isUsual ? undefined : t('control.studio.preview.buttonWith', { situation: name })}
        onClick={() => (isOpen ? close() : setOpened(true))}
      >
        {t('control.studio.bar.preview')}
        {!isUsual && <Badge tone="ready">{name}</Badge>}
      </Button>
      {isOpen && key.current && (
        <Panel
          anchor={key.current}
          onRaceStates={
            onRaceStates &&
            (() => {
              // Closes before the callback runs and, unlike `onLeave`, doesn't put the focus back
              // on the button.
              close();
              onRaceStates();
            })
          }
          onClose={close}
          onLeave={() => {
            close();
            // The blur this causes has the button as its `relatedTarget`, which `onBlur` in
            // `Panel` lets pass, so it doesn't close a second time.
            key.current?.focus();
          }}
        />
      )}
      <RaceMomentsPlayer />
    </>
  );
}

interface PanelProps {
  /**
   * The menu button. The dialog is placed at it, and focus that moves to it doesn't count as
   * leaving: otherwise a press on the button could close the dialog by blur and open it again by
   * the click that follows.
   */
  anchor: Element;
  /** Leads to where the sample race itself is changed. */
  onRaceStates: (() => void) | undefined;
  /**
   * Closes and leaves the focus where it is, as when the user has tabbed on to something else.
   */
  onClose: () => void;
  /** From inside, by keyboard. */
  onLeave: () => void;
}

function Panel({ anchor, onRaceStates, onClose, onLeave }: PanelProps) {
  const t = useTranslate();
  const panel = useRef<HTMLDivElement>(null);
  const current = usePreviewSettings((settings) => settings.scenario);
  // Sets the race clock going at that time, counted in milliseconds from the start of the race,
  // and then leaves the dialog. 0 plays the whole race; the chips pass the `atMs` of their moment.
  const watchFrom = (ms: number) => {
    playRaceFrom(ms);
    onLeave();
  };
  // The panel is mounted anew with each opening, so this runs once per opening. With the focus
  // inside, key presses and blurs reach the handlers below. `preventScroll` keeps the page from
  // jumping to the focused element.
  useEffect(() => {
    if (panel.current) focusableIn(panel.current)[0]?.focus({ preventScroll: true });
  }, []);
  return (
    <Float
      anchor={anchor}
      placement="bottom-end"
      className="pv-menu"
      role="dialog"
      aria-label={t('control.studio.bar.preview')}
      onClose={onClose}
      onKeyDown={(event) => {
        if (event.key !== 'Escape') return;
        // Keeps handlers further up from acting on the same Escape.
        event.stopPropagation();
        onLeave();
      }}
      onBlur={({ currentTarget, relatedTarget }) => {
        // Tabbed out of it.
        if (relatedTarget && relatedTarget !== anchor && !currentTarget.contains(relatedTarget)) onClose();
      }}
    >
      <div ref={panel}>
        <p className="pv-menu-hint">{t('control.studio.preview.intro')}</p>
        <Part title={t('control.te.moments.watch')}>
          <Button icon="player-play" onClick={() => watchFrom(0)}>
            {t('control.te.moments.watchAll')}
          </Button>
          <p className="pv-menu-hint">{t('control.studio.preview.fromMoment')}</p>
          <div className="pv-menu-row">
            {raceMoments.map(({ id, labelKey, atMs }) => (
              <Chip key={id} on={false} onPress={() => watchFrom(atMs)}>
                {t(labelKey)}
              </Chip>
            ))}
          </div>
        </Part>
        <Part title={t('control.studio.preview.situation')}>
          {situationGroups.map((group) => (
            <div key={group} className="pv-menu-group">
              <span>{t(`control.te.scenarioGroup.${group}`)}</span>
              <div>
                {raceSituations
                  .filter((one) => one.group === group)
                  .map(({ id, labelKey }) => (
                    <Chip key={id} on={id === current} onPress={() => changePreview({ scenario: id })}>
                      {t(labelKey)}
                    </Chip>
                  ))}
              </div>
            </div>
          ))}
          <p className="pv-menu-hint" role="status">
            {t(findSituation(current).hintKey)}
          </p>
        </Part>
        <Part title={t('control.studio.preview.animation')}>
          <MotionButtons />
        </Part>
        <PreviewLanguageChoice />
        <ScreenPart />
        <p className="pv-menu-hint">{t('control.te.preview.scenarioSafety')}</p>
        {onRaceStates && (
          <Button kind="quiet" icon="flag" onClick={onRaceStates}>
            {t('control.studio.preview.raceStates')}
          </Button>
        )}
      </div>
    </Float>
  );
}

/**
 * For parts that are always unfolded. `ScreenPart` builds its own section, because its heading is
 * the button that folds it.
 */
function Part({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="pv-menu-part" aria-label={title}>
      <h3>{title}</h3>
      {children}
    </section>
  );
}

function ScreenPart() {
  const t = useTranslate();
  const isAsked = usePreviewSettings((settings) => settings.openPart === 'screen');
  // `isAsked` counts here only for the first render, so a part asked for appears unfolded at once.
  // The effect below serves a request that comes while the dialog is already open. The user can
  // fold it again though `openPart` is still set, as the effect runs only when `isAsked` changes.
  const [isOpen, setOpen] = useState(isAsked);
  const { screen, safeAreas } = usePreviewSettings((settings) => settings);
  const part = useRef<HTMLElement>(null);
  useEffect(() => {
    if (!isAsked) return;
    setOpen(true);
    // Waits a frame so that the options just unfolded are laid out and count in the height that is
    // scrolled to. 'nearest' moves nothing if the part is already in full view. The frame is
    // cancelled if the dialog closes first.
    const frame = requestAnimationFrame(() => part.current?.scrollIntoView({ block: 'nearest' }));
    return () => cancelAnimationFrame(frame);
  }, [isAsked]);
  const shown = previewScreens.find(({ id }) => id === screen);
  // Sums up the choice so that it can be read while folded. An unknown screen or safe areas that
  // are off leave an empty entry, which is filtered out before joining, so no stray comma appears.
  const now = [shown && t(shown.labelKey), safeAreas && t('control.te.output.tvSafeShort')];
  return (
    <section ref={part} className="pv-menu-part" aria-label={t('control.studio.preview.screen')}>
      <button type="button" className="pv-menu-fold" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        <b>{t('control.studio.preview.screen')}</b>
        <span>{now.filter(Boolean).join(', ')}</span>
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} />
      </button>
      {isOpen && <ScreenOptions />}
    </section>
  );
}

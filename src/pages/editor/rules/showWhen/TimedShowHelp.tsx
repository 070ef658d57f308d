/*
 * Explains, in a section that folds open, why a graphic has no timer here, and offers ways to the
 * control pages where timed showing is set up. The design decides the wording: a sponsor graphic
 * gets one more note and a second key. When the control pages can't be opened, or an attempt
 * fails, a status line tells the user instead.
 */
import { useState } from 'react';
import { canvasOffAir } from '#common/document/format/canvas.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Disclosure } from '../../../core/ui/Disclosure.tsx';
import {
  canOpenControl,
  focusOverlayOnOpen,
  openControlPage,
} from '../../../core/windows/controlNavigation.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { place } from '../../state/intent.ts';
import { useStore } from '../../state/store.ts';

/** A graphic waits for the race, never for the clock: that is done elsewhere. */
export function TimedShowHelp() {
  const t = useTranslate();
  const isOffAir = useGraphic(canvasOffAir);
  // `place` has forms without an `editor`, so the key is tested before its fields are read.
  const isSponsor = useStore(
    place,
    (now) => 'editor' in now && now.editor.kind === 'graphic' && now.editor.design === 'sponsor',
  );
  const [isOpen, setOpen] = useState(false);
  const [isStranded, setStranded] = useState(false);
  // Stands below the hooks, as React needs the same ones on each render.
  if (isOffAir) return null;
  const canOpen = canOpenControl();
  // Each attempt sets the flag anew, so a later success takes the status line away.
  const go = (page: string, section?: string) => setStranded(!openControlPage(page, section));
  return (
    <Disclosure
      title={t(
        isSponsor ? 'control.studio.showWhen.timed.linkSponsor' : 'control.studio.showWhen.timed.link',
      )}
      open={isOpen}
      onToggle={setOpen}
    >
      <p className="rul-note">{t('control.studio.showWhen.timed.why')}</p>
      <p className="rul-note">{t('control.studio.showWhen.timed.every')}</p>
      {isSponsor && <p className="rul-note">{t('control.studio.showWhen.timed.rotate')}</p>}
      {canOpen && (
        <div className="rul-keys">
          <Button size="s" onClick={() => go('settings', 'automations')}>
            {t('control.studio.showWhen.timed.openAutomations')}
          </Button>
          {isSponsor && (
            <Button
              size="s"
              onClick={() => {
                // The overlay is named first, so that the wish is there when the page opens.
                focusOverlayOnOpen('sponsors');
                go('overlays');
              }}
            >
              {t('control.studio.showWhen.timed.openStrap')}
            </Button>
          )}
        </div>
      )}
      {(!canOpen || isStranded) && (
        <p className="rul-note" role="status">
          {t('control.studio.showWhen.timed.openControl')}
        </p>
      )}
    </Disclosure>
  );
}

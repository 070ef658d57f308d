/*
 * Draws a pill that sums up the state of OBS in a word or two, and a float below it with the
 * address to copy. The socket state, the number of sources and their sizes decide the word, and
 * together with the missing output they decide the warning mark. From the float the operator can
 * go on to a dialog with the whole setup panel. Float and dialog keep separate state, so one can
 * close while the other opens.
 */
import { useState } from 'react';
import { useSocketState } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { pluralText } from '../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { CopyButton } from '../../../core/ui/CopyButton.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { Float } from '../../../core/ui/Float.tsx';
import { floatExits } from '../../../core/ui/floatExits.ts';
import { hasOutput, useObsProgramSizes, useObsSourceCount } from '../../monitor/obsSources.ts';
import { programWarningText, sizeText, worstProgramSourceWarning } from '../../monitor/sourceWarnings.ts';
import { ObsPlacePicker } from '../../obs/ObsPlacePicker.tsx';
import { useObsAddresses } from '../../obs/useObsAddresses.ts';
import '../shellTexts.ts';

/**
 * The dynamic import keeps the setup panel out of what this module loads at its start. The then
 * step picks the named export, so that the component itself is handed on and not the module.
 */
const ObsSetup = lazyPage(() => import('../../obs/ObsSetupPanel.tsx').then((m) => m.ObsSetupPanel));

/** Whether OBS shows the graphics, and the address that it needs for that. */
export function ObsPill() {
  const t = useTranslate();
  const language = useLanguage();
  const { addressOf, place } = useObsAddresses();
  const address = addressOf('/program');
  // What the service said last counts no more: OBS has lost it as well.
  const { lost } = useSocketState();
  const sources = useObsSourceCount();
  // No answer from the topic yet counts as missing, too, so the pill carries the warning mark
  // until an output is known.
  const isMissing = !useTopic('session', hasOutput);
  // The source sizes are measured against this, and it fills the float's body text when no size is
  // amiss.
  const output = useSceneValue((config) => config.outputResolution);
  // OBS makes new sources 800 × 600.
  const misfit = worstProgramSourceWarning(useObsProgramSizes(), output);
  // The pressed button is both the place of the float and its open state: null means closed.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const [isListOpen, setListOpen] = useState(false);
  const { leave, onKeyDown } = floatExits(anchor, () => setAnchor(null));
  const count = pluralText(language, sources, {
    one: 'control.top.source.one',
    other: 'control.top.source.other',
  });
  // The order is the precedence: a lost connection covers everything, then comes the lack of
  // sources, then a size that does not fit, and the plain count is left for last. With two sources
  // and a misfit among them, the pill tells the size and not the count.
  const word = () => {
    if (lost) return t('control.cp.status.reconnecting');
    if (sources === 0) return t('control.top.noSource');
    return misfit ? sizeText(misfit.size) : count;
  };
  return (
    <>
      <button
        type="button"
        className={`cp-pill ${lost || isMissing || misfit ? 'warn' : ''}`}
        aria-expanded={anchor !== null}
        title={t('control.top.obsTip')}
        onClick={({ currentTarget }) => setAnchor(anchor ? null : currentTarget)}
      >
        OBS <b>{word()}</b>
      </button>
      {anchor && (
        <Float
          anchor={anchor}
          placement="bottom-end"
          onClose={() => setAnchor(null)}
          className="cp-obs"
          onKeyDown={onKeyDown}
        >
          <b>{t('control.top.obsHead')}</b>
          <p>{misfit ? programWarningText(t, misfit) : t('control.top.obsBody', output)}</p>
          <ObsPlacePicker place={place} />
          <code className="ui-code">{address}</code>
          <CopyButton text={address} autoFocus />
          <Button
            kind="quiet"
            onClick={() => {
              // The dialog hangs on isListOpen and not on the anchor, so it stays when the float
              // that holds this button goes.
              leave();
              setListOpen(true);
            }}
          >
            {t('control.top.obsSingle')}
          </Button>
        </Float>
      )}
      {isListOpen && (
        <Dialog
          wide
          title={t('control.top.obsHead')}
          onClose={() => setListOpen(false)}
          actions={<Button onClick={() => setListOpen(false)}>{t('control.top.obsClose')}</Button>}
        >
          <ObsSetup />
        </Dialog>
      )}
    </>
  );
}

/*
 * Shows an address with a button that copies it and confirms this for a moment by its icon, colour
 * class and word. A successful copy also completes a step of the guided tour.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { copyText } from '../../core/ui/copyText.ts';
import { Turns } from '../../core/ui/Turns.tsx';
import { useBriefState } from '../../core/ui/useBriefState.ts';
import { completeTourStep } from '../../core/windows/tourSteps.ts';
import './obsTexts.ts';
import './obs.css';

/**
 * Milliseconds.
 */
const SAID_MS = 1200;

/** The address of a browser source, to copy. */
export function SourceUrlRow({ url }: { url: string }) {
  const t = useTranslate();
  // Nothing here sets this back to false; that is left to the hook, which gets the resting value
  // and the time.
  const [isCopied, setCopied] = useBriefState(false, SAID_MS);
  return (
    <div className="obs-url">
      <code className="ui-code" title={url}>
        {url}
      </code>
      <Button
        size="s"
        icon={isCopied ? 'check' : 'copy'}
        className={isCopied ? 'ok' : ''}
        onClick={async () => {
          // A copy that fails ends here, so that the button doesn't claim success and the tour
          // doesn't move on.
          if (!(await copyText(url))) return;
          setCopied(true);
          completeTourStep('setup-browser');
        }}
      >
        <Turns words={[t('control.obs.copy'), t('control.obs.copied')]} now={isCopied ? 1 : 0} />
      </Button>
    </div>
  );
}

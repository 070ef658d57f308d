/*
 * Shows one warning for each pair that readabilityFixPreviews reports, with its ratio and the
 * least it needs, and below them the notes on colours that are too alike. Where a repair is known,
 * samples before and after stand next to a button that puts its colours into the look as an edit.
 * The warning then goes once the changed look passes the check.
 */
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { shownRatio } from '../../../../core/theme/themeContrast.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Icon } from '../../../../core/ui/Icon.tsx';
import { setColours } from '../../../look/edits.ts';
import { useLook, useLookEditor } from '../../../look/lookEditor.ts';
import { fixName, pairName } from './pairWords.ts';
import { ReadabilityNotes } from './ReadabilityNotes.tsx';
import { readabilityFixPreviews } from './readabilityFixes.ts';
import { Sample } from './Sample.tsx';
import { useLookColours } from './useLookColours.ts';

/** What viewers could hardly read in the open look; nothing while all can be read. */
export function ReadabilityWarnings() {
  const t = useTranslate();
  const editor = useLookEditor();
  const colours = useLookColours();
  const base = useLook((look) => look.base);
  return (
    <>
      {readabilityFixPreviews(colours, base).map((preview) => {
        // "now" is the check as it stands and "fixed" the same pair after the repair. Without
        // "fixed" the sentence stands alone, with no samples or button.
        const { now, fixed } = preview;
        // Rows can share the same visible words on their buttons, so this name, used as label and
        // tooltip, tells a screen reader which repair is meant.
        const name = fixName(preview, t);
        return (
          <div key={now.pair.id} className="kit-hard">
            <Icon name="alert-triangle" />
            <span>
              {t('control.studio.kit.read.problem', {
                pair: pairName(now.pair, t),
                ratio: shownRatio(now.ratio),
                min: now.pair.min,
              })}
            </span>
            {fixed && (
              <span>
                <Sample fg={now.fg} bg={now.bg} />
                <Icon name="arrow-right" size={14} />
                <Sample fg={fixed.fg} bg={fixed.bg} />
                <Button
                  size="s"
                  aria-label={name}
                  title={name}
                  onClick={() => editor.edit(setColours(fixed.set))}
                >
                  {t(`control.studio.kit.read.${fixed.kind === 'swap' ? 'useSwap' : 'useFixed'}`)}
                </Button>
              </span>
            )}
          </div>
        );
      })}
      <ReadabilityNotes colours={colours} />
    </>
  );
}

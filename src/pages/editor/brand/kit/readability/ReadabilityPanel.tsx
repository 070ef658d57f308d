/*
 * Lists the pairs of colours of the open look with their ratio and verdict, and offers repairs for
 * those that are hard to read. The checks, the previews and the repair of everything at once all
 * start from the same colours and base, so the summary and the rows agree. A repair is a set of
 * colours that goes into the look as an edit; the next render works everything out again from the
 * changed look.
 */
import { useRef } from 'react';
import { pluralText } from '../../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../../core/texts/useTranslate.ts';
import { readabilityChecks, shownRatio } from '../../../../core/theme/themeContrast.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Icon } from '../../../../core/ui/Icon.tsx';
import { PanelSection } from '../../../../core/ui/PanelSection.tsx';
import { setColours } from '../../../look/edits.ts';
import { useLook, useLookEditor } from '../../../look/lookEditor.ts';
import '../kit.css';
import { fixName, pairName } from './pairWords.ts';
import { ReadabilityNotes } from './ReadabilityNotes.tsx';
import { fixAllReadability, readabilityFixPreviews } from './readabilityFixes.ts';
import { Sample } from './Sample.tsx';
import { useLookColours } from './useLookColours.ts';

/**
 * Text keys by plural form, from which pluralText picks for the language and the number. Zero
 * doesn't get here, as the summary then says that all is easy.
 */
const someHard = {
  one: 'control.studio.brand.readability.someHard.one',
  other: 'control.studio.brand.readability.someHard.other',
};

/** All pairs of colours that letters and grounds of the open look have, and how well each can be read. */
export function ReadabilityPanel() {
  const t = useTranslate();
  const language = useLanguage();
  const editor = useLookEditor();
  const colours = useLookColours();
  const base = useLook((look) => look.base);
  // Takes the focus after a repair. Its tabIndex of -1 lets code focus it without making it a stop
  // for the Tab key, and its status role has the new count announced.
  const summary = useRef<HTMLParagraphElement>(null);
  const previews = readabilityFixPreviews(colours, base);
  // With a single hard pair the button in its row does the same job. A null result hides the
  // button for all, too.
  const all = previews.length > 1 ? fixAllReadability(colours, base) : null;
  const word = (key: string) => t(`control.studio.brand.readability.${key}`);
  // Shared by the single repairs and the one for all, so that both change the look first and then
  // move the focus.
  const apply = (set: Readonly<Record<string, string>>) => {
    editor.edit(setColours(set));
    // The key that was pressed goes.
    summary.current?.focus();
  };
  return (
    <PanelSection title={t('control.studio.brand.readability')} hint={word('hint')}>
      <div className="kit-summary">
        <p ref={summary} role="status" tabIndex={-1}>
          {previews.length === 0 ? word('allEasy') : pluralText(language, previews.length, someHard)}
        </p>
        {all && (
          <Button size="s" title={word('fixAllLabel')} onClick={() => apply(all)}>
            {word('fixAll')}
          </Button>
        )}
      </div>
      {readabilityChecks(colours, base).map(({ pair, fg, bg, ratio, ok }) => {
        // Joined by the id of the pair. A pair without a preview, or whose preview has no fixed
        // colours, shows its verdict but no button.
        const preview = previews.find(({ now }) => now.pair.id === pair.id);
        const fixed = preview?.fixed;
        const name = preview && fixName(preview, t);
        return (
          <div key={pair.id} className="kit-pair">
            <Sample fg={fg} bg={bg} />
            <span className="ui-cut">{pairName(pair, t)}</span>
            <span>{t('control.studio.brand.readability.ratio', { ratio: shownRatio(ratio) })}</span>
            <span className={ok ? '' : 'hard'}>
              <Icon name={ok ? 'check' : 'alert-triangle'} size={14} />
              {word(ok ? 'easy' : 'hard')}
            </span>
            {fixed && (
              <span>
                <Sample fg={fixed.fg} bg={fixed.bg} />
                <Button size="s" aria-label={name} title={name} onClick={() => apply(fixed.set)}>
                  {word('fix')}
                </Button>
              </span>
            )}
          </div>
        );
      })}
      <div role="status">
        <ReadabilityNotes colours={colours} />
      </div>
    </PanelSection>
  );
}

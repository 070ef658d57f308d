/*
 * Shows a button that asks before it clears the colours set on parts of single graphics. How many
 * parts and graphics are concerned is read from the look through ownPartColours, and the answer
 * goes back to the same editor as one edit. In between, a local step decides whether the question,
 * a status line or nothing stands below the button.
 */
import { useState } from 'react';
import { pluralText } from '../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { followBrandColours, ownPartColours } from './partColours.ts';
import '../brandTexts.ts';
import './kitTexts.ts';
import './kit.css';

const graphicsKeys = {
  one: 'control.studio.brand.applyAll.graphicsOne',
  other: 'control.studio.brand.applyAll.graphicsOther',
};

/** Takes away what parts of single graphics say about colours, after a question. */
export function BrandAllGraphics() {
  const t = useTranslate();
  const language = useLanguage();
  const editor = useLookEditor();
  const { parts, graphics } = useLook(ownPartColours);
  // Null before the first press and after a cancel. 'done' stays until the button is pressed again
  // or the component is unmounted.
  const [step, setStep] = useState<'asks' | 'done' | null>(null);
  const word = (key: string) => t(`control.studio.brand.applyAll.${key}`);
  // 'done' is tested first: once the edit leaves 0 parts, the line would otherwise say that there
  // was nothing to do.
  const status = step === 'done' ? 'done' : parts === 0 ? 'none' : null;
  return (
    <div className="kit-part">
      <Button
        title={word('hint')}
        aria-expanded={step === 'asks'}
        disabled={parts === 0}
        onClick={() => setStep('asks')}
      >
        {t('control.studio.brand.applyAll')}
      </Button>
      {step === 'asks' ? (
        <fieldset className="kit-ask" aria-label={t('control.studio.brand.applyAll')}>
          <p>
            {t(`control.studio.brand.applyAll.${parts === 1 ? 'confirmOne' : 'confirm'}`, {
              parts,
              graphics: pluralText(language, graphics, graphicsKeys),
            })}
          </p>
          <Button
            kind="primary"
            size="s"
            onClick={() => {
              // Nothing is edited before this press; cancelling only closes the question.
              editor.edit(followBrandColours);
              setStep('done');
            }}
          >
            {word('go')}
          </Button>
          <Button kind="quiet" size="s" onClick={() => setStep(null)}>
            {t('control.te.cancel')}
          </Button>
        </fieldset>
      ) : (
        status && (
          <p className="ui-section-hint" role="status">
            {word(status)}
          </p>
        )
      )}
    </div>
  );
}

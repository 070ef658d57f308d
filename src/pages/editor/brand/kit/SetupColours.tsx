/*
 * Offers palettes first and keeps the single colours behind a button. Palettes from the logo
 * appear once there is a logo.
 */
import { useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { useLook } from '../../look/lookEditor.ts';
import { OwnColourRows } from './OwnColourRows.tsx';
import { LogoPalettes, ReadyPalettes } from './palettes/LookPalettes.tsx';
import { ReadabilityWarnings } from './readability/ReadabilityWarnings.tsx';
import './kitTexts.ts';

/** A palette is chosen first, and who wants to sets colours of his own. */
export function SetupColours({ hasWarnings = true, opensOwn = false }) {
  const t = useTranslate();
  const hasLogo = useLook((look) => Boolean(look.brand?.leagueLogo));
  const [isOpen, setOpen] = useState(opensOwn);
  // Remembers the last opensOwn, so that a change of the prop can be told from an ordinary render.
  // Going from false to true opens the rows; going back to false leaves them as they are. Without
  // setAsked the condition would stay true and React would render in a loop.
  const [wasAsked, setAsked] = useState(opensOwn);
  if (wasAsked !== opensOwn) {
    setAsked(opensOwn);
    if (opensOwn) setOpen(true);
  }
  return (
    <>
      {hasLogo && <LogoPalettes />}
      <ReadyPalettes />
      <Button aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        {t('control.studio.setup.pickOwn')}
      </Button>
      {isOpen && <OwnColourRows />}
      {hasWarnings && <ReadabilityWarnings />}
    </>
  );
}

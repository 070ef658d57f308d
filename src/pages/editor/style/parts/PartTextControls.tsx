/*
 * Sets the font, size, spacing, weight and case of a part's letters. Values come from
 * part.declared, and each choice goes back through part.set, which leads to a new render by the
 * owner of the part. In the chips an empty value stands for the theme's own and is written as
 * undefined, which removes the declaration.
 */
import { builtInFonts, fontStack } from '#common/domain/themes/fonts.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { FontChoice } from '../FontList.tsx';
import { Chips } from './Chips.tsx';
import { fontWeights, letterCases } from './PartProperties.tsx';
import { PxLine } from './partLines.tsx';
import type { PartStyle } from './partStyle.ts';
import './partTexts.ts';

/**
 * FontChoice works with ids, while the part stores the whole font stack as CSS.
 */
const fonts = builtInFonts.map(({ id, label }) => ({ id, label, custom: false }));

/** How the letters of a part look, with all choices in sight. */
export function PartTextControls({ part }: { part: PartStyle }) {
  const t = useTranslate();
  // Turns an id into the stored stack; without an id the font goes back to the theme's. The value
  // of the field goes the other way and looks up the id by its stack, so a declared stack that is
  // not built in shows no choice. A trial of null is passed on as null, which ends it.
  const stackOf = (fontId: string | undefined) => ({ 'font-family': fontId && fontStack(fontId) });
  return (
    <>
      <FontChoice
        label={t('control.te.slot.prop.font')}
        value={builtInFonts.find(({ stack }) => stack === part.declared['font-family'])?.id}
        options={fonts}
        onChange={(fontId) => part.set(stackOf(fontId))}
        onTry={(choice) => part.tryOut?.(choice && stackOf(choice.fontId))}
      />
      <PxLine part={part} name="fontSize" css="font-size" min={4} />
      <PxLine part={part} name="letterSpacing" css="letter-spacing" min={-5} max={20} step={0.1} />
      <Chips
        label={t('control.te.slot.prop.fontWeight')}
        value={part.declared['font-weight'] ?? ''}
        options={[
          { value: '', label: t('control.te.slot.themeValue') },
          ...fontWeights.map((value) => ({ value, label: value })),
        ]}
        onChange={(value) => part.set({ 'font-weight': value || undefined })}
      />
      <Chips
        label={t('control.te.slot.prop.textTransform')}
        value={part.declared['text-transform'] ?? ''}
        options={[
          { value: '', label: t('control.te.slot.themeValue') },
          ...letterCases.map((value) => ({ value, label: t(`control.te.slot.transform.${value}`) })),
        ]}
        onChange={(value) => part.set({ 'text-transform': value || undefined })}
      />
    </>
  );
}

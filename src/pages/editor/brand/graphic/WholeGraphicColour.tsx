/*
 * Offers to give one theme colour to the surfaces or to the texts of the whole graphic. The counts
 * come from `paintable` and decide which button works. Trying and applying a kind both build their
 * edit with `paintAll`, so the preview shows what the click will keep. The parent hears which kind
 * was applied, or that the user cancelled.
 */
import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { useChoicePreview } from '../../../core/ui/useChoicePreview.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { useBrandKit } from '../../look/brandKit.ts';
import '../brandTexts.ts';
import { type PaintKind, paintAll, paintable } from './applyBrand.ts';
import './graphicBrandTexts.ts';

interface Props {
  token: ThemeColourKey;
  onDone: (kind: PaintKind) => void;
  onCancel: () => void;
}

/**
 * `as const` keeps the two literal names, which `words` and `counts` are indexed by; `satisfies`
 * rejects a name that isn't a `PaintKind`.
 */
const kinds = ['surfaces', 'texts'] as const satisfies readonly PaintKind[];
const words = { surfaces: 'wholeSurfaces', texts: 'wholeTexts' } as const;

/** Nothing is selected: the colour can go to all surfaces or to all texts. */
export function WholeGraphicColour({ token, onDone, onCancel }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const { colours } = useBrandKit();
  const counts = useGraphic(paintable);
  const { bind } = useChoicePreview<PaintKind>({
    onApply: (kind) => {
      // The edit goes to the builder before the parent hears of it, so `onDone` runs on a changed
      // graphic.
      builder.change(paintAll(kind, token, colours));
      onDone(kind);
    },
    // With no kind to try, the empty value itself is passed on instead of an edit.
    onTry: (kind) => builder.tryOut(kind && paintAll(kind, token, colours)),
  });
  const name = t(`control.themes.colour.${token}`);
  const ask = t('control.studio.frame.brand.wholeAsk', { name });
  // With 3 surfaces and 0 texts both buttons show and the one for texts is disabled; with 0 and 0
  // only the note and the cancel button are left.
  const hasAny = counts.surfaces + counts.texts > 0;
  return (
    <fieldset className="gb-ask" aria-label={ask}>
      <p>{hasAny ? ask : t('control.studio.frame.brand.wholeNone')}</p>
      {hasAny &&
        kinds.map((kind) => {
          const label = t(`control.studio.frame.brand.${words[kind]}`, { n: counts[kind] });
          return (
            <Button key={kind} size="s" disabled={counts[kind] === 0} {...bind(kind, label)}>
              {label}
            </Button>
          );
        })}
      <Button kind="quiet" size="s" onClick={onCancel}>
        {t('control.te.cancel')}
      </Button>
    </fieldset>
  );
}

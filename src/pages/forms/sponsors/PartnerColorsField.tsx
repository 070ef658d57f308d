/*
 * Edits the optional colours of one partner and shows a sample plate that follows them. The
 * colours arrive as a prop and leave through the callback as a whole new object, or as undefined
 * once none is left, so a partner without own colours carries no empty object.
 */
import type { CSSProperties } from 'react';
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { readableInk } from '../../core/theme/colour.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { Line } from '../../core/ui/Line.tsx';
import './sponsorFormTexts.ts';
import './sponsors.css';

type Colours = NonNullable<Partner['colors']>;

interface Props {
  /** None: the graphic's own colours. */
  pt: Colours | undefined;
  onChange: (colours: Colours | undefined) => void;
}

/**
 * Only shown, as placeholders and in the sample; they are not written to the partner.
 */
const usual = { background: '#101418', text: '#ffffff', accent: '#b06bff' } as const;
/**
 * The order of the keys above is the order of the lines on the page.
 */
const fields = Object.keys(usual) as (keyof typeof usual)[];

/** The colours of a partner's plates. */
export function PartnerColorsField({ pt, onChange }: Props) {
  const t = useTranslate();
  // An empty colour takes the field out. Clearing text in { text, accent } leaves { accent };
  // clearing accent after that leaves nothing, and undefined is handed on, which also disables the
  // reset button.
  const set = (field: keyof typeof usual, colour: string) => {
    const { [field]: _, ...others } = pt ?? {};
    const next: Colours = colour ? { ...others, [field]: colour } : others;
    onChange(Object.keys(next).length > 0 ? next : undefined);
  };
  const background = pt?.background ?? usual.background;
  // Without a text colour of its own the sample's ink is worked out from the background, so it
  // changes along with it.
  const sample = {
    background,
    color: pt?.text ?? readableInk(background),
    borderColor: pt?.accent ?? usual.accent,
  } satisfies CSSProperties;
  return (
    <>
      <div className="ui-line" title={t('control.stings.partners.colorsTitle')}>
        <span>{t('control.stings.partners.colors')}</span>
        <span className="spf-sample" style={sample}>
          {t('control.stings.partners.colorSample')}
        </span>
      </div>
      {fields.map((field) => (
        <Line key={field} label={t(`control.stings.partners.color.${field}`)}>
          <ColourField
            value={pt?.[field] ?? ''}
            placeholder={usual[field]}
            onCommit={(colour) => set(field, colour)}
          />
        </Line>
      ))}
      <div>
        <Button size="s" kind="quiet" disabled={!pt} onClick={() => onChange(undefined)}>
          {t('control.stings.partners.colorsReset')}
        </Button>
      </div>
    </>
  );
}

// Steps that give a colour or a picture.
import { themeColourTokens } from '#common/domain/themes/colours.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { colourToHex, parseCssColour } from '../../../core/theme/colour.ts';
import { ColourField } from '../../../core/ui/ColourField.tsx';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { useTablePicture } from '../cells/useTablePicture.ts';
import { StepSelect } from './StepSelect.tsx';
import type { StepProps } from './step.ts';
import '../../../core/texts/themeColours/themeColourTexts.ts';
import { stepText } from '../../data/calc/calcLabels.ts';

/**
 * Marks a stored colour as a theme token, as in "brand:accent"; a value without it is a custom
 * colour.
 */
const BRAND = 'brand:';

/**
 * One string holds both forms of colour, and the mode is read from it rather than stored.
 * Switching to "brand" starts at the accent token; switching to "custom" takes the swatch of the
 * current token, or white if the token is unknown.
 */
export function ColourStep({ node, label, change }: StepProps) {
  const t = useTranslate();
  const value = String(node.value);
  // Null means custom, so the tests below compare with null: "brand:" alone gives an empty token,
  // which is falsy but still counts as brand.
  const token = value.startsWith(BRAND) ? value.slice(BRAND.length) : null;
  // Undefined for a token the theme list does not have. Its raw key is then added as the first
  // option, so the select can show the stored value instead of jumping to another one.
  const known = themeColourTokens.find(({ key }) => key === token);
  return (
    <>
      <StepSelect
        label={stepText('color.mode', t, { label })}
        value={token === null ? 'custom' : 'brand'}
        options={(['brand', 'custom'] as const).map((mode) => ({
          value: mode,
          label: stepText(`color.${mode}`, t),
        }))}
        onChange={(mode) =>
          change({ value: mode === 'brand' ? `${BRAND}accent` : (known?.swatch ?? '#ffffff') })
        }
      />
      {token === null ? (
        <Line label="">
          <ColourField
            label={stepText('color.hex', t, { label })}
            value={/^#[\da-f]{6}$/i.test(value) ? value.toLowerCase() : '#ffffff'}
            onCommit={(next) => {
              // Text that cannot be parsed leaves the node untouched. Whatever is accepted is
              // stored as hex, the form the field above can show; a stored value other than six
              // hex digits is displayed as white without being changed.
              const colour = parseCssColour(next);
              if (colour) change({ value: colourToHex(colour.rgb) });
            }}
          />
        </Line>
      ) : (
        <StepSelect<string>
          label={stepText('color.token', t, { label })}
          value={token}
          options={[
            ...(known ? [] : [{ value: token, label: token }]),
            ...themeColourTokens.map(({ key }) => ({ value: key, label: t(`control.themes.colour.${key}`) })),
          ]}
          onChange={(key) => change({ value: BRAND + key })}
        />
      )}
      <p className="mydata-hint">{stepText('color.help', t)}</p>
    </>
  );
}

/**
 * The picture itself is the node's value and serves directly as the image source, so the preview
 * appears only for a string that is not empty.
 */
export function PictureStep({ node, label, change }: StepProps) {
  const t = useTranslate();
  // The hook delivers the value through this callback, not as a result of choose, which is why the
  // call below is not awaited. The node keeps its earlier picture until the callback runs.
  const { isReading, hasFailed, choose } = useTablePicture((value) => change({ value }));
  const name = stepText('image.file', t, { label });
  return (
    <Line label="">
      {typeof node.value === 'string' && node.value !== '' && (
        <img className="calc-picture" src={node.value} alt={stepText('image.preview', t, { label })} />
      )}
      <FileButton
        accept="image/*"
        icon="photo-up"
        busy={isReading}
        aria-label={name}
        onPick={([file]) => void choose(file)}
      >
        {t('control.myData.chooseImage')}
      </FileButton>
      {hasFailed ? (
        <Message>{t('control.myData.imageFailed')}</Message>
      ) : (
        <span className="mydata-hint">{stepText('image.help', t)}</span>
      )}
    </Line>
  );
}

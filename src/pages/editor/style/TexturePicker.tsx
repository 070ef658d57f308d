/*
 * Edits an image fill: which texture or picture it uses, how that is laid out, and how opaque it
 * is. Built-in textures and the graphic's own pictures stand in one grid and are told apart by the
 * prefix of their ids. Every edit builds a whole new fill from the present one and gives it to
 * `onChange`; choices and opacity can also be tried through `onTry`. Size has a part of its own,
 * shown when the fill is tiled.
 */
import { type CSSProperties, useRef } from 'react';
import { type ImageFill, imageFillModes, texturePrefix, textures } from '#common/document/format/style.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { Slider } from '../../core/ui/Slider.tsx';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../core/ui/useChoicePreview.ts';
import { builtinTextures } from '../../overlays/custom/builtinTextures.ts';
import type { Assets } from '../../overlays/custom/elements/registry.ts';
import './styleTexts.ts';
import './style.css';

interface Props {
  fill: ImageFill;
  /** The pictures that the graphic carries. */
  assets: Assets;
  /**
   * Gets the complete fill, not a patch. Opacity and typed sizes come with a mark; a choice of
   * texture or mode comes without.
   */
  onChange: (fill: ImageFill, mark?: string) => void;
  onTry?: (fill: ImageFill | null) => void;
  /**
   * Without it there is no button for importing.
   */
  onImport?: (file: File) => void;
}

/** A texture or a picture as the ground of an element. */
export function TexturePicker({ fill, assets, onChange, onTry, onImport }: Props) {
  const t = useTranslate();
  const group = useRef<HTMLDivElement>(null);
  // Mode, scale and opacity stay as they are when another texture is chosen.
  const withAsset = (assetId: string): ImageFill => ({ ...fill, assetId });
  const { bind } = useChoicePreview<string>({
    onApply: (assetId) => onChange(withAsset(assetId)),
    onTry: onTry && ((assetId) => onTry(assetId === null ? null : withAsset(assetId))),
    isCurrent: (assetId) => assetId === fill.assetId,
  });
  // The prefix makes a texture's id what `assetId` holds, and its absence is what brings up the
  // choice of mode for pictures. Uploaded pictures share one name and differ by what the tile
  // shows.
  const choices: readonly { id: string; name: string; css: CSSProperties }[] = [
    ...textures.map((name) => ({
      id: `${texturePrefix}${name}`,
      name: t(`control.builder.texture.${name}`),
      css: { ...builtinTextures[name], backgroundRepeat: 'repeat' },
    })),
    ...assets.map(({ id, dataUrl }) => ({
      id,
      name: t('control.builder.style.uploadedTexture'),
      css: { background: `url("${dataUrl}") center / cover` },
    })),
  ];
  // Full opacity is stored by leaving the field out, which the slider reads as 1 and shows as 100.
  // 55 is stored as 0.55; rounding on the way back is needed because 0.55 * 100 isn't exactly 55
  // in floating point.
  const withOpacity = (percent: number): ImageFill => {
    const { opacity: _, ...rest } = fill;
    return percent >= 100 ? rest : { ...rest, opacity: percent / 100 };
  };
  return (
    <div className="sty-part">
      <div ref={group} className="sty-tiles" {...useArrowKeys(group, 'grid')}>
        {choices.map(({ id, name, css }) => (
          <button
            key={id}
            type="button"
            className={`sty-tile ${id === fill.assetId ? 'on' : ''}`}
            aria-pressed={id === fill.assetId}
            title={name}
            {...bind(id, name, id)}
          >
            <i style={css} />
            <span className="ui-cut">{name}</span>
          </button>
        ))}
      </div>
      {onImport && (
        <FileButton size="s" icon="upload" accept="image/*" onPick={([file]) => file && onImport(file)}>
          {t('control.builder.style.importTexture')}
        </FileButton>
      )}
      {!fill.assetId.startsWith(texturePrefix) && (
        <Line label={t('control.builder.style.textureMode')} size="s">
          <Select
            value={fill.mode}
            options={imageFillModes.map((value) => ({ value, label: t(modeKeys[value]) }))}
            onChange={(mode) => onChange({ ...fill, mode })}
          />
        </Line>
      )}
      {fill.mode === 'tile' && <PatternSize fill={fill} onChange={onChange} />}
      <Line label={t('control.builder.style.textureOpacity')} size="s">
        <Slider
          value={Math.round((fill.opacity ?? 1) * 100)}
          min={0}
          max={100}
          step={5}
          unit="%"
          onTry={onTry && ((percent) => onTry(percent === null ? null : withOpacity(percent)))}
          onCommit={(percent) => onChange(withOpacity(percent), 'textureOpacity')}
        />
      </Line>
    </div>
  );
}

/** How wide a texture or a picture is before it repeats. */
function PatternSize({ fill, onChange }: Pick<Props, 'fill' | 'onChange'>) {
  const t = useTranslate();
  // `unscaled` is the fill at its own size; clearing the field writes it.
  const { scale, ...unscaled } = fill;
  // Stays undefined for a picture, and then so does `ownPx`.
  const texture = textures.find((name) => fill.assetId === `${texturePrefix}${name}`);
  // `parseFloat` takes the leading number and ignores what follows, so a size such as "24px 24px"
  // would give 24.
  const ownPx = texture && Number.parseFloat(builtinTextures[texture].backgroundSize);
  // Of a picture it is a share of that.
  const wholePx = ownPx ?? 100;
  // With a texture 24 px wide, a scale of 2 shows 48, and typing 36 stores 1.5. Typing 24 removes
  // the scale, so the texture's own size has one form. A picture without a scale shows an empty
  // field; typing 50 stores 0.5, and typing 100 stores 1, since there is no own size to compare
  // with.
  return (
    <Line label={t('control.builder.style.textureSize')} size="s">
      <NumberField
        value={scale === undefined ? (ownPx ?? null) : scale * wholePx}
        min={1}
        max={2000}
        decimals={1}
        leastDecimals={0}
        unit="px"
        onCommit={(px) => onChange(px === ownPx ? unscaled : { ...fill, scale: px / wholePx }, 'textureSize')}
        onClear={() => onChange(unscaled)}
      />
    </Line>
  );
}

/**
 * Needs an entry for each of `imageFillModes`. It can stand below the component because it is read
 * at render time, after the module has run.
 */
const modeKeys = {
  cover: 'control.builder.style.textureCover',
  contain: 'control.builder.style.textureContain',
  tile: 'control.builder.style.textureTile',
} as const;

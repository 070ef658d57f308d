import { useEffect, useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { DesignSurface, SurfaceSlot } from '../../../core/theme/surfaces/designSurfaces.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { setParts } from '../../look/edits.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { KitColourField } from '../../style/KitColourField.tsx';
import { commonColour } from '../../style/parts/measurePart.ts';
import { groundPatch, type PartPatch } from '../../style/parts/partStyle.ts';
import { partsOf } from './usePartStyle.ts';
import './sceneTexts.ts';

const kinds = {
  fill: { css: 'background-color', patch: groundPatch },
  textColor: { css: 'color', patch: (colour: string | undefined): PartPatch => ({ color: colour }) },
} as const;
type Kind = keyof typeof kinds;

interface Props {
  scene: string;
  surface: DesignSurface;
  /** What the overlay is drawn in: without it nothing is measured. */
  root: Element | null;
}

export function hasSceneColours({ slots }: DesignSurface): boolean {
  return slots.some(({ props }) => props.includes('fill') || props.includes('textColor'));
}

/** One colour for all parts of a graphic at once. */
export function SceneColours({ scene, surface, root }: Props) {
  const t = useTranslate();
  const editor = useLookEditor();
  const slotsOf = (kind: Kind) => surface.slots.filter(({ props }) => props.includes(kind));
  const patchAll = (kind: Kind, colour: string | undefined) =>
    Object.fromEntries(slotsOf(kind).map(({ id }) => [id, kinds[kind].patch(colour)]));
  const isSet = useLook((look) => {
    const parts = partsOf(look, scene);
    return surface.slots.some(({ id }) => parts[id]?.['background-color'] ?? parts[id]?.color);
  });
  if (!hasSceneColours(surface)) return null;
  const clear = () => {
    const [fill, text] = [patchAll('fill', undefined), patchAll('textColor', undefined)];
    const ids = new Set([...Object.keys(fill), ...Object.keys(text)]);
    editor.edit(
      setParts(scene, Object.fromEntries([...ids].map((id) => [id, { ...fill[id], ...text[id] }]))),
    );
  };
  return (
    <PanelSection
      title={t('control.te.studio.sceneColoursGroup')}
      hint={t('control.te.studio.sceneColoursHint')}
    >
      {(['fill', 'textColor'] as const).map(
        (kind) =>
          slotsOf(kind).length > 0 && (
            <ColourOfAll
              key={kind}
              kind={kind}
              scene={scene}
              slots={slotsOf(kind)}
              root={root}
              onCommit={(colour) =>
                editor.edit(setParts(scene, patchAll(kind, colour)), `parts:${scene}:${kind}`)
              }
              onTry={(colour) =>
                editor.tryOut(
                  colour === null
                    ? null
                    : (draft) => ({ ...draft, look: setParts(scene, patchAll(kind, colour))(draft.look) }),
                )
              }
            />
          ),
      )}
      {isSet && (
        <div className="sc-keys">
          <Button size="s" icon="arrow-back-up" onClick={clear}>
            {t('control.te.studio.sceneColoursClear')}
          </Button>
        </div>
      )}
    </PanelSection>
  );
}

interface ColourProps {
  kind: Kind;
  scene: string;
  slots: readonly SurfaceSlot[];
  root: Element | null;
  onCommit: (colour: string | undefined) => void;
  onTry: (colour: string | null) => void;
}

function ColourOfAll({ kind, scene, slots, root, onCommit, onTry }: ColourProps) {
  const t = useTranslate();
  const { css } = kinds[kind];
  const parts = useLook((look) => partsOf(look, scene));
  const base = useLook((look) => look.base);
  const declared = [...new Set(slots.map(({ id }) => parts[id]?.[css] ?? ''))];
  const [drawn, setDrawn] = useState({ colour: '', isMixed: false });
  const selectors = slots.map(({ selector }) => selector).join('\n');
  useEffect(() => {
    const frame = requestAnimationFrame(() => setDrawn(commonColour(root, selectors.split('\n'), css)));
    return () => cancelAnimationFrame(frame);
  }, [root, selectors, css, parts, base]);
  const common = declared.length === 1 ? (declared[0] ?? '') : '';
  const isMixed = declared.length > 1 || (common === '' && drawn.isMixed);
  return (
    <Line label={t(`control.te.studio.sceneColours.${kind}`)} size="s">
      <KitColourField
        value={common || (isMixed ? '' : drawn.colour)}
        placeholder={isMixed ? t('control.te.studio.sceneColoursMixed') : undefined}
        transparent
        onCommit={(colour) => onCommit(colour || undefined)}
        onTry={onTry}
      />
    </Line>
  );
}

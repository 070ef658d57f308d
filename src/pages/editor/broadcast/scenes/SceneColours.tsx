/*
 * Sets one fill or one text colour on all parts of a graphic that take it. The declared colours
 * come from the look, and the drawn ones are measured in the picture, so that a field can show a
 * colour that no part declares itself. Trying out and committing build their patches with the same
 * function, so what is tried is what is then kept. Clearing goes further than setting, as it also
 * reaches the styles of every second row.
 */
import { useEffect, useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { Declarations } from '../../../core/theme/cssRules.ts';
import type { DesignSurface, SurfaceSlot } from '../../../core/theme/surfaces/designSurfaces.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { setParts } from '../../look/edits.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { KitColourField } from '../../style/KitColourField.tsx';
import { commonColour, measurePart } from '../../style/parts/measurePart.ts';
import { groundPatch, type PartPatch } from '../../style/parts/partStyle.ts';
import { partsOf } from './usePartStyle.ts';
import './sceneTexts.ts';

/**
 * From the name of a property in a slot to the CSS property that carries it.
 */
const kinds = { fill: 'background-color', textColor: 'color' } as const;
type Kind = keyof typeof kinds;

/**
 * Stands in for a part that declares nothing or has not been measured yet.
 */
const none: Declarations = {};
/**
 * The properties are named with undefined, since an empty patch would not say what to take away.
 * The image is among them because a fill is more than its colour.
 */
const withoutColours: PartPatch = {
  'background-color': undefined,
  'background-image': undefined,
  color: undefined,
};

interface Props {
  overlayKey: string;
  surface: DesignSurface;
  /** What the overlay is drawn in: without it nothing is measured. */
  root: Element | null;
}

export function hasSceneColours({ slots }: DesignSurface): boolean {
  return slots.some(({ props }) => props.includes('fill') || props.includes('textColor'));
}

/** One colour for all parts of a graphic at once. */
export function SceneColours({ overlayKey, surface, root }: Props) {
  const t = useTranslate();
  const editor = useLookEditor();
  const slotsOf = (kind: Kind) => surface.slots.filter(({ props }) => props.includes(kind));
  // Parts without a style of their own have no entry here, hence the optional reads and fallbacks
  // below.
  const parts = useLook((look) => partsOf(look, overlayKey));
  const drawn = useDrawnParts(surface, root, parts);
  // Gives one patch for each slot that takes this kind, by slot id. An undefined colour passes
  // through as such, which is how an emptied field reaches the look.
  const patchAll = (kind: Kind, colour: string | undefined) =>
    Object.fromEntries(
      slotsOf(kind).map(({ id }): [string, PartPatch] => {
        // A fill is worked out for each part from what it declares and how it is drawn, so the
        // same colour need not give the same patch everywhere.
        const part = { declared: parts[id] ?? none, drawn: drawn[id] ?? none };
        return [id, kind === 'fill' ? groundPatch(colour, part) : { color: colour }];
      }),
    );
  if (!hasSceneColours(surface)) return null;
  // Every second row may have its own.
  const coloured = surface.slots
    .flatMap(({ id }) => [id, `${id}:even`])
    .filter((id) => parts[id]?.['background-color'] ?? parts[id]?.color);
  // Only parts that carry a colour are patched, so the edit does not touch the others.
  const clear = () =>
    editor.edit(setParts(overlayKey, Object.fromEntries(coloured.map((id) => [id, withoutColours]))));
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
              overlayKey={overlayKey}
              slots={slotsOf(kind)}
              root={root}
              onCommit={(colour) =>
                editor.edit(setParts(overlayKey, patchAll(kind, colour)), `parts:${overlayKey}:${kind}`)
              }
              onTry={(colour) =>
                editor.tryOut(
                  colour === null
                    ? null
                    : (draft) => ({
                        ...draft,
                        look: setParts(overlayKey, patchAll(kind, colour))(draft.look),
                      }),
                )
              }
            />
          ),
      )}
      {coloured.length > 0 && (
        <div className="sc-keys">
          <Button size="s" icon="arrow-back-up" onClick={clear}>
            {t('control.te.studio.sceneColoursClear')}
          </Button>
        </div>
      )}
    </PanelSection>
  );
}

/** As the picture shows them, but for what is only tried. */
function useDrawnParts({ slots }: DesignSurface, root: Element | null, parts: object) {
  // Neither `base` nor `parts` is read in the effect. They are dependencies because a change in
  // either can alter the picture, which then has to be measured again.
  const base = useLook((look) => look.base);
  const [drawn, setDrawn] = useState<Readonly<Record<string, Declarations>>>({});
  useEffect(() => {
    const measure = () =>
      setDrawn(Object.fromEntries(slots.map(({ id, selector }) => [id, measurePart(root, selector)])));
    // Measuring waits for the next frame, so that the picture can take on the new style first. The
    // cleanup drops a measurement that a newer change has overtaken.
    const frame = requestAnimationFrame(measure);
    return () => cancelAnimationFrame(frame);
  }, [slots, root, parts, base]);
  return drawn;
}

interface ColourProps {
  kind: Kind;
  overlayKey: string;
  slots: readonly SurfaceSlot[];
  root: Element | null;
  /**
   * Undefined when the field was emptied.
   */
  onCommit: (colour: string | undefined) => void;
  /**
   * Null ends the trying and brings back the look as it is.
   */
  onTry: (colour: string | null) => void;
}

function ColourOfAll({ kind, overlayKey, slots, root, onCommit, onTry }: ColourProps) {
  const t = useTranslate();
  const css = kinds[kind];
  const parts = useLook((look) => partsOf(look, overlayKey));
  const base = useLook((look) => look.base);
  // The distinct declared values, with '' for a part that declares none. Two parts with '#fff' and
  // one without give ['#fff', ''], which is two values and so counts as mixed.
  const declared = [...new Set(slots.map(({ id }) => parts[id]?.[css] ?? ''))];
  const [drawn, setDrawn] = useState({ colour: '', isMixed: false });
  // Joined into one string because effects compare dependencies by identity: a new array on each
  // render would start the measuring again after every result. It is split at the line breaks
  // again, so no selector may contain one.
  const selectors = slots.map(({ selector }) => selector).join('\n');
  useEffect(() => {
    const frame = requestAnimationFrame(() => setDrawn(commonColour(root, selectors.split('\n'), css)));
    return () => cancelAnimationFrame(frame);
  }, [root, selectors, css, parts, base]);
  const common = declared.length === 1 ? (declared[0] ?? '') : '';
  // If all parts declare '#fff', that is shown whatever was measured. If none declares a colour,
  // the picture decides: one drawn colour fills the field, several leave it empty with the "mixed"
  // placeholder.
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

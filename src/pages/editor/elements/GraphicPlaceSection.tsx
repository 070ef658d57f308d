/*
 * Shows where the graphic stands on the screen and lets it be moved in three ways: by the grid of
 * usual places, by the two number fields, and by a button that takes over the place of a scene.
 * All three end in `move`, which hands a new corner to the builder. The grid works with what is
 * seen of the graphic while the fields and the builder work with the corner of its box, so the
 * distance between the two is added on the way. Nothing is shown when `canvasOffAir` holds, and
 * just a hint while the graphic has no rect.
 */
import { useEffect, useState } from 'react';
import { canvasOffAir } from '#common/document/format/canvas.ts';
import type { Point } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
import { overlayNameKey } from '../../core/texts/overlayName.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { Button } from '../../core/ui/Button.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { graphicChecks } from '../checks/graphic/graphicChecks.ts';
import { contentBounds } from '../doc/place/contentBounds.ts';
import { placeMargin } from '../doc/place/presets.ts';
import { canvasPlacement, movePlacement } from '../doc/place/screenPlace.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { keepSeen } from '../graphic/keepSeen.ts';
import { usePreviewSettings } from '../preview/settings.ts';
import { placeOfScene } from '../preview/sheet/sceneGraphics.ts';
import { place } from '../state/intent.ts';
import { useStore } from '../state/store.ts';
import { PlaceGrid } from './PlaceGrid.tsx';
import './elementTexts.ts';

/** Where the graphic stands on the picture. A post is the picture. */
export function GraphicPlaceSection() {
  // The hooks of the section live in a component of their own, so this early return can't change
  // how many of them run from one render to the next.
  return useGraphic(canvasOffAir) ? null : <OnPicture />;
}

function OnPicture() {
  const t = useTranslate();
  const builder = useBuilder();
  const { mode, rect, screen, locked, fills } = useGraphic(canvasPlacement);
  const drawn = useGraphic(contentBounds);
  const isTvSafe = usePreviewSettings((settings) => settings.safeAreas);
  const margin = placeMargin(screen, isTvSafe);
  // Undefined until there are checks. The grid then gets no `coversAt` at all and marks none of
  // its places as taken.
  const coversAt = useStore(graphicChecks, (checks) => checks?.coversAt);
  const title = t('control.studio.place.title');
  // Without a rect there is no corner to start from, and `fills` picks which of two hints says
  // why. This return has to stay below the hooks above, which must run in each render.
  if (!rect)
    return (
      <PanelSection title={title} hint={t(`control.studio.place.${fills ? 'fills' : 'empty'}`)}>
        {null}
      </PanelSection>
    );
  // Only the number fields pass a `mark`, one for each side; the grid and the match button go
  // without. `keepSeen` is skipped when the builder reports that nothing was changed.
  const move = (corner: Point, mark?: string) => {
    if (builder.change(movePlacement(corner), mark)) keepSeen(builder);
  };
  // This is the corner of the box, not of what is seen in it. With the box at x 100 and the drawn
  // part at 120, a grid target of 48 moves the box to 100 + 48 - 120 = 28, which puts the drawn
  // part at 48. `coversAt` is asked with the shift alone, here 48 - 120 = -72.
  const { x, y } = rect;
  // The box of a graphic may be larger than what viewers see in it.
  const seen = mode === 'anchor' && drawn ? inWholePixels(drawn) : rect;
  // Each field goes down to minus the size of the screen: with a width of 1920, x may be -1920,
  // which leaves room for a graphic that stands outside. A commit replaces one side and keeps the
  // other, because `[side]` comes after `x, y`.
  return (
    <PanelSection title={title} hint={locked && t('control.studio.place.locked')}>
      <PlaceGrid
        rect={seen}
        room={screen}
        margin={margin}
        disabled={locked}
        {...(coversAt && { coversAt: (to) => coversAt({ x: to.x - seen.x, y: to.y - seen.y }) })}
        onPlace={(corner) => move({ x: x + corner.x - seen.x, y: y + corner.y - seen.y })}
      />
      <p className="ui-section-hint">
        {t(isTvSafe ? 'control.studio.place.marginTvSafe' : 'control.studio.place.margin', { n: margin.y })}
      </p>
      <div className="el-corner">
        {(['x', 'y'] as const).map((side) => (
          <NumberField
            key={side}
            size="s"
            plain
            mark={side.toUpperCase()}
            label={t(`control.studio.place.${side}`)}
            min={-(side === 'x' ? screen.w : screen.h)}
            value={rect[side]}
            disabled={locked}
            onCommit={(value) => move({ x, y, [side]: value }, `place.${side}`)}
          />
        ))}
      </div>
      <p className="ui-section-hint">{t('control.studio.place.units', { w: screen.w, h: screen.h })}</p>
      {mode === 'anchor' && <MatchKey rect={rect} disabled={locked} onMatch={(corner) => move(corner)} />}
    </PanelSection>
  );
}

/** The graphic moves by whole ones, while what is turned in it may end between two. */
const inWholePixels = ({ x, y, w, h }: Rect): Rect => ({
  x: Math.round(x),
  y: Math.round(y),
  w: Math.round(w),
  h: Math.round(h),
});

interface MatchProps {
  /**
   * The corner of the box as it is now, to tell whether the graphic is there already.
   */
  rect: Point;
  disabled: boolean;
  onMatch: (corner: Point) => void;
}

/** For a graphic that somebody came to from the overlay of a look: it goes where the built-in one stands. */
function MatchKey({ rect, disabled, onMatch }: MatchProps) {
  const t = useTranslate();
  // A key exists only while a graphic is being edited and the way back leads to a broadcast.
  // Anywhere else it is undefined, and no button is shown.
  const overlayKey = useStore(place, (now) => {
    const editor = 'editor' in now && now.editor.kind === 'graphic' ? now.editor : null;
    return editor?.back?.kind === 'broadcast' ? editor.back.overlayKey : undefined;
  });
  const { themeId } = useTheme().theme;
  // Null until the place of the scene has been found, which takes a promise; the button waits for
  // it.
  const [corner, setCorner] = useState<Point | null>(null);
  useEffect(() => {
    if (overlayKey) void placeOfScene(themeId, overlayKey).then(setCorner);
  }, [themeId, overlayKey]);
  const nameKey = overlayKey && overlayNameKey(overlayKey);
  if (!nameKey || !corner) return null;
  // Compared by value, since the two points come from different sources. The button stays in view
  // but disabled, as there would be nothing to move.
  const isThere = corner.x === rect.x && corner.y === rect.y;
  return (
    <Button size="s" disabled={disabled || isThere} onClick={() => onMatch(corner)}>
      {t('control.builder.canvas.match', { scene: t(nameKey) })}
    </Button>
  );
}

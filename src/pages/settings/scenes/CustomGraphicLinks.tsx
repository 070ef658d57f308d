/*
 * Lists the published graphics, one line for each, and lets the operator either link one to a
 * scene or switch it on by itself. Links live in the theme and are sent through the overlay hub
 * client, while the visibility of a graphic is part of the scene config and goes through its
 * actions. The theme's scene and page overrides are read as one list to find where a graphic is
 * linked. A linked graphic offers only to unlink, so the toggle and the scene chooser come back
 * once its link is gone.
 */
import { graphicKey, isSceneKey, sceneKeys } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { sceneAndPageOverrides } from '../../core/theme/sceneAndPageOverrides.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { usePublishedGraphics } from '../../overlays/custom/usePublishedGraphics.ts';
import './sceneTexts.ts';

/** The operator's own graphics: on air by themselves, or in the place of a built-in one. */
export function CustomGraphicLinks() {
  const t = useTranslate();
  const graphics = usePublishedGraphics();
  const { theme } = useTheme();
  const { config, actions } = useSceneConfig();
  // No list at all shows nothing, while an empty list gets a note. Both returns stand after the
  // hooks, which React needs to run in the same order on every render.
  if (!graphics) return null;
  if (graphics.length === 0) return <p className="form-note">{t('control.scfg.custom.none')}</p>;

  const nameOf = (key: string) => overlayDisplayName(key, undefined, t) ?? key;
  // Pairs of the replaced scene or page and the id of the graphic in its place.
  const places = Object.entries(sceneAndPageOverrides(theme));
  // Keeps the other scene links and replaces whatever was linked to this scene. The graphic's own
  // visibility is switched off too, so that it does not also stay on by itself.
  const standInFor = (id: string, scene: string) => {
    getOverlayHubClient().setTheme({ sceneOverrides: { ...theme.sceneOverrides, [scene]: id } });
    actions.setGraphicVisible(id, false);
  };
  // The key alone tells which of the two override maps holds the link. With { one: 'a', two: 'b'
  // }, unlinking 'one' sends { two: 'b' }. Visibility is left alone: a graphic that was linked
  // here stays off until its toggle is used.
  const unlink = (key: string) => {
    const field = isSceneKey(key) ? 'sceneOverrides' : 'pageOverrides';
    // The copy first makes this work for a map that is not set: spreading undefined gives an empty
    // object.
    const { [key]: _, ...others } = { ...theme[field] } as Record<string, string>;
    getOverlayHubClient().setTheme({ [field]: others });
  };
  return (
    <div className="form-rows" data-testid="custom-overlays-settings">
      {graphics.map(({ id, name }) => {
        // The first match wins. A graphic that is linked in two places shows the second one after
        // the first is unlinked.
        const place = places.find(([, graphic]) => graphic === id)?.[0];
        return (
          <div key={id} className="ui-line">
            <span>{name}</span>
            {place ? (
              <span className="scfg-link">
                <span className="form-note">{t('control.scfg.custom.linked', { scene: nameOf(place) })}</span>
                <Button onClick={() => unlink(place)}>{t('control.scfg.custom.unlink')}</Button>
              </span>
            ) : (
              <span className="scfg-link">
                <Select
                  fillsLate
                  label={`${name}: ${t('control.scfg.custom.useFor')}`}
                  value=""
                  options={[
                    { value: '', label: t('control.scfg.custom.useFor') },
                    ...sceneKeys.map((value) => ({ value, label: nameOf(value) })),
                  ]}
                  onChange={(scene) => scene && standInFor(id, scene)}
                />
                <Toggle
                  label={name}
                  on={isOverlayOn(config, graphicKey(id))}
                  onChange={(on) => actions.setGraphicVisible(id, on)}
                />
              </span>
            )}
          </div>
        );
      })}
      <p className="form-note">{t('control.scfg.custom.note')}</p>
    </div>
  );
}

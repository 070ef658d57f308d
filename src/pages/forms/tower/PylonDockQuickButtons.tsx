/*
 * Gives the pylon looks a menu for the dock's cards and a button for the results of a stage. The
 * menu lists the same cards twice, first to show one, then to hold one, and ends with an entry
 * that clears both. Cards come from the dock's settings, while the stage button depends on a
 * setting for being there and on the live session for being usable.
 */
import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { Button } from '../../core/ui/Button.tsx';
import { MenuButton } from '../../core/ui/Menu.tsx';
import { dockKinds } from './dockKinds.ts';
import { useHasStageResults } from './StageResultsFireRow.tsx';
import './towerFormTexts.ts';

/** Beside the tower's quick cue: the cards below it, and the results of a stage. */
export function PylonDockQuickButtons() {
  const t = useTranslate();
  const { setters, actions } = useSceneControls();
  const isPylon = isPylonFamilyTheme(useOverlayThemeId('leaderboard'));
  const { items, held } = useSceneValue((config) => config.ovalPylon.dock);
  const hasStagePane = useSceneValue((config) => config.ovalPylon.resultsPane.stage);
  const hasResults = useHasStageResults();
  // A card must be in the dock and have a drawing. With none left the menu is dropped, but the
  // stage button may still appear.
  const shown = dockKinds.filter((kind) => items.includes(kind));
  // Other looks get no buttons. The return comes after the hooks because the theme can change
  // while this is mounted.
  if (!isPylon) return null;
  return (
    <>
      {shown.length > 0 && (
        <MenuButton
          size="s"
          label={t('control.qcs.pylonDock.btnTitle')}
          title={t('control.qcs.pylonDock.btnTitle')}
          items={[
            { heading: t('control.qcs.pylonDock.fire') },
            ...shown.map((kind) => ({
              label: t(`control.pylonDock.kind.${kind}`),
              onSelect: () => void actions.fireDock(kind),
            })),
            { heading: t('control.qcs.popout.hold') },
            ...shown.map((kind) => ({
              label: t(`control.pylonDock.kind.${kind}`),
              on: held === kind,
              // Works as a switch: choosing the held card sends null and lets it go, choosing
              // another one moves the hold to it.
              onSelect: () => void actions.holdDock(held === kind ? null : kind),
            })),
            {
              label: t('control.qcs.pylonDock.clear'),
              icon: 'x' as const,
              // Both fields go in one write, so a card that was fired and one that is held leave
              // together.
              onSelect: () => void setters.setOvalPylon({ dock: { fire: null, held: null } }),
            },
          ]}
        >
          {t('control.qcs.pylonDock.btn')}
        </MenuButton>
      )}
      {hasStagePane && (
        <Button
          size="s"
          disabled={!hasResults}
          title={t(hasResults ? 'control.qcs.pylonStage.title' : 'control.pylonResults.fire.none')}
          onClick={() => actions.fireStageResults()}
        >
          {t('control.qcs.pylonStage.label')}
        </Button>
      )}
    </>
  );
}

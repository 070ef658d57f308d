/*
 * Draws the race info and the race recap as foldable cards with a switch, a fire key, a clear key
 * and their settings. The shared card knows nothing of how either is called: each wrapper reads
 * its own part of the scene and hands over whether firing is allowed, why not, and what the two
 * keys do. Race info is simply up or down, while the recap is called by storing a time.
 */
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { serviceNow } from '../../../../core/live/serviceClock.ts';
import { useSceneControls } from '../../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Toggle } from '../../../../core/ui/Toggle.tsx';
import { towerCardAutoSummary } from '../../../../forms/raceCards/cardAutoRows.ts';
import { useRaceInfoContent } from '../../../../overlays/graphics/info/useRaceInfoContent.ts';
import { FoldedCard } from '../FoldedCard.tsx';
import { OverlaySettings } from '../OverlaySettings.tsx';
import { CardKeys } from './DockCard.tsx';

interface Props {
  overlay: OverlayKey;
  summary: string;
  /**
   * False locks the fire key, and reason then becomes its tooltip.
   */
  canFire: boolean;
  /** Why it can't be called. */
  reason?: string | undefined;
  onFire: () => void;
  /** Null while there is nothing to take off. */
  onClear: (() => void) | null;
}

/** A card with a place of its own, which waits for no other. */
function OwnCard({ overlay, summary, canFire, reason, onFire, onClear }: Props) {
  const t = useTranslate();
  const { actions } = useSceneControls();
  // Whether the graphic is switched on is separate from whether it is called; this card doesn't
  // link the two, so a wrapper has to where it matters.
  const isOn = useSceneValue((config) => isOverlayOn(config, overlay));
  const name = t(`overlay.name.${overlay}`);
  return (
    <FoldedCard
      title={name}
      summary={summary}
      lead={
        <Toggle
          label={name}
          words={['', '']}
          on={isOn}
          onChange={(on) => actions.setFeatureManual(overlay, on)}
        />
      }
      keys={
        <CardKeys name={name}>
          <Button disabled={!canFire} title={canFire ? undefined : reason} onClick={onFire}>
            {t('control.jask.tower.fire')}
          </Button>
          <Button disabled={!onClear} onClick={() => onClear?.()}>
            {t('control.jask.tower.clear')}
          </Button>
        </CardKeys>
      }
      body={() => <OverlaySettings overlay={overlay} />}
    />
  );
}

export function RaceInfoCard() {
  const t = useTranslate();
  const { actions } = useSceneControls();
  const settings = useSceneValue((config) => config.raceInfo);
  // Null content means there is nothing to show. The fire key is also locked while the card is up,
  // but then without a reason, as the clear key is the one to press.
  const isEmpty = useRaceInfoContent(settings, true) === null;
  const { active, auto } = settings;
  return (
    <OwnCard
      overlay="race-info"
      summary={towerCardAutoSummary(t, auto)}
      canFire={!active && !isEmpty}
      reason={isEmpty ? t('control.jask.tower.infoEmpty') : undefined}
      onFire={() => actions.setRaceInfoUp(true)}
      onClear={active ? () => actions.setRaceInfoUp(false) : null}
    />
  );
}

export function RaceRecapCard() {
  const t = useTranslate();
  const { setters, actions } = useSceneControls();
  const recap = useSceneValue((config) => config.ovalPylon.raceRecapShow);
  const isOn = useSceneValue((config) => isOverlayOn(config, 'race-recap'));
  // With another value of show the recap isn't called by hand, so the fire key is locked and its
  // tooltip and the summary say so.
  const isCalled = recap.show === 'fired';
  // A number is the moment of the call and null takes the call back. Null also locks the clear
  // key, through onClear.
  const set = (fire: number | null) => setters.setOvalPylon({ raceRecapShow: { fire } });
  return (
    <OwnCard
      overlay="race-recap"
      summary={isCalled ? towerCardAutoSummary(t, recap) : t('control.jask.tower.recapOn')}
      canFire={isCalled}
      reason={t('control.jask.tower.recapAlways')}
      onFire={() => {
        // Firing switches the graphic on first if needed, so one press is enough. Clearing removes
        // the call and leaves the switch on.
        if (!isOn) actions.setFeatureManual('race-recap', true);
        // The moment is taken from the service clock at the press, not at rendering.
        set(serviceNow());
      }}
      onClear={recap.fire === null ? null : () => set(null)}
    />
  );
}

import { getSceneStore } from '../../core/scene/sceneStore.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import type { BlockReason } from '../availability/reasons.ts';
import { fixTargets } from './fixTargets.ts';
import { OverlayCueButtons } from './OverlayCueButtons.tsx';
import './boardTexts.ts';

interface Props {
  overlayKey: string;
  /** The overlay's name. */
  label: string;
  block: BlockReason;
  size?: 's';
  /** Absent where the overlay's settings can't be opened. */
  onOpenSettings?: () => void;
  onClose?: () => void;
}

/** Puts right what keeps a graphic from showing, or leads to where the operator does; nothing where that passes with the race. */
export function FixButton({ overlayKey, label, block, size, onOpenSettings, onClose }: Props) {
  const t = useTranslate();
  const target = fixTargets[block.reason];
  if (target?.kind === 'section' && hasControlPage(target.page, target.section)) {
    const go = () => {
      if (openControlPage(target.page, target.section)) onClose?.();
    };
    return (
      <Button size={size} onClick={go}>
        {t('control.air.why.goThere')}
      </Button>
    );
  }
  if (target?.kind === 'switch') {
    const turnOn = () => {
      if (getSceneStore().change(target.patch)) onClose?.();
    };
    return (
      <Button size={size} onClick={turnOn}>
        {t('control.air.why.switchOn')}
      </Button>
    );
  }
  if (target?.kind === 'call') return <OverlayCueButtons overlayKey={overlayKey} label={label} />;
  if (target?.kind === 'cog' && onOpenSettings) {
    return (
      <Button size={size} onClick={onOpenSettings}>
        {t('control.air.why.openSettings')}
      </Button>
    );
  }
  return null;
}

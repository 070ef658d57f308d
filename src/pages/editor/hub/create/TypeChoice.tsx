import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import type { IconName } from '../../../core/ui/icons.ts';
import type { DesignType } from '../../state/designTypes.ts';
import { StartPopup } from './StartPopup.tsx';

interface Props {
  type: DesignType;
  /** Of this kind, and switched on. */
  scenes: readonly OverlayKey[];
  anchor: Element;
  onRestyle: (overlayKey: OverlayKey) => void;
  onNew: () => void;
  onClose: () => void;
}

/** The broadcast has graphics of this kind already: is one of them meant, or a new one? */
export function TypeChoice({ type, scenes, anchor, onRestyle, onNew, onClose }: Props) {
  const t = useTranslate();
  const title = t(type.labelKey);
  return (
    <StartPopup label={title} className="hub-choice" anchor={anchor} onClose={onClose}>
      <header>
        <Icon name={type.icon} size={18} />
        <b>{title}</b>
      </header>
      <p>{t('control.studio.typeChoice.lead')}</p>
      {scenes.map((overlayKey) => (
        <Choice
          key={overlayKey}
          icon="palette"
          words={t('control.studio.typeChoice.restyle')}
          more={t('control.studio.typeChoice.restyleSub', {
            name: overlayDisplayName(overlayKey, undefined, t) ?? overlayKey,
          })}
          onPress={() => onRestyle(overlayKey)}
        />
      ))}
      <Choice
        icon="plus"
        words={t('control.studio.typeChoice.new')}
        more={t('control.studio.typeChoice.newSub')}
        onPress={onNew}
      />
    </StartPopup>
  );
}

function Choice(props: { icon: IconName; words: string; more: string; onPress: () => void }) {
  return (
    <button type="button" className="ui-row" onClick={props.onPress}>
      <Icon name={props.icon} />
      <span className="ui-row-text">
        <b>{props.words}</b>
        <small className="ui-row-note">{props.more}</small>
      </span>
    </button>
  );
}

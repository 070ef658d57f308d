import { movers } from '#common/domain/scene/movers.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { ShowDropdown } from './ShowDropdown.tsx';
import './boardTexts.ts';
import './board.css';

const glyphs = { gains: '▲', losses: '▼', both: '▲▼' } as const;

/** What the board of movers shows: places gained, lost or both, and since when they count. */
export function MoversShowDropdown() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const mode = useSceneValue((config) => config.movers.mode);
  const baseline = useSceneValue((config) => config.movers.baseline) ?? 'start';
  return (
    <ShowDropdown
      label={t('control.ob.mv.btnTitle')}
      glyph={glyphs[mode]}
      className="ob-mvdd"
      items={[
        { heading: t('control.ob.mv.showHead') },
        ...movers.fields.mode.words.map((value) => ({
          label: t(`control.ob.mv.mode.${value}`),
          radio: true as const,
          on: mode === value,
          onSelect: () => void setters.setMovers({ mode: value }),
        })),
        { heading: t('control.ob.mv.fromHead') },
        ...movers.fields.baseline.of.words.map((value) => ({
          label: t(`control.ob.mv.from.${value}`),
          hint: t('control.ovf.mv.from.title'),
          radio: true as const,
          on: baseline === value,
          onSelect: () => void setters.setMovers({ baseline: value }),
        })),
      ]}
    />
  );
}

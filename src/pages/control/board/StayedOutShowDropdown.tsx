/*
 * Shows the stored content choice as a sign on a small dropdown and writes a new choice through
 * the scene setters. It keeps no copy of the choice, so sign and marked item both follow the
 * configuration.
 */
import { stayedOut } from '#common/domain/scene/stayedOut.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { ShowDropdown } from './ShowDropdown.tsx';
import './boardTexts.ts';
import './board.css';

/**
 * Keyed by the content words of the schema; a word added there needs its sign here.
 */
const glyphs = { names: 'A–Z', stops: '0:00' } as const;

/** What the board of a pit cycle shows: who stayed out, or how long the stops took. */
export function StayedOutShowDropdown() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const content = useSceneValue((config) => config.stayedOut.content);
  return (
    <ShowDropdown
      label={t('control.ob.so.btnTitle')}
      glyph={glyphs[content]}
      items={[
        { heading: t('control.ob.mv.showHead') },
        ...stayedOut.fields.content.words.map((value) => ({
          label: t(`control.ob.so.content.${value}`),
          radio: true as const,
          on: content === value,
          // Only `content` is handed over, and the result of the setter is dropped.
          onSelect: () => void setters.setStayedOut({ content: value }),
        })),
      ]}
    />
  );
}

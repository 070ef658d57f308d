/*
 * A folded group that gathers the ready-made pieces for data: the blocks of the category `data`,
 * the tickers, and a link to the templates panel. Both lists get an empty query, as there is no
 * search here.
 */
import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { openStudioPanel } from '../state/panels.ts';
import { BlocksPalette } from './BlocksPalette.tsx';
import { Group } from './Group.tsx';
import { Starters } from './Starters.tsx';
import { tickers } from './starters.ts';
import './elementTexts.ts';

/** Live values that come with all that belongs to them. */
export function ReadyMadeSection() {
  const t = useTranslate();
  const [isOpen, setOpen] = useState(false);
  // `Group` falls back to the count only for a missing note, so `false` shows neither a note nor
  // an empty count.
  return (
    <Group
      title={t('control.studio.frame.data.ready')}
      note={false}
      open={isOpen}
      onToggle={() => setOpen(!isOpen)}
    >
      <p className="ui-section-hint">{t('control.studio.frame.data.readyHint')}</p>
      <BlocksPalette filter={({ category }) => category === 'data'} query="" />
      <Starters group={tickers} query="" />
      <button type="button" className="el-link" onClick={() => void openStudioPanel('design', 'templates')}>
        <span>{t('control.studio.frame.data.readyTemplates')}</span>
      </button>
    </Group>
  );
}

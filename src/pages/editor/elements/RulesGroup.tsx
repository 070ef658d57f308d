import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { RulesPanel } from '../rules/RulesPanel.tsx';
import { Group } from './Group.tsx';
import './elementTexts.ts';

/** Most who come to the live data look for a value: until a layer has rules, theirs don't stand before it. */
export function RulesGroup() {
  const { elements } = useSelected();
  if (elements.length === 0) return null;
  const isUsed = elements.some(({ visible, off, states }) => visible || off || states);
  return <Folded key={elements.map(({ id }) => id).join()} opens={isUsed} />;
}

function Folded({ opens }: { opens: boolean }) {
  const t = useTranslate();
  const [isOpen, setOpen] = useState(opens);
  return (
    <Group
      title={t('control.studio.frame.data.rules')}
      note={false}
      open={isOpen}
      onToggle={() => setOpen(!isOpen)}
    >
      <RulesPanel />
    </Group>
  );
}

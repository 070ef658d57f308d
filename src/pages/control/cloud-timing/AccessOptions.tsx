/*
 * Offers the choice between an open room and one by invitation, and a wrapper that can tuck
 * further access options away. The choice keeps no state and reports to its caller; the wrapper
 * remembers just whether it is unfolded.
 */
import { type ReactNode, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import './cloudTimingTexts.ts';

export function AccessChoice({ mode, onChange }: { mode: string; onChange: (mode: string) => void }) {
  const t = useTranslate();
  // Any mode other than 'invite' counts as open, for the hint as well as for the selected segment.
  const isInvite = mode === 'invite';
  return (
    <Line
      size="l"
      label={t('control.cloudTiming.access')}
      hint={t(isInvite ? 'control.cloudTiming.access.inviteHint' : 'control.cloudTiming.access.openHint')}
    >
      <Segments
        value={isInvite ? 'invite' : 'open'}
        choices={[
          { value: 'open', label: t('control.cloudTiming.access.open') },
          { value: 'invite', label: t('control.cloudTiming.access.invite') },
        ]}
        onChange={onChange}
      />
    </Line>
  );
}

interface FoldProps {
  /** Most rooms need none of it. */
  fold: boolean;
  summary: string;
  children: ReactNode;
}

export function AccessOptionsFold({ fold, summary, children }: FoldProps) {
  // Starts folded. The hook stays above the early return, since React needs the same hooks in each
  // render even when `fold` changes.
  const [isOpen, open] = useState(false);
  if (!fold) return children;
  return (
    <div className="ctp-advanced-access" data-testid="ctp-advanced-access">
      <Disclosure title={summary} open={isOpen} onToggle={open}>
        {children}
      </Disclosure>
    </div>
  );
}

import { type ReactNode, useEffect, useState } from 'react';
import { useEditedLeague, useLeagues } from '../../../settings/setups/useLeagues.ts';
import { InLook } from '../../look/InLook.tsx';
import { OpenLookGround } from '../../look/LookGround.tsx';
import { LookContext } from '../../look/lookEditor.ts';
import { openLook } from '../../look/openLook.ts';

interface Props {
  /** `isOpen`: before that another look may be open than the one that is meant. */
  children: (isOpen: boolean) => ReactNode;
}

/** For pages that change a part of "the look": the one of the league that is chosen at the foot of the navigation. */
export function OpenedLook({ children }: Props) {
  const [isOpen, setOpen] = useState(false);
  const leagues = useLeagues();
  const [edited] = useEditedLeague(leagues);
  useEffect(() => {
    if (leagues.ready)
      void openLook()
        .open()
        .finally(() => setOpen(true));
  }, [leagues.ready, edited]);
  return (
    <LookContext value={openLook()}>
      <OpenLookGround>
        <InLook>{children(isOpen)}</InLook>
      </OpenLookGround>
    </LookContext>
  );
}

import { type ReactNode, useEffect, useState } from 'react';
import { useLookOfLeague } from '../../broadcast/start/useLookOfLeague.ts';
import { InLook } from '../../look/InLook.tsx';
import { LookGround } from '../../look/LookGround.tsx';
import { LookContext } from '../../look/lookEditor.ts';
import { openLook } from '../../look/openLook.ts';
import { chooseLook } from './enterLook.ts';

interface Props {
  /** `isOpen`: before that another look may be open than the one that is meant. */
  children: (isOpen: boolean) => ReactNode;
}

/** For pages that change a part of the look which the operator works on. It follows the league that he chooses. */
export function OpenedLook({ children }: Props) {
  const [isOpen, setOpen] = useState(false);
  useEffect(() => void chooseLook().finally(() => setOpen(true)), []);
  return (
    <LookContext value={openLook()}>
      {isOpen && <LookOfLeague />}
      <LookGround>
        <InLook>{children(isOpen)}</InLook>
      </LookGround>
    </LookContext>
  );
}

function LookOfLeague() {
  useLookOfLeague();
  return null;
}

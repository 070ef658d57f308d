/*
 * Joins the preview menu with a sheet which the menu opens and the sheet itself closes; the
 * sheet's code is asked for only once it is open.
 */
import { useState } from 'react';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { PreviewMenu } from '../preview/menu/PreviewMenu.tsx';

/**
 * Kept outside the component, so that lazyPage is given the same function at each render.
 */
const loadStates = () => import('../tools/raceStates/RaceStatesSheet.tsx').then((m) => m.RaceStatesSheet);

/** The preview menu, and the sheet to which it leads. */
export function PreviewKey() {
  const [isOpen, setOpen] = useState(false);
  const RaceStates = isOpen && lazyPage(loadStates);
  return (
    <>
      <PreviewMenu onRaceStates={() => setOpen(true)} />
      {RaceStates && <RaceStates onClose={() => setOpen(false)} />}
    </>
  );
}

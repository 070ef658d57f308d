/*
 * Offers a button that writes a fixed set of board settings in one change, overwriting what was
 * set for them before.
 */
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import './championshipFormTexts.ts';

/**
 * Only the fields named here are passed to the setter; the choice of table, for one, is not among
 * them.
 */
const large = {
  textScale: 1.7,
  pageSize: 10,
  pageSeconds: 10,
  columns: 1,
  density: 'full',
  expandTop: 0,
} as const;

/** Ten large rows at a time, to be read from far away. */
export function LargeBoardRow() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  return (
    <Line label={t('control.ovf.champ.board.preset')} tip={t('control.ovf.champ.board.presetNote')}>
      <Button onClick={() => setters.setChampionshipOverlay(large)}>
        {t('control.ovf.champ.board.presetBtn')}
      </Button>
    </Line>
  );
}

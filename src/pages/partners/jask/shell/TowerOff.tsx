import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Empty } from '../../../core/ui/Empty.tsx';
import { useStudio } from '../StudioContext.ts';

/** In place of settings that only the pylon has, while the timing tower has another look. */
export function TowerOff() {
  const t = useTranslate();
  const { open } = useStudio();
  return (
    <Empty
      icon="list-numbers"
      fact={t('control.jask.towerOff')}
      action={<Button onClick={() => open('brand')}>{t('control.jask.towerOff.open')}</Button>}
    >
      {t('control.jask.towerOff.why')}
    </Empty>
  );
}

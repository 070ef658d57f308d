import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import './publishTexts.ts';
import './publish.css';

/** In the menu of a graphic that belongs to a look: that look has findings of its own. */
export function LookCheckLine({ count, onOpen }: { count: number; onOpen: () => void }) {
  const t = useTranslate();
  return (
    <div className="pub-line">
      <span>{t(`control.publish.graphic.checkLook${count === 1 ? 'One' : ''}`, { count })}</span>
      <Button kind="quiet" size="s" onClick={onOpen}>
        {t('control.publish.graphic.openCheck')}
      </Button>
    </div>
  );
}

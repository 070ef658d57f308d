import { useState } from 'react';
import { addTexts } from '../../core/texts/translate.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import type { PublishModel } from './model.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

interface Props {
  model: PublishModel;
  disabled?: boolean;
}

/** Makes what is edited the version that the broadcast uses. */
export function PublishButton({ model, disabled = false }: Props) {
  const t = useTranslate();
  const [isWorking, setWorking] = useState(false);
  const publish = async () => {
    setWorking(true);
    await model.onPublish().finally(() => setWorking(false));
  };
  const isBusy = isWorking || model.isBusy;
  return (
    <Button
      kind="primary"
      busy={isBusy}
      disabled={disabled || model.isHeld || model.blockers.length > 0}
      title={model.blockers.join('\n') || undefined}
      onClick={publish}
    >
      {t(isBusy ? 'control.publish.working' : 'control.publish.button')}
    </Button>
  );
}

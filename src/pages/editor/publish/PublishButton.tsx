/*
 * Holds whether the publish menu is open and whether a publish started here is running. The menu
 * gets both and calls back to publish or to close; while busy, neither the button nor the menu's
 * own close request shuts it. It closes by itself when the publish has ended.
 */
import { useRef, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import type { PublishModel } from './model.ts';
import { PublishMenu } from './PublishMenu.tsx';
import './publishTexts.ts';

interface Props {
  model: PublishModel;
  disabled?: boolean;
  /** Why it is off. */
  title?: string;
}

/** Makes what is edited the version that the broadcast uses, after it has said what that changes. */
export function PublishButton({ model, disabled = false, title }: Props) {
  const t = useTranslate();
  const key = useRef<HTMLButtonElement>(null);
  const [isOpen, setOpen] = useState(false);
  const [isWorking, setWorking] = useState(false);
  // Busy also when the model says so, which covers work that was not started by this button.
  const isBusy = isWorking || model.isBusy;
  // Each opening and closing goes through here, so that the model hears of it.
  const show = (open: boolean) => {
    setOpen(open);
    model.onOpenChange?.(open);
  };
  const publish = async () => {
    if (isBusy) return;
    setWorking(true);
    try {
      await model.onPublish();
    } finally {
      // Runs after a failure as well: the button becomes usable again and the menu closes either
      // way.
      setWorking(false);
      show(false);
    }
  };
  return (
    <>
      <Button
        ref={key}
        kind="primary"
        iconEnd="chevron-down"
        aria-haspopup="dialog"
        data-tour="te-golive"
        aria-expanded={isOpen}
        disabled={disabled}
        title={title}
        onClick={() => (isBusy ? undefined : show(!isOpen))}
      >
        {t(isBusy ? 'control.publish.working' : 'control.publish.button')}
      </Button>
      {isOpen && key.current && (
        <PublishMenu
          anchor={key.current}
          model={model}
          isBusy={isBusy}
          onPublish={() => void publish()}
          onClose={() => {
            if (!isBusy) show(false);
          }}
        />
      )}
    </>
  );
}

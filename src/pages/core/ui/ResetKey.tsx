import './uiTexts.ts';
import { useTranslate } from '../texts/useTranslate.ts';
import { Button } from './Button.tsx';

interface Props {
  /** Of the field that it stands beside. */
  label: string;
  onReset: () => void;
}

/** Marks a setting that was changed, and takes it back. */
export function ResetKey({ label, onReset }: Props) {
  const t = useTranslate();
  return (
    <Button
      kind="quiet"
      size="s"
      icon="arrow-back-up"
      className="ui-reset"
      aria-label={`${label}: ${t('ui.reset')}`}
      title={t('ui.reset')}
      onClick={onReset}
    />
  );
}

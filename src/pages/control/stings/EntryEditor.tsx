import { type ReactNode, useEffect, useRef } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { forgetUpload } from './useUpload.ts';
import './stingTexts.ts';

interface Props<E> {
  draft: E;
  change: (patch: { name: string }) => void;
  namePlaceholder: string;
  maxLength: number;
  /** Something that it can't do without is missing. */
  isIncomplete?: boolean;
  isUploading?: boolean;
  className?: string;
  onSave: (entry: E) => void;
  onCancel: () => void;
  children: ReactNode;
}

/** Changes one entry of a list: its name, what the entry adds to that, and the two ways out. */
export function EntryEditor<E extends { readonly id: string; readonly name: string }>(props: Props<E>) {
  const {
    draft,
    change,
    namePlaceholder,
    maxLength,
    isIncomplete = false,
    isUploading = false,
    className = '',
  } = props;
  const t = useTranslate();
  // It opens below a list that may fill the panel.
  const place = useRef<HTMLElement>(null);
  useEffect(() => {
    // Newer browsers answer a promise: as an effect's result it would end the panel.
    place.current?.scrollIntoView({ block: 'nearest' });
  }, []);
  const name = draft.name.trim();
  const close = (end: () => void) => () => {
    forgetUpload(draft.id);
    end();
  };
  return (
    <section ref={place} className={`stg-editor ${className}`}>
      <Line label={t('control.stings.editor.name')}>
        <TextField
          size="s"
          placeholder={namePlaceholder}
          maxLength={maxLength}
          autoFocus={!draft.name}
          value={draft.name}
          onChange={(text) => change({ name: text })}
        />
      </Line>
      {props.children}
      <div className="stg-keys">
        <Button size="s" kind="quiet" onClick={close(props.onCancel)}>
          {t('control.stings.editor.cancel')}
        </Button>
        <Button
          size="s"
          kind="primary"
          disabled={name === '' || isIncomplete || isUploading}
          onClick={close(() => props.onSave({ ...draft, name }))}
        >
          {t(isUploading ? 'control.stings.editor.uploading' : 'control.stings.editor.save')}
        </Button>
      </div>
    </section>
  );
}

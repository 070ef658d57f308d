import type { TextFallback } from '#common/document/format/elements.ts';
import { readFallback } from '#common/document/format/readFallback.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import './inspectorTexts.ts';

interface Props {
  fallback: TextFallback | undefined;
  onChange: (fallback: TextFallback) => void;
}

const modes = ['dash', 'text', 'hide'] as const;
const modeKeys = {
  dash: 'control.builder.inspector.fallbackDash',
  text: 'control.builder.inspector.fallbackText',
  hide: 'control.builder.inspector.fallbackHide',
} as const;

/** What a text shows while there is no value. */
export function FallbackFields({ fallback, onChange }: Props) {
  const t = useTranslate();
  const now = readFallback(fallback);
  const text = now.mode === 'text' ? now.text : '';
  return (
    <>
      <Line
        label={t('control.builder.inspector.fallback')}
        tip={t('control.builder.inspector.fallbackNote')}
        size="s"
      >
        <Select
          value={now.mode}
          options={modes.map((mode) => ({
            value: mode,
            label: t(modeKeys[mode]),
          }))}
          onChange={(mode) => onChange(mode === 'text' ? { mode, text } : { mode })}
        />
      </Line>
      {now.mode === 'text' && (
        <Line label={t('control.builder.inspector.fallbackTextValue')} size="s">
          <TextField wide value={text} onCommit={(words) => onChange({ mode: 'text', text: words })} />
        </Line>
      )}
    </>
  );
}

/*
 * Lets the user choose between a dash, own words and nothing for a text without a value. The
 * component keeps no copy of the fallback: it reads the given one through readFallback and hands
 * each accepted change to onChange. Its own state merely remembers whether the text field should
 * take the focus.
 */
import { useState } from 'react';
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

/**
 * The order here is the order of the options in the select.
 */
const modes = ['dash', 'text', 'hide'] as const;
const modeKeys = {
  dash: 'control.builder.inspector.fallbackDash',
  text: 'control.builder.inspector.fallbackText',
  hide: 'control.builder.inspector.fallbackHide',
} as const;

/** What a text shows while there is no value. */
export function FallbackFields({ fallback, onChange }: Props) {
  const t = useTranslate();
  /** Just chosen: they can be typed at once. */
  const [isAsked, ask] = useState(false);
  const now = readFallback(fallback);
  return (
    <>
      <Line
        label={t('control.builder.inspector.fallback')}
        tip={t('control.builder.inspector.fallbackNote')}
        size="s"
      >
        <Select
          value={now.mode}
          options={modes.map((value) => ({ value, label: t(modeKeys[value]) }))}
          onChange={(next) => {
            // The text field appears once the mode is "text", and autoFocus then reads this flag.
            // For a fallback that is in text mode from the start the flag is still false, so
            // opening the panel does not pull the focus there.
            ask(next === 'text');
            // A missing value must show something: a dash until other words are there.
            onChange(next === 'text' ? { mode: next, text: '—' } : { mode: next });
          }}
        />
      </Line>
      {now.mode === 'text' && (
        <Line label={t('control.builder.inspector.fallbackTextValue')} size="s">
          <TextField
            wide
            value={now.text}
            autoFocus={isAsked}
            onFocus={({ currentTarget }) => currentTarget.select()}
            onCommit={(text) => {
              // Blank words are not passed on, so the former text stays in the fallback. Other
              // words go on untrimmed, with any spaces around them.
              if (text.trim() !== '') onChange({ mode: 'text', text });
            }}
          />
        </Line>
      )}
    </>
  );
}

import equal from 'fast-deep-equal';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useLeagueDraft } from '../../core/windows/useLeagueDraft.ts';
import './driverFormTexts.ts';
import './drivers.css';

interface Props<K extends string> {
  /** Whose facts these are. */
  name: string;
  /** As stored. */
  facts: readonly Readonly<Record<K, string>>[];
  parts: readonly { readonly key: K; readonly label: string; readonly max: number }[];
  max: number;
  /** What storing leaves of them: a fact without a value is none yet. */
  clean: (facts: readonly Readonly<Record<K, string>>[]) => readonly Readonly<Record<K, string>>[];
  /** False: they couldn't be stored. */
  onChange: (facts: readonly Readonly<Record<K, string>>[]) => boolean;
}

/** Short facts of a name and a value. What isn't whole yet stays here until it is. */
export function FactRows<K extends string>({ name, facts, parts, max, clean, onChange }: Props<K>) {
  const t = useTranslate();
  const blank = Object.fromEntries(parts.map(({ key }) => [key, ''])) as Record<K, string>;
  const shownFor = (stored: typeof facts) => ({ stored, rows: stored.length > 0 ? stored : [blank] });
  const [draft, setDraft] = useLeagueDraft<ReturnType<typeof shownFor> | null>(`facts.${name}`, null);
  // Where the facts are others, they were changed elsewhere or are another league's, whose draft comes a moment later.
  const own = draft && equal(draft.stored, facts) ? draft : shownFor(facts);

  const change = (index: number, key: K, text: string) => {
    const rows = own.rows.map((row, at) => (at === index ? { ...row, [key]: text } : row));
    const stored = clean(rows);
    if (!equal(stored, facts) && !onChange(stored)) return false;
    setDraft(equal(rows, stored) ? null : { stored, rows });
    return true;
  };
  return (
    <>
      {own.rows.map((row, index) => (
        <div key={index} className="dvf-fact">
          {parts.map(({ key, label, max: longest }) => (
            <TextField
              key={key}
              label={`${label} ${index + 1}`}
              placeholder={label}
              maxLength={longest}
              value={row[key]}
              onCommit={(text) => change(index, key, text)}
            />
          ))}
        </div>
      ))}
      {own.rows.length < max && (
        <div>
          <Button
            size="s"
            icon="plus"
            onClick={() => setDraft({ stored: own.stored, rows: [...own.rows, blank] })}
          >
            {t('control.broadcast.fields.add')}
          </Button>
        </div>
      )}
    </>
  );
}

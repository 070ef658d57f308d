import { useState } from 'react';

interface Rule {
  readonly enabled: boolean;
}

/** What the operator does with a list of rules: one of them is open at a time. */
export function useRules<R extends Rule>(rules: readonly R[], store: (rules: R[]) => unknown) {
  const [open, setOpen] = useState<number | null>(null);
  return {
    add(rule: R): void {
      store([...rules, rule]);
      setOpen(rules.length);
    },
    /** For the rule's row. */
    rowOf(rule: R, index: number) {
      const set = (change: Partial<R>) => store(rules.with(index, { ...rule, ...change }));
      const row = {
        on: rule.enabled,
        onToggle: (enabled: boolean) => store(rules.with(index, { ...rule, enabled })),
        onRemove() {
          store(rules.toSpliced(index, 1));
          setOpen(null);
        },
        open: open === index,
        onOpen: (isOpen: boolean) => setOpen(isOpen ? index : null),
      };
      return { set, row };
    },
  };
}

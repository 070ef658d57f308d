import { createContext, use } from 'react';
import { useChoicePreview } from './useChoicePreview.ts';

/** Shows what a press would do without doing it; null ends that. Null: nothing can be tried out here. */
export const RehearsalContext = createContext<((press: (() => void) | null) => void) | null>(null);

/**
 * For controls that do nothing but change a design at once: what a choice would make of it shows while the pointer
 * rests on it. `bind` gives what each button needs. `onChosen` hears of a press, and of nothing that is only tried.
 */
export function useTriedChoices<C>(choose: (choice: C) => void, tries = false, onChosen?: () => void) {
  const rehearse = use(RehearsalContext);
  return useChoicePreview<C>({
    onApply: (choice) => {
      choose(choice);
      onChosen?.();
    },
    onTry:
      tries && rehearse ? (choice) => rehearse(choice === null ? null : () => choose(choice)) : undefined,
  });
}

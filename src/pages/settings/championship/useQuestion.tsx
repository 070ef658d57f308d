import { type ReactNode, useState } from 'react';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';

export interface Question {
  readonly title: string;
  /** What follows from it. */
  readonly text?: string;
  /** Repeats the title's verb. */
  readonly words: string;
  readonly onYes: () => void;
}

/** Asks before a step that takes something away. */
export function useQuestion(): [ask: (question: Question) => void, dialog: ReactNode] {
  const [question, ask] = useState<Question | null>(null);
  const dialog = question && (
    <ConfirmDialog
      title={question.title}
      {...(question.text && { text: question.text })}
      confirmWords={question.words}
      onCancel={() => ask(null)}
      onConfirm={() => {
        ask(null);
        question.onYes();
      }}
    />
  );
  return [ask, dialog];
}

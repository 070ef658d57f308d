/*
 * Shows the outcome of an account step: a text key goes before a ready text, success becomes a
 * status line, all else a `Message`, and null shows nothing.
 */
import type { AccountMessage } from '../../core/account/accountSteps.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Message } from '../../core/ui/Message.tsx';

/** What became of the last step. */
export function AccountMessageLine({ message }: { message: AccountMessage | null }) {
  const t = useTranslate();
  if (!message) return null;
  const text = message.key ? t(message.key) : message.text;
  return message.isSuccess ? (
    <p className="set-note ok" role="status">
      {text}
    </p>
  ) : (
    <Message>{text}</Message>
  );
}

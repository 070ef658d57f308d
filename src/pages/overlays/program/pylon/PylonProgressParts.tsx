import type { TextPart } from '../../../logic/shared/templateParts.ts';

/** The progress of the race, its numbers set apart from its words. */
export function PylonProgressParts({ parts }: { parts: readonly TextPart[] }) {
  return parts.map((part, index) => <Part key={index} {...part} />);
}

function Part({ kind, text }: TextPart) {
  if (kind === 'text') return text;
  if (kind === 'num' || kind === 'go') return <b className={kind === 'go' ? kind : undefined}>{text}</b>;
  return <i className={kind === 'sep' ? undefined : kind}>{kind === 'sep' ? text.trim() : text}</i>;
}

/*
 * Renders a progress line that has been cut into parts: words as bare text, numbers in bold,
 * dividers in an element of their own.
 */
import type { TextPart } from '../../../../logic/race/templateParts.ts';

/** The progress of the race, its numbers set apart from its words. */
export function PylonProgressParts({ parts }: { parts: readonly TextPart[] }) {
  const lapAt = parts.findIndex(isNumber);
  // In "LAP 12/60" the 12 gets lapValue and the 60 lapTotal. Only numbers write their slot into
  // the markup.
  const slotOf = (index: number) => (index === lapAt ? 'lapValue' : 'lapTotal');
  return parts.map((part, index) => <Part key={index} {...part} slot={slotOf(index)} />);
}

function isNumber({ kind }: TextPart): boolean {
  return kind === 'num' || kind === 'go';
}

function Part({ kind, text, slot }: TextPart & { slot: string }) {
  if (kind === 'text') return text;
  if (kind === 'num' || kind === 'go') {
    return (
      <b className={kind === 'go' ? kind : undefined} data-slot={slot}>
        {text}
      </b>
    );
  }
  return <i className={kind === 'sep' ? undefined : kind}>{kind === 'sep' ? text.trim() : text}</i>;
}

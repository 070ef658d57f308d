import { partsText, type TextPart } from '../../../../logic/race/templateParts.ts';
import { FittedText } from '../../../kit/FittedText.tsx';
import { PylonProgressParts } from './PylonProgressParts.tsx';
import type { ProgressLine } from './progressLine.ts';

interface Props {
  header: ProgressLine;
  /** Px for a line. */
  room: number;
}

/** Type sizes in px. Two lines are as high as one. */
const ONE_LINE = 24;
const TWO_LINES = 17;
/** A capital on two lines: from there on one line would be smaller. */
const LETTER_PX = 9;

/** How far the race has come. What is too long for a line takes two: the caution, and the laps below it. */
export function PylonProgressText({ header: { state, text, parts }, room }: Props) {
  const isLong = text.length * LETTER_PX > room;
  const parting = parts.find(({ kind }) => kind === 'brk') ?? parts.find(({ kind }) => kind === 'sep');
  // The laps of race and stage always stand one below the other, on lap 9 as on lap 10.
  const isBroken = parting !== undefined && (isLong || (parting.kind === 'brk' && state === 'racing'));
  const lines = isBroken ? linesAround(parting, parts) : [text];
  return (
    <FittedText
      text={lines.reduce((longest, line) => (line.length > longest.length ? line : longest))}
      room={room}
      lines={isLong && !isBroken ? 2 : 1}
      size={isLong || isBroken ? TWO_LINES : ONE_LINE}
      className={isBroken ? 'pylon-prog-text is-broken' : 'pylon-prog-text'}
    >
      <PylonProgressParts
        parts={isBroken ? parts.map((part) => (part === parting ? { ...part, kind: 'brk' } : part)) : parts}
      />
    </FittedText>
  );
}

function linesAround(parting: TextPart, parts: readonly TextPart[]): string[] {
  const at = parts.indexOf(parting);
  return [parts.slice(0, at), parts.slice(at + 1)].map(partsText);
}

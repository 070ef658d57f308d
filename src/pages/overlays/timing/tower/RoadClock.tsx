import { FittedText } from '../../kit/FittedText.tsx';

interface Props {
  text: string;
  isUrgent?: boolean | undefined;
}

/** Beside the logo and the flag. */
const ROOM_PX = 135;
/** Laps and clocks have fewer letters: what is longer is a sentence. */
const MOST_LETTERS = 14;

/** How far the session has come, in the letters of figures. */
export function RoadClock({ text, isUrgent }: Props) {
  const isSentence = text.length > MOST_LETTERS;
  return (
    <b className={isUrgent ? 'air-big rt-clock is-urgent' : 'air-big rt-clock'} data-slot="clock">
      <FittedText
        text={text}
        room={ROOM_PX}
        lines={isSentence ? 2 : 1}
        size={isSentence ? 21 : 27}
        className=""
      />
    </b>
  );
}

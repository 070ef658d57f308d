import equal from 'fast-deep-equal';
import { type NorvaneTrackIntro, readTrackIntroTexts } from '#common/domain/scene/norvane/trackIntro.ts';

type Stored = NorvaneTrackIntro | undefined;

/** Words for every track, rather than for the one at which they were last changed. */
export const isForEveryTrack = (stored: Stored) => stored?.trackId === 0;

/** The words with a change, tied to the track that is open now; without one they keep theirs. */
export function changedIntro(
  stored: Stored,
  part: Partial<NorvaneTrackIntro>,
  openTrackId: number,
): NorvaneTrackIntro {
  const before = readTrackIntroTexts(stored);
  const trackId = isForEveryTrack(stored) ? 0 : openTrackId || before.trackId;
  return { ...before, ...part, trackId };
}

/** Whether there is anything that could be lost. */
export function hasWords(stored: Stored): boolean {
  return stored !== undefined && !equal({ ...stored, trackId: 0 }, readTrackIntroTexts({}));
}

/** Shows what goes where, with words that are true of any track: they may go on air as they are. */
export const sampleIntro: NorvaneTrackIntro = {
  trackId: 0,
  series: 'Norvane Endurance Series',
  title: 'Round 1',
  location: '',
  headline: 'Welcome to race day',
  day: 'Race day',
  laps: 0,
  poleLabel: 'On pole',
  facts: [],
};

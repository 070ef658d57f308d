import { filledText, int, list, optional, read, record, required, text, type ValueOf } from '../section.ts';

const intro = record({
  /** The track that these words belong to; 0 = every track. */
  trackId: int(0, 0, 1_000_000),
  series: text(40),
  title: text(48),
  location: text(64),
  headline: text(40),
  day: text(24),
  /** 0 = as the session has it. */
  laps: int(0, 0, 9999),
  poleLabel: text(40),
  facts: list(record({ label: text(24), value: required(filledText(16)), unit: text(8) }), { max: 6 }),
});
export type NorvaneTrackIntro = ValueOf<typeof intro>;

/** The operator's words for the set's track intro. */
export const norvaneTrackIntro = optional(intro);

export function readTrackIntroTexts(value: unknown): NorvaneTrackIntro {
  return read(intro, value);
}

/** Whether the words are meant for this track. */
export function trackIntroTextsApply(texts: NorvaneTrackIntro, trackId: number): boolean {
  return texts.trackId === 0 || texts.trackId === trackId;
}

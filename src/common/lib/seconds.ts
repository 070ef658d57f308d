/** Whole units of the last decimal, a half upwards: 12.345 s are 123 tenths. */
export function scaledSeconds(sec: number, decimals: number): number {
  return Math.floor(sec * 10 ** decimals + 0.5);
}

/**
 * A time of 0 or more, rounded first and split afterwards, so that 59.96 s never reads "60.0". Minutes run on past
 * 59; the seconds have exactly the decimals asked for and no leading zero.
 */
export function splitSeconds(sec: number, decimals: number): { minutes: number; seconds: string } {
  const unit = 10 ** decimals;
  const total = scaledSeconds(sec, decimals);
  const minutes = Math.floor(total / (60 * unit));
  return { minutes, seconds: ((total - minutes * 60 * unit) / unit).toFixed(decimals) };
}

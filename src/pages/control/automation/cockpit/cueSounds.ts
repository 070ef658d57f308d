// Short tones that call the operator to the window. Where the browser plays none, the strips are there to be seen.

let shared: AudioContext | null = null;

/** Two rising notes. */
export function playCueChime(): void {
  try {
    shared ??= new AudioContext();
    if (shared.state === 'suspended') void shared.resume().catch(() => {});
    const start = shared.currentTime;
    const { oscillator, gain } = tone(shared, 880);
    oscillator.frequency.setValueAtTime(1174.7, start + 0.12);
    gain.setValueAtTime(0.0001, start);
    gain.exponentialRampToValueAtTime(0.16, start + 0.02);
    gain.exponentialRampToValueAtTime(0.0001, start + 0.34);
    oscillator.start(start);
    oscillator.stop(start + 0.35);
  } catch {
    // A machine without sound.
  }
}

export function playAlertBeep(): void {
  try {
    const context = new AudioContext();
    const start = context.currentTime;
    const { oscillator, gain } = tone(context, 880);
    gain.setValueAtTime(0.12, start);
    gain.exponentialRampToValueAtTime(0.0001, start + 0.5);
    oscillator.onended = () => void context.close().catch(() => {});
    oscillator.start(start);
    oscillator.stop(start + 0.5);
  } catch {
    // A machine without sound.
  }
}

function tone(context: AudioContext, hertz: number) {
  const oscillator = context.createOscillator();
  const volume = context.createGain();
  oscillator.type = 'sine';
  oscillator.frequency.value = hertz;
  oscillator.connect(volume).connect(context.destination);
  return { oscillator, gain: volume.gain };
}

import { windowShare } from '../../core/windows/windowShare.ts';

/** Whether the replay runs only for a clip, and is none of the show. */
export const clipInMaking = windowShare<boolean, never>('qor.clips.making', false);

/** Until the returned function is called. */
export function noteClipInMaking(): () => void {
  const keeper = clipInMaking.keep(() => {});
  keeper.publish(true);
  return () => {
    keeper.publish(false);
    keeper.close();
  };
}

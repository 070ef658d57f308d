import type { Point } from '#common/document/format/style.ts';
import { useAddPicture } from './useAddPicture.ts';

interface KnownPicture {
  readonly dataUrl: string;
  readonly name?: string;
  /** Where it was let go; none for a press. */
  readonly at?: Point | undefined;
}

/** For drawings that have no size of their own. */
const USUAL = { width: 320, height: 180 };

/** Brings a picture into the graphic that was uploaded before. */
export function useAddKnownPicture(): (picture: KnownPicture) => Promise<void> {
  const add = useAddPicture();
  return async ({ dataUrl, name, at }) => {
    const drawn = new Image();
    drawn.src = dataUrl;
    // One that can't be drawn comes in all the same, and can be replaced.
    await drawn.decode().catch(() => {});
    const { naturalWidth: width, naturalHeight: height } = drawn;
    add({
      dataUrl,
      ...(width && height ? { width, height } : USUAL),
      ...(name && { name }),
      ...(at && { at }),
    });
  };
}

import { isWholePicture } from './isWholePicture.ts';

/** Whether pages can draw the file, all of it: names and types say little, and half a picture is drawn as half. */
export async function canShowPicture(file: File): Promise<boolean> {
  const picture = new Image();
  picture.src = URL.createObjectURL(file);
  try {
    await picture.decode();
    return /svg/i.test(file.type) || isWholePicture(await file.arrayBuffer());
  } catch {
    return false;
  } finally {
    URL.revokeObjectURL(picture.src);
  }
}

/*
 * Plays two uploads against each other: decoding of the first file is held back until the second
 * has become the logo, and is then let go. The draft must still hold the second one afterwards.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { show } from '../../../../../tests/setup/show.tsx';
import { createLookEditor } from '../../look/createLookEditor.ts';
import { LookContext } from '../../look/lookEditor.ts';
import { LeagueLogoDrop } from './LeagueLogoDrop.tsx';

async function picture(name: string, width: number): Promise<File> {
  const canvas = new OffscreenCanvas(width, 40);
  canvas.getContext('2d')?.fillRect(0, 0, width, 40);
  return new File([await canvas.convertToBlob()], name, { type: 'image/png' });
}

test('a large logo is seen to be read, and doesn’t replace one that was chosen after it', async () => {
  const large = await picture('large.png', 800);
  let finish = () => {};
  const isRead = new Promise<void>((resolve) => {
    finish = resolve;
  });
  // Taken before the stub is in place, or the stub would end up calling itself.
  const decode = createImageBitmap;
  vi.stubGlobal('createImageBitmap', async (file: File) => {
    if (file.name === large.name) await isRead;
    return decode(file);
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  const editor = createLookEditor({ id: 'cup', name: 'Cup' });
  const { host } = show(
    <LookContext value={editor}>
      <LeagueLogoDrop />
    </LookContext>,
  );
  const logo = () => editor.draft.brand?.leagueLogo;
  const choose = (file: File) =>
    userEvent.upload(host.querySelector('input[type=file]') as HTMLInputElement, file);
  await choose(large);
  // Waits until the first file is being read, so that the second one really overtakes it.
  await expect.poll(() => host.querySelector('[aria-busy=true]')).not.toBeNull();
  await choose(await picture('small.png', 400));
  await expect.poll(logo).toMatch(/^data:/);
  const chosen = logo();
  expect(host.querySelector('[aria-busy=true]')).toBeNull();
  finish();
  // A late result that is rightly dropped leaves no sign to poll for, so a fixed wait gives it
  // time to do harm.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(logo()).toBe(chosen);
});

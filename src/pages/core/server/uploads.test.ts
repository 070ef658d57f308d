/*
 * Runs the upload functions against a stubbed XMLHttpRequest and checks what the operator gets
 * back: the wording of a refusal, or the address of what was stored. serveUploads puts the stub in
 * place, so it has to run before the upload under test; the list it returns fills up as requests
 * are opened. The last table needs no request: it checks warnings worked out from numbers alone.
 */
import { expect, test, vi } from 'vitest';
import { translateIn } from '../texts/translate.ts';
import { classifyUploadVideo } from './classifyUploadVideo.ts';
import { storePicture, uploadMedia, uploadSting } from './uploads.ts';

const t = (key: string, vars = {}) => translateIn('en', key, vars);

/** Answers every request; status 0 is a connection that broke. */
function serveUploads(status: number, body: unknown): string[] {
  const asked: string[] = [];
  vi.stubGlobal(
    'XMLHttpRequest',
    class {
      upload = {};
      status = status;
      /**
       * A string goes out untouched, so '<html>' is an answer that can't be read as JSON.
       */
      responseText = typeof body === 'string' ? body : JSON.stringify(body);
      /**
       * send() calls whatever handler stands here by then, so the answer comes within send()
       * itself and a handler set later would miss it.
       */
      onloadend = () => {};
      open(_method: string, url: string) {
        asked.push(url.replace(/^.*\/api/, ''));
      }
      setRequestHeader() {}
      send() {
        this.onloadend();
      }
    },
  );
  return asked;
}

const film = new File(['film'], 'my film.mp4', { type: 'video/mp4' });
const refusal = (error: string, found = {}) => ({ ok: false, error, found });

// Where the body names no error, as with '<html>' or a 200 without a url, the fallback wording is
// expected; a code without a text of its own, such as sting_news, is shown as it is. 45,060 ms is
// 45.06 s, written as 45.1.
test.each([
  [uploadMedia, 0, '', 'The upload was interrupted. Try again.'],
  [uploadMedia, 413, refusal('file too large'), 'The file is too large. It may have 4 GB at most.'],
  [uploadSting, 413, refusal('sting_size'), 'The file is too large. It may have 200 MB at most.'],
  [uploadMedia, 502, '<html>', 'The upload failed: the file was not taken'],
  [uploadMedia, 200, { ok: true }, 'The upload failed: the file was not taken'],
  [uploadMedia, 400, refusal('unsupported media type'), /Choose an MP4 or WebM video/],
  [uploadSting, 502, '<html>', 'The upload failed: the file was not taken'],
  [uploadSting, 400, refusal('sting_duration', { durationMs: 45_060 }), /lasts 45\.1 seconds/],
  [
    uploadSting,
    400,
    refusal('sting_codec', { container: 'mov', codec: 'apch' }),
    /QuickTime file with ProRes/,
  ],
  [uploadSting, 400, refusal('sting_codec', { container: 'avi', codec: 'DIVX' }), /This kind of video/],
  [uploadSting, 400, refusal('sting_news'), 'The upload failed: sting_news'],
])('the operator reads why a file was refused: %o %i %j', async (upload, status, body, text) => {
  serveUploads(status, body);
  const answer = await upload(film, t);
  // A plain string is made into a pattern too: it only has to occur somewhere in the error.
  expect(answer).toEqual({ ok: false, error: expect.stringMatching(text) });
});

test('a drawing is refused before it is sent', async () => {
  // The stub would accept the file, so the refusal can't come from the answer. The File has no
  // type, only a name with its ending in capitals.
  const asked = serveUploads(200, { ok: true, url: '/x' });
  expect(await uploadMedia(new File(['<svg/>'], 'Logo.SVG'), t)).toMatchObject({ ok: false });
  expect(asked).toEqual([]);
});

test('what was stored is known by its address', async () => {
  const url = '/assets/bumper/a';
  // Each upload gets this same body and picks its own fields: uploadMedia makes the notice of
  // inUse and savedAs, uploadSting takes info.durationMs.
  const asked = serveUploads(200, {
    ok: true,
    url,
    diskFreeBytes: 7,
    info: { durationMs: 900 },
    inUse: 'a.mp4',
    savedAs: 'a-2.mp4',
  });
  const notice = 'a.mp4 is on air now, so yours is stored as a-2.mp4.';
  expect(await uploadMedia(film, t)).toEqual({ ok: true, url, diskFreeBytes: 7, notice });
  expect(await uploadSting(film, t)).toEqual({ ok: true, url, diskFreeBytes: 7, durationMs: 900 });
  let isWhole = true;
  vi.stubGlobal(
    'Image',
    class {
      /**
       * Looks at isWhole when it is called, so changing the variable later is enough to break the
       * next picture.
       */
      decode = () => (isWhole ? Promise.resolve() : Promise.reject(new Error('broken')));
    },
  );
  const logo = new File(['<svg/>'], 'logo.svg', { type: 'image/svg+xml' });
  expect(await storePicture('bumper', logo)).toEqual({ ok: true, url });
  // It is never sent.
  isWhole = false;
  expect(await storePicture('bumper', logo)).toMatchObject({ ok: false, error: 'unreadable' });
  expect(asked).toEqual([
    '/bumper/upload/my%20film.mp4',
    '/bumper/upload/my%20film.mp4?role=sting',
    '/bumper/upload/picture?hash=1',
  ]);
});

// 900e6 bytes in 60 s are 7.2e9 bits, so 120 Mbit/s; 1.1e9 bytes in 600 s come to 14.7. Without a
// duration there is no rate, and 900e6 bytes are not heavy by themselves.
test.each([
  [
    { bytes: 900e6, durationMs: 60_000 },
    { heavy: true, lowDisk: false, mbps: 120 },
  ],
  [
    { bytes: 1.1e9, durationMs: 600_000 },
    { heavy: true, lowDisk: false, mbps: 14.7 },
  ],
  [
    { bytes: 900e6, freeBytesAfter: 9e9 },
    { heavy: false, lowDisk: true, mbps: null },
  ],
])('%j weighs on the show: %j', (video, warnings) => {
  expect(classifyUploadVideo(video)).toEqual(warnings);
});

// Records of single incidents that developers of the incident detection collect.
import { extname } from 'node:path';
import { captureUploadPath } from '#common/domain/localPaths.ts';
import { pruneFiles } from '../../lib/folderFiles.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import type { Route } from '../contracts.ts';
import { readBody } from '../http.ts';
import { safeFileName } from './bumperMedia.ts';
import { pathInside } from './files.ts';
import { type Reply, refuse, succeed } from './replies.ts';
import { sendUploadReply } from './uploadToFile.ts';

/** Half a minute of 60 cars. */
const MAX_BYTES = 16 * 1024 * 1024;
/**
 * The number of files handed to `pruneFiles` after each stored capture.
 */
const KEPT = 200;

/**
 * The name is the rest of the path. The pattern also matches nothing at all or several segments,
 * so `storeIncidentCapture` has to settle what the file is called.
 */
export function incidentCaptureRoutes(folder: string): Route[] {
  return [
    {
      method: 'POST',
      path: `${captureUploadPath('')}:name(.*)`,
      async handle({ request, response, params }) {
        // `receive` returns each outcome as a value, so the reply is sent in one place.
        const { status, body } = await receive();
        sendUploadReply(request, response, status, body);

        async function receive(): Promise<Reply> {
          const sent = await readBody(request, MAX_BYTES);
          if (!sent.ok) {
            return sent.error === 'too_large'
              ? refuse(413, 'capture too large')
              : refuse(400, 'upload error');
          }
          // Parsing is only a test: the bytes are stored as they came, not written anew from the
          // parsed value.
          if (!isJson(sent.bytes)) return refuse(400, 'invalid json');
          try {
            // Null stands for a name that leads out of the folder and gives 403; a write that
            // throws gives 500.
            const file = await storeIncidentCapture(folder, params.name ?? '', sent.bytes);
            return file === null ? refuse(403, 'forbidden') : succeed({ file });
          } catch {
            return refuse(500, 'write error');
          }
        }
      },
    },
  ];
}

/** The name that the file got; null for one that leads elsewhere. */
export async function storeIncidentCapture(
  folder: string,
  wanted: string,
  bytes: Buffer,
): Promise<string | null> {
  // The ending is compared without regard to case: an `asked` of 'a.JSON' stays, 'a' becomes
  // 'a.json' and 'a.txt' becomes 'a.txt.json'.
  const asked = safeFileName(wanted);
  const name = extname(asked).toLowerCase() === '.json' ? asked : `${asked}.json`;
  const path = pathInside(folder, name);
  if (!path) return null;
  // A failed write throws before the pruning, so no old capture goes for one that wasn't stored.
  await writeFileAtomic(path, bytes);
  // The capture is safe; old ones that stay for now go with the next.
  await pruneFiles(folder, '', KEPT).catch(() => {});
  // This may differ from the wanted name, so the sender learns it from the reply.
  return name;
}

/**
 * Any JSON value passes, even `null` or a bare number; an empty body doesn't, as `JSON.parse`
 * throws on it.
 */
function isJson(bytes: Buffer): boolean {
  try {
    JSON.parse(bytes.toString('utf8'));
    return true;
  } catch {
    return false;
  }
}

import { accessKeyHeader } from './accessKey.ts';
import { overlayBaseUrl } from './serverAddress.ts';

/** In bytes. */
export interface UploadProgress {
  readonly sent: number;
  readonly total: number;
}

export interface UploadAnswer {
  /** 0 when the connection failed. */
  readonly status: number;
  /** Null for an answer that is no JSON. */
  readonly json: unknown;
}

/** Sends a file as it is and never fails. `fetch` can't tell how far an upload is. */
export function postUpload(
  path: string,
  file: File,
  onProgress?: (progress: UploadProgress) => void,
): Promise<UploadAnswer> {
  return new Promise((resolve) => {
    const request = new XMLHttpRequest();
    request.open('POST', overlayBaseUrl() + path);
    for (const [name, value] of Object.entries(accessKeyHeader())) request.setRequestHeader(name, value);
    if (onProgress) {
      request.upload.onprogress = ({ loaded, total, lengthComputable }) =>
        onProgress({ sent: loaded, total: lengthComputable ? total : file.size });
    }
    // Comes last, whatever happened.
    request.onloadend = () => resolve({ status: request.status, json: parseJson(request.responseText) });
    request.send(file);
  });
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

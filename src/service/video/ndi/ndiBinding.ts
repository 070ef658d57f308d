/*
 * Loads the optional NDI module and describes the parts of it that are used. A failed load comes
 * back as a value, with a status and a short detail, so a caller has to check which of the two it
 * got; a binding is the one with send().
 */
import { createRequire } from 'node:module';
import type { NdiStatus } from '#common/domain/bridge/video.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import { NDI_MODULE } from './constants.ts';

export interface NdiVideoFrame {
  readonly xres: number;
  readonly yres: number;
  readonly frameRateN: number;
  readonly frameRateD: number;
  readonly fourCC: number;
  readonly pictureAspectRatio: number;
  readonly frameFormatType: number;
  readonly lineStrideBytes: number;
  readonly data: Uint8Array;
}

export interface NdiSender {
  /** Settles when the frame has been taken. */
  video(frame: NdiVideoFrame): Promise<unknown>;
  /** How many receive it. */
  connections(): number;
  destroy(): unknown;
}

export interface NdiBinding {
  send(options: { name: string; clockVideo: boolean; clockAudio: boolean }): Promise<NdiSender> | NdiSender;
}

export interface NdiFailure {
  readonly status: NdiStatus['status'];
  readonly detail: string;
}

const DETAIL_LENGTH = 300;

/**
 * ES modules have no require of their own, so one is made for this place. Another loader can be
 * passed in.
 */
export function loadNdiBinding(load = createRequire(import.meta.url)): NdiBinding | NdiFailure {
  try {
    const binding: Partial<NdiBinding> | null = load(NDI_MODULE);
    if (typeof binding?.send === 'function') return binding as NdiBinding;
    return failure('native-addon-missing', 'the NDI binding loaded but has no send()');
  } catch (error) {
    // Only a message that names this very module counts as absent. If the module is there but
    // something it requires isn't, the status is 'ndi-runtime-missing'.
    return failure(isAbsent(error) ? 'native-addon-missing' : 'ndi-runtime-missing', error);
  }
}

/**
 * Takes a text as well as a caught error, and cuts long messages to 300 characters.
 */
export function failure(status: NdiFailure['status'], reason: unknown): NdiFailure {
  return { status, detail: messageOf(reason).slice(0, DETAIL_LENGTH) };
}

/** The module itself, not something that it needs. */
function isAbsent(error: unknown): boolean {
  return messageOf(error).startsWith(`Cannot find module '${NDI_MODULE}'`);
}

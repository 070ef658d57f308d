// Bounds and times of the link between two machines.

/** Where senders are heard; a group that stays within the site. */
export const DISCOVERY_PORT = 7875;
export const DISCOVERY_GROUP = '239.255.78.74';

export const LINK_PATH = '/link';
export const CAR_PATH = '/link/car';
export const HEADSHOT_PATH = '/link/headshot';
export const DESIGN_PATH = '/link/design';
export const MEDIA_PATH = '/link/media';
/** Raised when either end would misread the other. */
export const LINK_PROTOCOL = 1;

export const BEACON_MS = 2000;
/** Three packets may be lost. */
export const SENDER_EXPIRY_MS = 7000;
export const SWEEP_MS = 1000;

export const MAX_MESSAGE_BYTES = 4 * 1024 * 1024;
/** Of an operator state that is sent in several messages. */
export const PIECE_BYTES = 1024 * 1024;
/** A receiver with more than this on its way gets only the latest of what it missed. */
export const SOFT_CAP_BYTES = 1024 * 1024;
/** Above all that a new receiver gets at once, or it would be dropped again and again. */
export const HARD_CAP_BYTES = 16 * 1024 * 1024;

export const HANDSHAKE_MS = 8000;
export const PING_MS = 2000;
/** Either end says something more often. After a pulled cable the system itself would wait for minutes. */
export const SILENCE_MS = 6000;
/** Viewers see a picture that stands still until the sender is back. */
export const RECONNECT_MS = { first: 1000, most: 4000 } as const;

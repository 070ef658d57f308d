/** By its codes, or its bare status where it gives none. */
const codes = {
  signedOut: ['NOT_SIGNED_IN', 'UNAUTHENTICATED', '401'],
  forbidden: ['FORBIDDEN', '403'],
  gone: ['NOT_FOUND', '404'],
  busy: ['RATE_LIMITED', '429'],
  offline: ['OFFLINE', 'unreachable', 'timeout'],
} as const;

export type HostedFailure = keyof typeof codes;

const kinds = Object.keys(codes) as HostedFailure[];

/** Why the hosted service did nothing, by the code that its error begins with; null for what only one feature knows. */
export function hostedFailure(error: string): HostedFailure | null {
  const [code] = /^\w+/.exec(error) ?? [];
  return kinds.find((kind) => codes[kind].some((known) => known === code)) ?? null;
}

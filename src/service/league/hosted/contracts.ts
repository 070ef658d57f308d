// How the service asks the hosted backend, for everybody who does.
export type HostedReply<Body = Readonly<Record<string, unknown>>> =
  | { ok: true; body: Body }
  | {
      ok: false;
      /** The backend's code, else the status as text; "NOT_SIGNED_IN", "timeout", "unreachable", "bad response". */
      error: string;
      message?: string;
      /** Null when no answer came. */
      status: number | null;
      retryAfterMs?: number;
      /** What else the refusal tells. */
      body?: Readonly<Record<string, unknown>>;
    };

export interface CallOptions {
  /** The token goes into the header instead of the body. */
  bearer?: boolean;
  /** Asks without a token when nobody is signed in. */
  open?: boolean;
  timeoutMs?: number;
}

export interface HostedBackend {
  /** All data is made up: nothing is sent, and whoever would ask makes up the answer. */
  readonly mock: boolean;
  /** Runs a function of the backend for the operator. Never rejects. */
  call(name: string, body: object, options?: CallOptions): Promise<HostedReply>;
  /** The same for a function that may answer any JSON value. */
  ask(name: string, body: object, options?: CallOptions): Promise<HostedReply<unknown>>;
}

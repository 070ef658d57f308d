// Messages of the tool server: JSON-RPC 2.0 over HTTP.

export interface RpcReply {
  status: number;
  /** None: a notification needs no answer. */
  body?: object;
}

const rpcErrors = {
  parse: -32700,
  request: -32600,
  method: -32601,
  params: -32602,
  internal: -32603,
  rate: -32029,
  session: -32001,
} as const;

export function rpcResult(id: unknown, result: object): RpcReply {
  return { status: 200, body: { jsonrpc: '2.0', id, result } };
}

export function rpcError(
  id: unknown,
  code: keyof typeof rpcErrors,
  message: string,
  data?: object,
): RpcReply {
  const error = { code: rpcErrors[code], message, ...(data && { data }) };
  return { status: 200, body: { jsonrpc: '2.0', id: id ?? null, error } };
}

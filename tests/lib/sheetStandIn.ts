// The web app of a league's spreadsheet on this machine: for tests, and for trying the system by hand.
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { type Cells, spreadsheet } from './spreadsheet.ts';

export interface SheetStandIn {
  readonly url: string;
  readonly tabs: Record<string, Cells>;
  /** The actions that were asked for. */
  readonly asked: string[];
  /** While it is set, this is what everybody gets. */
  answer: string | null;
  /** It does what this action asks for, but its answer is lost on the way. */
  lost: string | null;
  stop(): Promise<void>;
}

export async function startSheetStandIn(tabs: Record<string, Cells>, port = 0): Promise<SheetStandIn> {
  const book = spreadsheet(tabs);
  const server = createServer(async (request, response) => {
    const { searchParams } = new URL(request.url ?? '', 'http://sheet');
    const body = request.method === 'POST' ? JSON.parse(await text(request)) : null;
    const question = body ?? Object.fromEntries(searchParams);
    standIn.asked.push(question.action);
    const answer =
      standIn.answer ?? JSON.stringify(body ? book.post(question) : book.get({ token: '', ...question }));
    if (question.action === standIn.lost) return void response.destroy();
    response.setHeader('content-type', 'application/json');
    response.end(answer);
  });
  await once(server.listen(port, '127.0.0.1'), 'listening');
  const standIn: SheetStandIn = {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}/exec`,
    ...{ tabs, asked: [], answer: null, lost: null },
    async stop() {
      server.closeAllConnections();
      await new Promise((done) => server.close(done));
    },
  };
  return standIn;
}

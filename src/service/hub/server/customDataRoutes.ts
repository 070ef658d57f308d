// The operator's own tables.
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { DataScopeStores } from '../../document/store/createDataScopeStores.ts';
import type { CustomDataStore } from '../../document/store/openCustomDataStore.ts';
import type { Route } from '../contracts.ts';
import { readJsonBody, sendJson } from '../http.ts';
import { storeStatus } from './mediaLibraryRoutes.ts';
import { getJson, type Reply, refuse } from './replies.ts';

export interface CustomDataRouteOptions {
  /**
   * Undefined when the tables couldn't be opened; each request then answers 503.
   */
  leagues: Pick<DataScopeStores, 'customData' | 'customDataFor' | 'active'> | undefined;
  noteFeatureUsed(feature: string): void;
}

export function customDataRoutes({ leagues, noteFeatureUsed }: CustomDataRouteOptions): Route[] {
  const path = '/api/editor/custom-data';

  // Finds the league's store and adds the league's id to the answer, so that the caller knows
  // which one was read or changed. Refusals made here have no `scope`.
  async function withStore(
    query: URLSearchParams,
    answer: (store: CustomDataStore) => Reply | Promise<Reply>,
  ): Promise<Reply> {
    if (!leagues) return refuse(503, 'store_unavailable');
    // Another league may go live while the answer is made: it is about the one that was meant.
    const scope = query.get('scope') || leagues.active();
    const store = await leagues.customDataFor(scope);
    if (!store) return refuse(400, 'invalid_scope');
    const { status, body } = await answer(store);
    return { status, body: { ...body, scope } };
  }

  // Hands the action to the store unchecked by the route: the store decides what is a valid
  // action, and its result becomes the body.
  async function change(store: CustomDataStore, action: unknown): Promise<Reply> {
    const result = await store.apply(action);
    // Features are noted for a commit that succeeded. Staged tables aren't on air yet and may
    // never be.
    if (result.ok && isRecord(action) && action.type === 'commit') {
      noteFeatureUsed('custom_data');
      const fields = result.state.live.collections.flatMap((collection) => collection.fields);
      // Noted once per commit, however many fields are calculated; one in any live table is
      // enough.
      if (fields.some(({ calculation }) => calculation !== undefined)) noteFeatureUsed('calculated_fields');
    }
    return { status: storeStatus(result), body: result };
  }

  return [
    getJson(path, (query) =>
      withStore(query, (store) => {
        const result = store.get();
        // The result goes out whole in both cases, so a failed read carries the store's own error
        // with the 503.
        return { status: result.ok ? 200 : 503, body: result };
      }),
    ),
    {
      method: 'POST',
      path,
      async handle({ request, response, url }) {
        // The body is read before the store is looked up, so a broken body answers 422 even when
        // the league is invalid as well.
        const action = await readJsonBody(request, customDataLimits.storeBytes);
        // Asked only now: another league may have gone on air while the tables came in.
        const { status, body } = action.ok
          ? await withStore(url.searchParams, (store) => change(store, action.value))
          : refuse(422, action.error === 'too_large' ? 'data_too_large' : action.error);
        sendJson(response, status, body);
      },
    },
  ];
}

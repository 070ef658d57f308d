/*
 * Polls the feeds of the league being edited and hands them out with ways to reload them and to
 * send a change. Good answers go through take, which replaces the state and loads the tables anew
 * once a feed has succeeded later than the time kept in seen. A change of league starts over with
 * neither feeds nor a remembered time.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import type { DataFeedAction, TableFeeds } from '#common/document/data/dataFeeds.ts';
import { editorApi } from '../../api/editorApi.ts';
import type { Answer } from '../../api/requests.ts';
import { loadCustomData, useCustomData } from '../../data/customData.ts';

/** How feeds are getting on is asked again while somebody looks. */
const POLL_MS = 5000;

type State = { readonly feeds: TableFeeds | null; readonly hasFailed: boolean };

/** The feeds of the league whose tables are edited. What they bring in comes into the sheet by itself. */
export function useTableFeeds() {
  const league = useCustomData((state) => state.league);
  const [state, setState] = useState<State>({ feeds: null, hasFailed: false });
  const seen = useRef<number | null>(null);

  const take = useCallback((answer: Answer<{ feeds: TableFeeds }>) => {
    if (!answer.ok) {
      // The feeds known last stay on show beside the failure.
      setState((before) => ({ ...before, hasFailed: true }));
      return;
    }
    setState({ feeds: answer.feeds, hasFailed: false });
    const filled = Object.values(answer.feeds).flatMap(({ status }) =>
      status.lastReview?.staged && status.lastSuccessAt ? [status.lastSuccessAt] : [],
    );
    const latest = Math.max(0, ...filled);
    // What it had brought before stands in the sheet already.
    if (seen.current !== null && latest > seen.current) void loadCustomData();
    // The first answer only sets the mark: with seen null and latest 500 nothing is loaded, but
    // 800 later on does load. The mark never goes down.
    seen.current = Math.max(latest, seen.current ?? 0);
  }, []);

  useEffect(() => {
    if (league === null) return;
    // An answer still under way when the league changes must not fill the state of the next one.
    let isGone = false;
    setState({ feeds: null, hasFailed: false });
    seen.current = null;
    const ask = () => editorApi.getDataFeeds(league).then((answer) => !isGone && take(answer));
    void ask();
    const timer = setInterval(() => void ask(), POLL_MS);
    return () => {
      isGone = true;
      clearInterval(timer);
    };
  }, [league, take]);

  return {
    ...state,
    async reload() {
      take(await editorApi.getDataFeeds(league ?? undefined));
    },
    async send(action: DataFeedAction) {
      const answer = await editorApi.updateDataFeeds(action, league ?? undefined);
      if (answer.ok) take(answer);
      return answer;
    },
  };
}

export type Feeds = ReturnType<typeof useTableFeeds>;

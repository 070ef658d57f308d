import { StreamTonightSwitch } from '../../control/shell/account/StreamTonight.tsx';
import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { useLeagues } from './useLeagues.ts';
import { useSetupLoader } from './useSetupLoader.tsx';

/** Hands the show over to another league, with its look, drivers and standings. */
export function TonightSwitch() {
  const { entries, liveId, activeScope, refresh } = useLeagues();
  const { load, dialog } = useSetupLoader();
  // The show is another machine's, with the league that is chosen there.
  const isLinked = useDataLink() !== null;
  if (isLinked) return null;
  return (
    <>
      <StreamTonightSwitch
        leagues={entries.map(({ league: { id, name } }) => ({ id, name, isLive: id === liveId }))}
        dataOf={entries.find(({ league }) => league.dataScope === activeScope)?.league.name}
        onSwitch={async (id) => {
          const entry = entries.find(({ league }) => league.id === id);
          return entry !== undefined && (await load(entry.profileName)) !== 'failed';
        }}
        onRefresh={() => void refresh()}
      />
      {dialog}
    </>
  );
}

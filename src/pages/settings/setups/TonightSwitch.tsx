import { StreamTonightSwitch } from '../../control/shell/account/StreamTonight.tsx';
import { useLeagues } from './useLeagues.ts';
import { useSetupLoader } from './useSetupLoader.tsx';

/** Hands the show over to another league, with its look, drivers and standings. */
export function TonightSwitch() {
  const { entries, liveId, activeScope, refresh } = useLeagues();
  const { load, dialog } = useSetupLoader();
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

import { useEffect, useState } from 'react';
import { lazyPage } from '../../../../core/page/lazyPage.ts';
import { Loading } from '../../../../core/ui/Empty.tsx';
import { useReadOnly } from '../../../graphic/ReadOnly.tsx';
import { place } from '../../../state/intent.ts';
import { Home } from '../../home/Home.tsx';
import { useSetupProgress } from './progress.ts';

const loadSetup = () => import('./Setup.tsx').then((m) => m.Setup);

/** The first page. The set-up takes its place while it is on: also in a new window, but not for who comes back to the page. */
export function HomeOrSetup({ query }: { query: string }) {
  const isReadOnly = useReadOnly();
  const [progress, set] = useSetupProgress();
  const isOn = progress.state === 'open' || progress.state === 'published';
  const [wasLeft, setLeft] = useState(
    () => isOn && (place.get().visit > 0 || progress.state === 'published'),
  );
  useEffect(() => {
    if (!wasLeft) return;
    set({ ...progress, state: progress.state === 'published' ? 'done' : 'left' });
    setLeft(false);
  }, [wasLeft, progress, set]);
  if (!isOn || wasLeft || isReadOnly) return <Home query={query} />;
  const Setup = lazyPage(loadSetup, Loading);
  return <Setup />;
}

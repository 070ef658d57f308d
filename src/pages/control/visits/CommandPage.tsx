/*
 * Reads a command from the page's hash, shows what it would do and sends it only when the button
 * is pressed. The catalogue is fetched on the side, merely to give the command a readable name;
 * until it arrives, or if it never does, the raw words of the address stand there instead. The
 * state then follows the answer to the request, from asking through running to done or one of two
 * failures.
 */
import { useEffect, useState } from 'react';
import type { ControlEntry } from '#common/domain/control/controlCatalogue.ts';
import { accessKeyHeader } from '../../core/server/accessKey.ts';
import { commandLabel } from '../../core/texts/commandLabel.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { commandOf, readVisit } from './readVisit.ts';
import './visitTexts.ts';
import '../../core/page/notice.css';

/** Somebody has opened the address of a command, perhaps by a link that another one sent: it runs only on a press. */
export function CommandPage() {
  const t = useTranslate();
  // Read once, on the first render, so what is shown and what a press sends come from the same
  // visit.
  const [visit] = useState(() => readVisit(location.hash));
  const [commands, setCommands] = useState<readonly ControlEntry[]>([]);
  const [state, setState] = useState<'asks' | 'runs' | 'done' | 'failed' | 'noWindow'>('asks');
  useEffect(() => {
    fetch('/api/control/commands')
      .then((response) => response.json())
      // Without their names the address tells what it does.
      .then(
        (answer: { commands: ControlEntry[] }) => setCommands(answer.commands),
        () => {},
      );
  }, []);
  // This has to stay below the hooks, which must run in the same order on each render.
  if (!visit) return <Notice title={t('control.visit.unknown')} />;

  const run = async () => {
    setState('runs');
    // A request that gets no answer counts as status 0 and so ends as a plain failure; run never
    // rejects, which lets the button ignore its promise.
    const status = await fetch(visit.address, { headers: accessKeyHeader() }).then(
      (answer) => answer.status,
      () => 0,
    );
    // After either failure the button is enabled again for another try; after success it is gone.
    if (status === 200) setState('done');
    else setState(status === 503 ? 'noWindow' : 'failed');
  };
  const command = commandOf(visit, commands);
  // The chat line is taken out so that it can stand first and without its key, with the other
  // parameters after it as key=value.
  const { line, ...details } = visit.params;
  const isChat = visit.action === 'chat-send' && line !== undefined;
  // What comes with a line counts as well: it can put a penalty on air.
  const words = isChat ? [line, ...Object.entries(details).map((pair) => pair.join('='))] : [visit.words];
  return (
    <Notice
      title={command ? commandLabel(command, t) : t(isChat ? 'control.visit.chat' : 'control.visit.title')}
    >
      {!command && words.map((text) => <code key={text}>{text}</code>)}
      <p>{t('control.visit.why')}</p>
      {state === 'done' ? (
        <p role="status">{t('control.visit.done')}</p>
      ) : (
        <button type="button" disabled={state === 'runs'} onClick={() => void run()}>
          {t('control.visit.run')}
        </button>
      )}
      {(state === 'failed' || state === 'noWindow') && <p role="alert">{t(`control.visit.${state}`)}</p>}
    </Notice>
  );
}

function Notice({ title, children }: { title: string; children?: React.ReactNode }) {
  return (
    <main className="page-notice">
      <h1>{title}</h1>
      {children}
    </main>
  );
}

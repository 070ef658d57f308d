/*
 * Reads the stored network link of one simulator and writes each entered field back as a patch of
 * its own. What the bridge answers replaces the link on screen, so the fields show what was stored
 * and not merely what was typed. The passwords themselves don't come back: the link only says
 * whether there is one, and the live session tells whether the simulator took it. That verdict
 * appears as the placeholder of an empty field.
 */
import equal from 'fast-deep-equal';
import { useEffect, useState } from 'react';
import type { ShownSimulatorLink } from '#common/domain/bridge/simulator.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { SimulatorLink } from '#common/domain/settings.ts';
import type { LinkedSim } from '#common/domain/simulators.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import '../settingsTexts.ts';

type Answer = 'stored' | 'accepted' | 'refused';
type Answers = Readonly<Record<'password' | 'commandPassword', Answer>>;
/** It isn't there, or another one is read. */
const unheard: Answers = { password: 'stored', commandPassword: 'stored' };

/** What the simulator says to the passwords. */
function answersOf({ health, source, sim, capabilities }: SessionPayload, asked: LinkedSim): Answers {
  // Comes before the connection check, because a refusal counts whatever the status is. It speaks
  // of the first password only, so the command password stays at `stored`.
  if (health?.refused) return { ...unheard, password: 'refused' };
  // Demo data, or a session of another simulator, says nothing about the passwords entered here.
  if (health?.status !== 'connected' || source === 'mock' || sim !== asked) return unheard;
  // Being connected proves the first password. The second shows only in what it permits: connected
  // without camera control gives `accepted` and `refused`.
  return { password: 'accepted', commandPassword: capabilities?.cameraControl ? 'accepted' : 'refused' };
}

/** Where the simulator is found over the network. What is entered counts at once. */
export function SimulatorLinkFields({ sim }: { sim: LinkedSim }) {
  const t = useTranslate();
  const { getSimulatorLink, setSimulatorLink } = getBridge();
  const [link, setLink] = useState<ShownSimulatorLink | null>(null);
  const [hasFailed, setFailed] = useState(false);
  // `answersOf` may build a new object for each session message; comparing by content keeps equal
  // answers from counting as a change.
  const answers = useTopic('session', (session) => answersOf(session, sim), equal) ?? unheard;
  useEffect(() => {
    getSimulatorLink?.(sim).then(setLink, () => setFailed(true));
  }, [getSimulatorLink, sim]);
  // Until the link is read there is nothing to edit: a failed read shows the message alone, a
  // pending one shows nothing.
  if (!link || !setSimulatorLink)
    return hasFailed ? <Message>{t('control.settings.notStored')}</Message> : null;

  const store = async (patch: Partial<SimulatorLink>) => {
    setFailed(false);
    // A rejection becomes null, so the last known link stays on screen with the message below it,
    // and the field that committed gets false.
    const stored = await setSimulatorLink(sim, patch).catch(() => null);
    if (stored) setLink(stored);
    else setFailed(true);
    return stored !== null;
  };
  // The value is fixed to empty, since the stored password isn't known here. The key beside it
  // forgets the password by storing an empty text, and is there only when one is stored.
  const password = (field: keyof typeof answers, isStored: boolean, label: string) => (
    <TextField
      label={label}
      type="password"
      autoComplete="off"
      value=""
      placeholder={isStored ? t(`control.settings.sim.link.${answers[field]}`) : ''}
      onCommit={(text) => store({ [field]: text })}
    >
      {isStored && (
        <button
          type="button"
          className="ui-well-key"
          aria-label={t('control.settings.sim.link.forget')}
          title={t('control.settings.sim.link.forget')}
          onClick={() => void store({ [field]: '' })}
        >
          <Icon name="x" />
        </button>
      )}
    </TextField>
  );
  return (
    <>
      <Line
        size="l"
        label={t('control.settings.sim.link.host')}
        hint={t('control.settings.sim.link.hostHint')}
      >
        <TextField value={link.host} onCommit={(host) => store({ host })} />
      </Line>
      <Line size="l" label={t('control.settings.sim.link.port')}>
        <NumberField value={link.port} min={1} max={65535} onCommit={(port) => store({ port })} />
      </Line>
      {sim === 'acc' && (
        <>
          <Line size="l" label={t('control.settings.sim.link.password')}>
            {password('password', link.hasPassword, t('control.settings.sim.link.password'))}
          </Line>
          <Line
            size="l"
            label={t('control.settings.sim.link.command')}
            hint={t('control.settings.sim.link.commandHint')}
          >
            {password('commandPassword', link.hasCommandPassword, t('control.settings.sim.link.command'))}
          </Line>
        </>
      )}
      {hasFailed && <Message>{t('control.settings.notStored')}</Message>}
    </>
  );
}

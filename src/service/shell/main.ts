// Where the service starts: settles whether it may, and on which profile, before anything else of the system loads.
import { homedir, tmpdir } from 'node:os';
import { foldersIn, prepareProfile, systemFolders } from '../lib/folders.ts';
import { HeldFile } from '../lib/readAtStart.ts';
import { chooseServerPort, isPortInUse } from '../lib/serverPort.ts';
import { dataLinkEnvSettings } from '../relay/datalink/linkEnvSettings.ts';
import { lockInstance } from './instanceLock.ts';
import { decideProfile, HELD_CODE, isPackaged, refuseStart } from './profileGuard.ts';
import { STOP_SIGNALS } from './quit.ts';
import { wipeIfAsked } from './wipe.ts';

const packaged = isPackaged();
/**
 * Anything can be thrown, so a value that is no Error is shown as a string. A packaged build shows
 * the message alone, a run from source the stack where there is one.
 */
const failStart = (error: unknown) => {
  const { stack = undefined, message = String(error) } = error instanceof Error ? error : {};
  refuseStart(`startup error: ${(!packaged && stack) || message}`);
};
process.on('uncaughtException', failStart);
// Until the services run there is nothing to save, and what was started already ends with this process.
const stopStart = () => process.exit();
for (const signal of STOP_SIGNALS) process.on(signal, stopStart);

const { appData, profile } = systemFolders(process.env, homedir());
const decision = decideProfile({
  packaged,
  env: process.env,
  temporaryFolder: tmpdir(),
  profileFolder: profile,
  appDataFolder: appData,
});
// refuseStart does not come back, so after this line the decision is either test or real.
if (decision.kind === 'refused') refuseStart(decision.message);
if (decision.kind === 'real' && decision.warning) console.error(`WARNING: ${decision.warning}`);
const folders = foldersIn(decision.kind === 'test' ? decision.userData : profile);
const unwritable = await prepareProfile(folders.userData);
if (unwritable) refuseStart(unwritable);

/**
 * The lock is held before there is a window to show. A second start that asks in the meantime
 * waits on this promise and is served once compose is done.
 */
const started = Promise.withResolvers<{ focus(): void }>();
/**
 * Has to come before the wipe and the port check: a second start must end here, not remove files
 * of the running instance or complain about the port that instance uses.
 */
const lock = await lockInstance(folders.userData, () => void started.promise.then(({ focus }) => focus()));
if (!lock) {
  console.log('QOR-TV is running already. Its control window comes to the front, where it has one.');
  if (process.env.QOR_NEW_BUILD) console.log('It is still the older version: close it and start again.');
  process.exit(0);
}

// Runs with the lock held and before compose, so that the services of this start do not have the
// files open yet.
await wipeIfAsked(folders).catch((error: Error) =>
  refuseStart(
    `files that are to be removed are still in use (${error.message}). Close all its windows, then start QOR-TV again.`,
  ),
);

const { port, linkEnv } = choosePorts();
// An early check, for a clear answer before the services load. Another program can still take the
// port after it; explain then meets EADDRINUSE.
if (await isPortInUse(port)) refusePort();

/**
 * Loaded this late so that a start that is refused or hands over never pays for it.
 */
const { compose } = await import('./compose.ts');
// explain refuses or throws and never returns, so the promise only gets a finished service.
started.resolve(await compose({ packaged, folders, port, linkEnv, lock }).catch(explain));
// The handlers of the start stay until compose has finished, since up to then a failure or a stop
// signal should simply end the process.
process.off('uncaughtException', failStart);
for (const signal of STOP_SIGNALS) process.off(signal, stopStart);

/**
 * Both calls can throw over a setting. That is for the operator to correct, so only the message is
 * shown, never a stack.
 */
function choosePorts() {
  try {
    const { port } = chooseServerPort(process.env, packaged);
    return { port, linkEnv: dataLinkEnvSettings(process.env, packaged, port) };
  } catch (error) {
    return refuseStart((error as Error).message);
  }
}

/**
 * The advice about a second port and profile is left out of a packaged build, which ignores
 * QOR_QA_PROFILE_DIR.
 */
function refusePort(): never {
  const advice = 'Set QOR_PORT (7880+) and QOR_QA_PROFILE_DIR to run this build beside it.';
  const help =
    'For your own data close the program that uses it, or QOR-TV if it runs already, and start again.';
  return refuseStart(`port ${port} is already in use.${packaged ? '' : ` ${advice}`} ${help}`);
}

/**
 * Turns the failures of compose that an operator can do something about into a refusal with
 * advice, and throws all others on unchanged.
 */
function explain(error: NodeJS.ErrnoException): never {
  if (error instanceof HeldFile) refuseStart(error.message, HELD_CODE);
  // Another program was faster.
  if (error.code === 'EADDRINUSE') refusePort();
  if (error.code === 'EACCES') {
    refuseStart(
      `Windows keeps port ${port} for itself or another program. Set QOR_PORT (7880+) and QOR_QA_PROFILE_DIR.`,
    );
  }
  if (error.code === 'EADDRNOTAVAIL') {
    refuseStart(`QOR_BIND must be an address of this machine (got "${process.env.QOR_BIND}").`);
  }
  throw error;
}

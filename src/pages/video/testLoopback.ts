/*
 * Connects two peers within this page, using only loopback candidates from the offering side, and
 * answers true if a data channel opens in time. Offer and answer are handed over directly, without
 * a server. A timeout or any error in the exchange counts as false.
 */
import { isLoopbackCandidate, keepLoopbackCandidates, stripCandidates } from '#common/domain/localCams.ts';
import { SELF_TEST_MS } from './constants.ts';
import { within } from './openQueue.ts';

/** Whether two pages of this machine can reach each other without the network: then no picture leaves it. */
export async function testLoopback(): Promise<boolean> {
  const from = new RTCPeerConnection({ iceServers: [] });
  const to = new RTCPeerConnection({ iceServers: [] });
  try {
    const channel = from.createDataChannel('qor-localcam-selftest');
    const opened = new Promise<true>((resolve) => {
      channel.onopen = () => resolve(true);
    });
    const candidates: RTCIceCandidate[] = [];
    // Candidates can turn up before `to` has its remote description, when adding them would fail.
    // They are collected until then and passed on directly afterwards.
    let isReady = false;
    const pass = (candidate: RTCIceCandidate) => void to.addIceCandidate(candidate).catch(() => {});
    from.onicecandidate = ({ candidate }) => {
      if (!candidate || !isLoopbackCandidate(candidate.candidate)) return;
      if (isReady) pass(candidate);
      else candidates.push(candidate);
    };
    await from.setLocalDescription(await from.createOffer());
    await to.setRemoteDescription({
      type: 'offer',
      sdp: keepLoopbackCandidates(from.localDescription?.sdp ?? ''),
    });
    isReady = true;
    for (const candidate of candidates) pass(candidate);
    await to.setLocalDescription(await to.createAnswer());
    // The answer carries no candidates, and those of `to` are not passed on either: `from` learns
    // the address from the connection checks that `to` sends it.
    await from.setRemoteDescription({ type: 'answer', sdp: stripCandidates(to.localDescription?.sdp ?? '') });
    return (await within(opened, SELF_TEST_MS)) === true;
  } catch {
    return false;
  } finally {
    // Runs on success, timeout and error alike; an open peer would go on holding its ports.
    from.close();
    to.close();
  }
}

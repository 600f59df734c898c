/*
 * Wraps the bridge's GitHub calls and runs the device flow. startGithubDeviceFlow yields the code
 * and the interval that pollGithubDevice needs, so it has to come first. Starting throws when it
 * fails, whereas polling catches what is thrown and returns how it ended.
 */
import { pause } from '~/foundation/async/pacing/pause'
import { openLink, webSchemes } from '~/foundation/text/links'
import { fieldOf, listOf } from '~/platform/bridge/json-fields'
import { readGithubDeviceCode, readGithubDevicePoll, readGithubRepo, readGithubStatus } from '~/platform/bridge/tool-records/weekly-report'

/** A code that the user is to type on GitHub's page. */
export interface PendingDeviceCode {
  userCode: string
  verificationUri: string
  /**
   * Sent back with each poll; the user types userCode instead.
   */
  deviceCode: string
  intervalSeconds: number
}

/** "dropped": a poll got no answer, or nobody waits any more. */
type DeviceFlowEnd = { kind: 'connected'; login?: string } | { kind: 'refused'; error: string } | { kind: 'dropped' }

const usualIntervalSeconds = 5
/**
 * Added for each 'slow_down' and kept from then on: 5 seconds become 10, then 15.
 */
const slowDownSeconds = 5

/**
 * The address comes from an answer, so only web schemes pass; a javascript: or file: address is
 * not opened.
 */
export const openExternalLink = (address: string) => openLink(address, { schemes: webSchemes, needsScheme: true })

export const loadGithubStatus = async () => readGithubStatus(await api.weeklyReport?.githubStatus?.())

export const loadGithubRepos = async () => fieldOf('repos', listOf(readGithubRepo))(await api.weeklyReport?.githubRepos?.())

export async function startGithubDeviceFlow(): Promise<PendingDeviceCode> {
  const answer = readGithubDeviceCode(await api.weeklyReport?.githubDeviceCode?.())
  // Without a device code there is nothing to poll with, so even an answer marked ok counts as a
  // failure.
  if (!answer.ok || !answer.device_code) throw new Error(answer.error ?? 'GitHub 연결을 시작할 수 없습니다.')
  return {
    userCode: answer.user_code ?? '',
    verificationUri: answer.verification_uri ?? '',
    deviceCode: answer.device_code,
    intervalSeconds: answer.interval && answer.interval > 0 ? answer.interval : usualIntervalSeconds,
  }
}

/** Asks, one poll at a time, until the user has answered on GitHub's page. */
export async function pollGithubDevice(deviceCode: string, intervalSeconds: number, signal: AbortSignal): Promise<DeviceFlowEnd> {
  // The try spans the whole loop: an abort during the pause, an abort during a poll and a rejected
  // poll all end as 'dropped'.
  try {
    for (let seconds = intervalSeconds; ; ) {
      // Waits before asking, so the first poll comes one full interval after the start.
      await pause(seconds * 1000, signal)
      const { status, login, error } = readGithubDevicePoll(await api.weeklyReport?.githubDevicePoll?.(deviceCode))
      // An answer that arrives after the abort is discarded, even if it says 'connected'.
      signal.throwIfAborted()
      if (status === 'connected') return { kind: 'connected', login }
      if (status === 'error') return { kind: 'refused', error: error ?? 'GitHub 연결 실패' }
      // Any other status, such as 'pending', goes round again at the unchanged interval.
      if (status === 'slow_down') seconds += slowDownSeconds
    }
  } catch {
    return { kind: 'dropped' }
  }
}

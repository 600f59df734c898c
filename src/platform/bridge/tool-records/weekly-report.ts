import { booleanOf, listOf, numberOf, optional, type Read, recordOf, recordOrDefaults, textOf } from '../json-fields'

export interface WeeklyReportRequest {
  period: string
  /** The week's first and last instant, as ISO texts. */
  from: string
  to: string
  github_urls: string[]
  github_author?: string
  include_messages: boolean
  display_name: string
}

const readLines = listOf(recordOf({ text: textOf, ref: optional(textOf) }))
export const readAiReportDraft = recordOf({ done: readLines, plans: readLines, issues: readLines, notes: readLines })

export const readWeeklyReportAnswer = recordOrDefaults({
  ok: false,
  unavailable: optional(booleanOf),
  error: optional(textOf),
  draft: optional(readAiReportDraft),
  warnings: optional(listOf(textOf)),
  stats: optional(recordOf({ messageCount: 0, commitCount: 0, prCount: 0 })),
})

/** `configured`: whether the server can run the device flow at all. */
export const readGithubStatus = recordOrDefaults({ connected: false, configured: true, login: optional(textOf) })

export const readGithubDeviceCode = recordOrDefaults({
  ok: false,
  device_code: optional(textOf),
  user_code: optional(textOf),
  verification_uri: optional(textOf),
  /** Seconds between two polls. */
  interval: optional(numberOf),
  error: optional(textOf),
})

/** `status` is "connected", "error", "slow_down", or any other word while the user has not answered. */
export const readGithubDevicePoll = recordOrDefaults({ status: '', login: optional(textOf), error: optional(textOf) })

export const readGithubRepo = recordOf({ url: textOf, full_name: '', private: false })

export type AiReportDraft = Read<typeof readAiReportDraft>
export type WeeklyReportAnswer = Read<typeof readWeeklyReportAnswer>
export type GithubStatus = Read<typeof readGithubStatus>
export type GithubDeviceCode = Read<typeof readGithubDeviceCode>
export type GithubDevicePoll = Read<typeof readGithubDevicePoll>
export type GithubRepo = Read<typeof readGithubRepo>

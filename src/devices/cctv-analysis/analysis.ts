import { idOf, listOf, mustRead, type Read, recordOf, recordOrDefaults, textOf } from '~/platform/bridge/json-fields'
import type { CctvCamera } from './camera-list'

const readProfile = recordOf({ token: textOf, label: '', resolution: '' })

const readRow = recordOf({
  key: idOf,
  label: '',
  note: '',
  /** What the encoder is set to. */
  configured: '',
  /** What its stream was found to be. */
  measured: '',
  /** "ok", "warn", or anything else where nothing was compared. */
  match: '',
})

const readResult = recordOf({
  ok: false,
  needsAuth: false,
  error: '',
  device: recordOrDefaults({ manufacturer: '', model: '', firmware: '' }),
  stream: recordOrDefaults({ label: '', token: '' }),
  profiles: listOf(readProfile),
  rows: listOf(readRow),
})
export type StreamAnalysisResult = Read<typeof readResult>

export const failedAnalysis = (error: string): StreamAnalysisResult => mustRead(readResult, { error })

/** Takes ten to twenty seconds. Without a token the camera's default profile is analysed. */
export async function analyseCamera({ ip, username, password }: CctvCamera, profileToken?: string): Promise<StreamAnalysisResult> {
  const request = { ip, username: username || undefined, password: password || undefined, profile_token: profileToken }
  return mustRead(readResult, await api.plugin.service('cctv-analysis', 'analyze', request))
}

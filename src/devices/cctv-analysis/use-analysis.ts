import { useState } from 'react'
import { createStaleGuard } from '~/foundation/async/stale-guard'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { analyseCamera, failedAnalysis, type StreamAnalysisResult } from './analysis'
import type { CctvCamera } from './camera-list'

interface Analysis {
  isRunning: boolean
  result: StreamAnalysisResult | null
  /** The profile that was asked for last. */
  profileToken: string | undefined
}

const nothing: Analysis = { isRunning: false, result: null, profileToken: undefined }

interface Outcome {
  result: StreamAnalysisResult
  /** What went wrong, for a notice. */
  failure?: string
}

async function analyse(camera: CctvCamera, profileToken: string | undefined): Promise<Outcome> {
  try {
    const result = await analyseCamera(camera, profileToken)
    if (result.needsAuth) return { result, failure: '카메라 인증 실패 — 사용자/비밀번호를 확인하세요' }
    return result.ok ? { result } : { result, failure: result.error || '분석 실패' }
  } catch (failure) {
    const text = errorMessage(failure)
    return { result: failedAnalysis(text), failure: `분석 오류: ${text}` }
  }
}

/** The analysis of the camera that is shown. One that ends after another camera was chosen changes nothing any more. */
export function useAnalysis(notify: PluginContext['notify']) {
  const [state, setState] = useState(nothing)
  const [guard] = useState(createStaleGuard)

  async function run(camera: CctvCamera, profileToken?: string): Promise<void> {
    const isLatest = guard.begin()
    // With another profile the old table stays until the new one is there.
    setState(({ result }) => ({ isRunning: true, result: profileToken ? result : null, profileToken }))
    const { result, failure } = await analyse(camera, profileToken)
    if (!isLatest()) return
    setState({ isRunning: false, result, profileToken })
    if (failure) notify(failure, 'error')
  }

  function clear(): void {
    guard.invalidate()
    setState(nothing)
  }
  return { ...state, run, clear }
}

/*
 * Tells whether the AI calendar parser can run here, which takes a model on the server and a
 * usable GPU on this machine. The status from askModelStatus feeds both the status line and
 * findObstacle.
 */
import { calendarParserModelId } from '~/calendar/candidates/parser-model'
import { formatBytes } from '~/foundation/format/bytes'
import { deviceModel } from '~/foundation/server/device-model'

interface ModelStatus {
  available: boolean
  size_bytes?: number
}

export const askModelStatus = (): Promise<ModelStatus> => api.webllmModels.status(calendarParserModelId)

/** "512KB", "1.5MB" */
function formatByteSize(bytes: number | null | undefined): string {
  return formatBytes(bytes, { decimals: [0, 1], unknown: '크기 확인 중' })
}

/** Undefined while asking, null when asking failed. */
export function modelStatusText(status: ModelStatus | null | undefined): string {
  if (status === undefined) return '모델 확인 중'
  return status?.available ? `서버 모델 준비됨 · ${formatByteSize(status.size_bytes)}` : '서버 모델 필요'
}

/** Why the parser can't run on this machine; nothing when it can. */
export async function findObstacle(status: ModelStatus | null): Promise<string | null> {
  // The server is checked first, so without a model the device isn't asked at all.
  if (!status?.available) return '서버에 Qwen 0.5B 일정 파서 모델이 아직 준비되지 않았습니다.'
  // A failed query counts as no engine and ends in the WebGPU message, so the caller needn't
  // handle that rejection.
  const engine = await deviceModel.available().catch(() => null)
  return engine?.available && engine.gpu ? null : '이 PC에서 WebGPU를 사용할 수 없어 AI 파서를 켤 수 없습니다.'
}

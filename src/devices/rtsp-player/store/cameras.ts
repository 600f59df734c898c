import { errorMessage } from '~/platform/bridge/errors'
import { protectPassword, revealPassword } from '../../cameras/stored-password'
import type { CameraRecord } from './records'
import { listRows, removeRow, saveRow } from './rows'
import { mirrorChange } from './sync'

async function withPassword(camera: CameraRecord): Promise<CameraRecord> {
  const { password, storedPassword } = await revealPassword(camera.password ?? '')
  return { ...camera, password: password || undefined, storedPassword }
}

/** Newest first, with the passwords as they were typed. */
export async function listCameras(): Promise<CameraRecord[]> {
  return Promise.all((await listRows()).map(withPassword))
}

function cameraErrors({ name, streams }: CameraRecord): string[] {
  const errors = name.trim() ? [] : ['이름을 입력하세요']
  if (streams.length === 0) errors.push('최소 한 개의 스트림이 필요합니다')
  else if (!streams[0]?.url.trim()) errors.push('첫 번째 스트림 URL 을 입력하세요')
  return errors
}

export type SaveOutcome = { ok: true } | { ok: false; errors: string[] }

export async function saveCamera(camera: CameraRecord): Promise<SaveOutcome> {
  const errors = cameraErrors(camera)
  if (errors.length) return { ok: false, errors }
  try {
    const password = await protectPassword(camera)
    const stored: CameraRecord = {
      ...camera,
      name: camera.name.trim(),
      vendor: camera.vendor?.trim() || undefined,
      location: camera.location?.trim() || undefined,
      username: camera.username?.trim() || undefined,
      password: password || undefined,
    }
    await mirrorChange(camera.id, () => saveRow(stored))
    return { ok: true }
  } catch (failure) {
    return { ok: false, errors: [`저장 실패: ${errorMessage(failure)}`] }
  }
}

export const deleteCamera = (id: string) => mirrorChange(id, () => removeRow(id))

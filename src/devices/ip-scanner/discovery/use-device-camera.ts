import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import type { DiscoveredDevice } from '../scanner-service'
import { resolveAndPlay, setCameraAddress } from './device-cameras'
import { type DeviceLogin, displayNameOf, isIpv4Form } from './discovered-devices'

export interface NewAddress {
  address: string
  gateway: string
}

interface DeviceCameraOptions {
  context: PluginContext
  /** Leads to the form for a new camera. */
  onRegister(): void
  /** The camera has moved into this network. */
  onMoved(): Promise<unknown>
}

/** Playing a discovered camera, and bringing it into this network. Both take the same login. */
export function useDeviceCamera(device: DiscoveredDevice, { context: { notify }, onRegister, onMoved }: DeviceCameraOptions) {
  const [needsLogin, setNeedsLogin] = useState(false)
  const [login, setLogin] = useState<DeviceLogin>({ username: '', password: '' })
  const trimmed = { username: login.username.trim(), password: login.password }

  const play = useAction(
    async (given?: DeviceLogin) => {
      const outcome = await resolveAndPlay(device, given)
      if (outcome.kind === 'playing') return notify(`재생 시작 — ${displayNameOf(device)} (${outcome.size})`, 'success')
      if (outcome.kind === 'needs-login') {
        setNeedsLogin(true)
        return notify('이 카메라는 로그인이 필요합니다 — 계정·비밀번호를 입력하세요', 'info')
      }
      notify('스트림 자동 해석 실패 — 수동 등록으로 진행합니다', 'warn')
      onRegister()
    },
    { onFailure: (failure) => notify(`재생 실패: ${errorMessage(failure)}`, 'error') },
  )

  const move = useAction(
    async (typed: NewAddress) => {
      const address = typed.address.trim()
      if (!trimmed.username) return notify('IP 변경은 카메라 계정/비밀번호가 필요합니다', 'warn')
      if (!isIpv4Form(address)) return notify('새 IP 형식이 올바르지 않습니다', 'warn')
      const { needsAuth, ok, error, reboot } = await setCameraAddress(device, trimmed, address, typed.gateway.trim())
      if (needsAuth) return notify('인증 실패 — 계정/비밀번호를 확인하세요', 'warn')
      if (!ok) return notify(`IP 변경 실패: ${error}`, 'error')
      notify(`카메라 IP를 ${address} 로 변경했습니다${reboot ? ' (재부팅 후 적용)' : ''} — 이제 우리 대역입니다`, 'success')
      await onMoved()
    },
    { onFailure: (failure) => notify(`IP 변경 실패: ${errorMessage(failure)}`, 'error') },
  )

  const isBusy = play.isBusy || move.isBusy
  return {
    isBusy,
    needsLogin,
    login,
    changeLogin: (change: Partial<DeviceLogin>) => setLogin((current) => ({ ...current, ...change })),
    play: () => !isBusy && void play.run(),
    playWithLogin: () => !isBusy && void play.run(trimmed),
    move: (typed: NewAddress) => !isBusy && void move.run(typed),
  }
}

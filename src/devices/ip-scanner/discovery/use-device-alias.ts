import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { scannerService } from '../scanner-service'

interface DeviceAlias {
  alias_ip: string
  iface: string
}

/** A second address of this machine, by which it reaches a device in another range. */
export function useDeviceAlias(ip: string, { notify }: PluginContext) {
  const [alias, setAlias] = useState<DeviceAlias | null>(null)

  const connectAliasIp = useAction(
    async () => {
      notify('관리자 권한으로 임시 IP를 추가합니다 — 인증창에 입력하세요', 'info')
      const { ok, alias_ip, iface, error } = await scannerService.connectDevice(ip)
      if (!ok || !alias_ip) return notify(error || '연결 실패', 'warn')
      setAlias({ alias_ip, iface })
      notify(`연결됨 — 임시 IP ${alias_ip} (이제 ${ip} 도달 가능)`, 'success')
    },
    { onFailure: (failure) => notify(`연결 실패: ${errorMessage(failure)}`, 'error') },
  )
  const disconnectAliasIp = useAction(
    async () => {
      if (!alias) return
      await scannerService.disconnectDevice(alias.alias_ip, alias.iface)
      setAlias(null)
      notify('임시 IP를 정리했습니다', 'info')
    },
    { onFailure: (failure) => notify(`정리 실패: ${errorMessage(failure)}`, 'error') },
  )
  return {
    alias,
    isBusy: connectAliasIp.isBusy || disconnectAliasIp.isBusy,
    connect: connectAliasIp.run,
    disconnect: disconnectAliasIp.run,
  }
}

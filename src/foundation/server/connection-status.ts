import { useSyncExternalStore } from 'react'
import type { ConnectionState } from '~/platform/bridge/records'

/** The connection as the user reads it. */
export function connectionStatusText(state: ConnectionState, online: boolean): string {
  if (state === 'connected') return '온라인'
  if (!online) return '인터넷 연결 없음'
  return state === 'connecting' ? '서버 연결 중…' : '서버 연결 안 됨'
}

function subscribe(listener: () => void): () => void {
  window.addEventListener('online', listener)
  window.addEventListener('offline', listener)
  return () => {
    window.removeEventListener('online', listener)
    window.removeEventListener('offline', listener)
  }
}

/** Whether the device has a network at all; a host that doesn't say so is taken to have one. */
export function useOnlineStatus(): boolean {
  return useSyncExternalStore(
    subscribe,
    () => navigator.onLine !== false,
    () => true,
  )
}

import type { Bridge } from './bridge'

/** What people read where an older desktop application lacks the namespace. */
const missingTexts: Partial<Record<keyof Bridge, string>> = {
  approvals: 'window.api.approvals 사용 불가 (preload 미적용)',
  inventory: 'window.api.inventory 사용 불가 (preload 미적용)',
  mail: 'window.api.mail not available',
  ssh: 'window.api.ssh not available',
  vault: 'window.api.vault 사용 불가 (preload 미적용)',
  voiceCall: 'window.api.voiceCall 사용 불가 (preload 미적용)',
  webllm: 'WebLLM 사용 불가 (preload 미적용)',
}
const usualText = '이 버전에서는 지원하지 않는 기능입니다. 앱을 업데이트해 주세요.'

/**
 * A namespace that is optional in `Bridge`. Without it, what asks for it fails with a text for the user; where nothing is to
 * happen then, `api.ssh?.onState` will do.
 */
export function hostPart<Name extends keyof Bridge>(name: Name): NonNullable<Bridge[Name]> {
  const part = api[name]
  if (!part) throw new Error(missingTexts[name] ?? usualText)
  return part
}

/** Whether plugins can call services of this host, which older desktop applications don't have. */
export const hasPluginServices = () => typeof api.plugin.service === 'function'

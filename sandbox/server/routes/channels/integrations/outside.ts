import { BlockList, isIP } from 'node:net'
import { Refusal } from '../../../refusal'
import { createActors } from './actors'

const privateNetworks = new BlockList()
for (const [network, prefix] of [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['100.64.0.0', 10],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.168.0.0', 16],
] as const) {
  privateNetworks.addSubnet(network, prefix, 'ipv4')
}
for (const [network, prefix] of [
  ['::', 127],
  ['fc00::', 7],
  ['fe80::', 10],
] as const) {
  privateNetworks.addSubnet(network, prefix, 'ipv6')
}

function isPrivate(host: string): boolean {
  const family = isIP(host)
  if (family) return privateNetworks.check(host, family === 4 ? 'ipv4' : 'ipv6')
  return !host.includes('.') || /\.(localhost|local|internal)$/.test(host)
}

/** What the server calls must be encrypted and somebody else's, never a machine of its own network. */
export function refuseInsideAddress(text: string): void {
  const address = URL.canParse(text) ? new URL(text) : undefined
  if (address?.protocol !== 'https:') throw new Refusal(400, 'https 주소를 입력하세요.')
  if (isPrivate(address.hostname.replace(/^\[|\]$/g, ''))) throw new Refusal(400, '사설 또는 루프백 주소는 쓸 수 없습니다.')
}

interface OutsideRequest {
  method?: string
  headers?: Record<string, string>
  body?: string
}

export interface Outside {
  /** Rejects when nobody answers. A redirection is an answer like any other: it could lead inside. */
  call(address: string, request?: OutsideRequest): Promise<{ status: number; text: string }>
  stop(): void
}

const maxWaitMs = 10_000

/**
 * The world outside, of which nothing leaves this machine: names under ".example" lead to its loopback address, without
 * encryption, to the port they name or else to the actors here. No other name is found.
 */
export function createOutside(): Outside {
  const actors = createActors()
  return {
    async call(text, { headers, ...request } = {}) {
      const address = new URL(text)
      if (!address.hostname.endsWith('.example')) throw new Error(`${address.hostname} 서버를 찾을 수 없습니다.`)
      const port = address.port || (await actors.port())
      const response = await fetch(`http://127.0.0.1:${port}${address.pathname}${address.search}`, {
        ...request,
        headers: { ...headers, 'X-Forwarded-Host': address.host },
        redirect: 'manual',
        signal: AbortSignal.timeout(maxWaitMs),
      }).catch(() => {
        throw new Error(`${address.hostname} 서버에 연결하지 못했습니다.`)
      })
      return { status: response.status, text: await response.text() }
    },
    stop: actors.stop,
  }
}

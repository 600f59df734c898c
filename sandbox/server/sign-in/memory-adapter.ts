import type { Adapter, AdapterPayload } from 'oidc-provider'

/** Where the identity provider keeps its sessions, codes and tokens: in memory, as long as the sandbox runs. */
export function createMemoryAdapters(): (kind: string) => Adapter {
  const records = new Map<string, AdapterPayload>()

  return (kind) => {
    const find = (key: string) => {
      const record = records.get(key)
      return record?.exp && record.exp * 1000 < Date.now() ? undefined : record
    }
    return {
      async upsert(id, payload, expiresIn) {
        const exp = payload.exp ?? (expiresIn === undefined ? undefined : Math.floor(Date.now() / 1000) + expiresIn)
        records.set(`${kind}:${id}`, { ...payload, exp })
      },
      find: async (id) => find(`${kind}:${id}`),
      async findByUid(uid) {
        return [...records].find(([key, record]) => key.startsWith(`${kind}:`) && record.uid === uid)?.[1]
      },
      findByUserCode: async () => undefined,
      async consume(id) {
        const record = find(`${kind}:${id}`)
        if (record) record.consumed = Math.floor(Date.now() / 1000)
      },
      async destroy(id) {
        records.delete(`${kind}:${id}`)
      },
      async revokeByGrantId(grantId) {
        // Not the sign-in under way, which names the last user's grant until the next one is known.
        for (const [key, record] of records) if (key.startsWith(`${kind}:`) && record.grantId === grantId) records.delete(key)
      },
    }
  }
}

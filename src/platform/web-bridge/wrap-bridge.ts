import { NotImplementedError } from '~/platform/bridge/errors'

/** Subscriptions that can never fire are accepted in silence; any other call fails. */
const subscriptionName = /^on[A-Z]/

function callMissing(name: string): unknown {
  if (subscriptionName.test(name)) return () => undefined
  return Promise.reject(new NotImplementedError(name))
}

/** An object that can be called as well as read by member name. */
function callableObject(read: (member: string) => unknown, call: () => unknown): object {
  return new Proxy(() => undefined, {
    // Whoever awaits a namespace asks it for `then`; an answer would make it a promise that never settles.
    get: (_target, member) => (typeof member === 'symbol' || member === 'then' ? undefined : read(member)),
    apply: call,
  })
}

/** Stands for a member that this host lacks, and for everything below it. */
function missingBridgeMember(name: string): object {
  return callableObject(missingBridgeMember, () => callMissing(name))
}

/** The bridge as screens see it: what the host lacks fails cleanly when it is called, and names itself. */
export function wrapBridge(members: object, name: string): object {
  const known = new Map(
    Object.entries(members).map(([member, value]) => [
      member,
      typeof value === 'object' && value !== null ? wrapBridge(value, member) : value,
    ]),
  )
  return callableObject(
    (member) => (known.has(member) ? known.get(member) : missingBridgeMember(member)),
    () => callMissing(name),
  )
}

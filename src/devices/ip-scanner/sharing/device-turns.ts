import { createTurns } from '~/foundation/async/pacing/in-turn'

interface Lane {
  inTurn: ReturnType<typeof createTurns>
  /** An automatic push has not begun yet. It will take along whatever changes until then. */
  hasWaitingPush: boolean
}

/**
 * Whatever exchanges a device with the shared inventory waits for what was begun before. So each write sends the version that
 * the one before it got, and none meets the echo of another as somebody else's change.
 */
export function createDeviceTurns() {
  const lanes = new Map<string, Lane>()

  function laneOf(ip: string): Lane {
    const lane = lanes.get(ip) ?? { inTurn: createTurns(), hasWaitingPush: false }
    lanes.set(ip, lane)
    return lane
  }

  return {
    run: <Result>(ip: string, task: () => Promise<Result>): Promise<Result> => laneOf(ip).inTurn(task),

    /** Pushes that wait count as one, and do not run any more after `dropWaitingPush`. */
    async pushLater(ip: string, push: () => Promise<void>): Promise<void> {
      const lane = laneOf(ip)
      if (lane.hasWaitingPush) return
      lane.hasWaitingPush = true
      await lane.inTurn(async () => {
        if (!lane.hasWaitingPush) return
        lane.hasWaitingPush = false
        await push()
      })
    },

    /** For when a colleague's version has replaced what it would have sent. */
    dropWaitingPush(ip: string): void {
      laneOf(ip).hasWaitingPush = false
    },
  }
}

/**
 * Tracks each rung user by user_tag until they show up in the room or their refusal has been
 * shown. call starts an entry, mark turns it into a refusal and sets a timer, and that timer or a
 * roster drops it. mark and drop report changes through the callback; call and clear leave that to
 * the caller.
 */
export interface Invitee {
  user_tag: string
  display_name?: string
}

export interface PendingInvite extends Invitee {
  status: 'calling' | 'declined' | 'timeout'
}

type Answer = Exclude<PendingInvite['status'], 'calling'>

/** How long a refusal stays to be read. */
const answerShownMs = 4000

/** Who has been rung and is not in the room yet, in the order of their invitations. */
export class PendingInvites {
  private readonly pending = new Map<string, PendingInvite>()
  private readonly timers = new Map<string, ReturnType<typeof setTimeout>>()
  private readonly changed: (pending: PendingInvite[]) => void

  constructor(changed: (pending: PendingInvite[]) => void) {
    this.changed = changed
  }

  list(): PendingInvite[] {
    return [...this.pending.values()]
  }

  isCalled(user_tag: string): boolean {
    return this.pending.get(user_tag)?.status === 'calling'
  }

  call({ user_tag, display_name }: Invitee): void {
    // When a user is rung again soon after a refusal, its timer would otherwise remove the new
    // entry.
    clearTimeout(this.timers.get(user_tag))
    this.pending.set(user_tag, { user_tag, display_name, status: 'calling' })
  }

  mark(user_tag: string | undefined, status: Answer): void {
    const invite = this.pending.get(user_tag ?? '')
    if (!user_tag || !invite) return
    this.pending.set(user_tag, { ...invite, status })
    this.changed(this.list())
    clearTimeout(this.timers.get(user_tag))
    this.timers.set(
      user_tag,
      setTimeout(() => this.drop([user_tag]), answerShownMs),
    )
  }

  drop(userTags: string[]): void {
    // delete returns true only for a tag that was there, so a user with two devices in the roster
    // counts once and unknown tags cause no report.
    const dropped = userTags.filter((tag) => this.pending.delete(tag))
    for (const tag of dropped) clearTimeout(this.timers.get(tag))
    if (dropped.length > 0) this.changed(this.list())
  }

  clear(): void {
    for (const timer of this.timers.values()) clearTimeout(timer)
    this.pending.clear()
  }
}

import { defineSwitch } from '../../../trouble/switch'

/** Gives a notice another text, which voids the signatures under it. */
export const changeNotice = defineSwitch<{ id: string; body: string }>('request-cards/change-notice')

export const letSignerLeave = defineSwitch<{ tag: string }>('request-cards/let-signer-leave')

/** Fills a notice's roster up to this many with new employees, of whom two in three have signed. */
export const growRoster = defineSwitch<{ id: string; signers: number }>('request-cards/grow-roster')

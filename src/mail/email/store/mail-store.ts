import { createUserStore } from '~/foundation/store/user-change'
import { accountActions } from './accounts'
import { listActions } from './list'
import { movingActions } from './moving'
import { readingActions } from './reading'
import { searchActions } from './search'
import { initialMailData, type MailState } from './state'

/** The mail of a window. It outlives the views, so that mail opens again where it was left. */
export const useMailStore = createUserStore<MailState>((set, get) => ({
  ...initialMailData,
  ...accountActions(set, get),
  ...listActions(set, get),
  ...readingActions(set, get),
  ...movingActions(set, get),
  ...searchActions(set, get),
}))

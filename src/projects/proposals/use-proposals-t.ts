import { useTWith } from '~/foundation/i18n/provider'
import { en, ko } from '../texts/proposals'

const proposalTexts = { ko: { projects: ko }, en: { projects: en } }

export function useProposalsT() {
  return useTWith(proposalTexts)
}

import { createWindowSignal } from '~/foundation/window/window-signal'
import type { FoundUser } from '~/platform/bridge/core'
import { fieldOf, listOf, mapOf, mustRead, numberOf } from '~/platform/bridge/json-fields'
import type { ApprovalsBridge } from '~/platform/bridge/namespaces/requests'
import {
  type ApprovalBox,
  readApprovalDocument,
  readApprovalTemplate,
  readLinePreset,
  readLineStep,
} from '~/platform/bridge/tool-records/approvals'

/** An older desktop host may lack the namespace. */
export function approvalsApi(): ApprovalsBridge {
  if (!api.approvals) throw new Error('window.api.approvals 사용 불가 (preload 미적용)')
  return api.approvals
}

/** The user's other windows are told of each document that was saved, decided or deleted. */
export const approvalsChanged = createWindowSignal('approvals-changed')

const readTemplates = fieldOf('templates', listOf(readApprovalTemplate))
const readDocuments = fieldOf('items', listOf(readApprovalDocument))
const readPresets = fieldOf('items', listOf(readLinePreset))
const readSteps = fieldOf('steps', listOf(readLineStep))

export const listTemplates = async () => readTemplates(await approvalsApi().templates())
export const listDocuments = async (box: ApprovalBox) => readDocuments(await approvalsApi().list({ box, limit: 50 }))
export const countDocuments = async () => mapOf(numberOf)(await approvalsApi().stats())
export const getDocument = async (id: string) => mustRead(readApprovalDocument, await approvalsApi().get(id))
export const listLinePresets = async () => readPresets(await approvalsApi().linePresets())
export const getRecentLine = async () => readSteps(await approvalsApi().recentLine())

export const searchApprovalUsers = async (query: string): Promise<FoundUser[]> => (await api.searchUsers?.(query, 10)) ?? []

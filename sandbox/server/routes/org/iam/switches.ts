import { defineSwitch } from '../../../trouble/switch'

/** A server without the module answers every route below "/iam" with 404. */
export const setIamModule = defineSwitch<{ enabled: boolean }>('iam/module')
/** The organisation has only a plain list of grades from now on. */
export const dropGradeDefinitions = defineSwitch('iam/plain-grades')

export interface Growth {
  /** How many of each there are afterwards. */
  members: number
  units: number
  permissions: number
  /** Of the new static group "대규모 그룹". */
  groupMembers: number
}

/** Makes a large organisation of it, to measure with. The new people are "구성원 1", tagged "member-1", and so on. */
export const growOrganisation = defineSwitch<Growth>('iam/grow')

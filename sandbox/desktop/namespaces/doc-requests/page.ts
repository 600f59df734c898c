/*
 * Replaces only the ZIP download with the host's, which can write into the machine's folder; the
 * other members stay.
 */
import type { DocRequestsBridge } from '~/platform/bridge/namespaces/requests'
import type { PageMembers } from '../../page/members'
import { inProcess } from '../../page/process'

const { downloadZip } = inProcess<Pick<DocRequestsBridge, 'downloadZip'>>('docRequests')

export const members: PageMembers = ({ docRequests }) => ({ docRequests: { ...docRequests, downloadZip } })

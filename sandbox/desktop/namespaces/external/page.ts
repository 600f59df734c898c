import type { PageMembers } from '../../page/members'

/** The devices of the fictional office serve no pages of their own. */
const officeAddress = /^https?:\/\/((?:192\.0\.2|198\.51\.100)\.\d+)(?:[:/]|$)/

export const members: PageMembers = ({ openExternal }) => ({
  openExternal: (address) => {
    const [, ip] = officeAddress.exec(address) ?? []
    return openExternal(ip ? `${location.origin}/office/devices/${ip}` : address)
  },
})

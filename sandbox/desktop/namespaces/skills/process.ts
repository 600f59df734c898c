/*
 * Offers the published skills and remembers which versions were installed here. `list` joins each
 * published skill with the map that `install` fills.
 */
import type { SkillsBridge } from '~/platform/bridge/namespaces/desktop/updates'
import { publishedSkills } from '../../../server/routes/shell/skills'
import type { Answered } from '../../process/windows'

/** The skills that the company offers, and which of them are on this machine. */
export function members(): Answered<SkillsBridge> {
  // Skill name to installed version. A second install overwrites the first, and a skill never
  // installed lists `installedVersion` as undefined.
  const installed = new Map<string, string>()
  return {
    list: async () =>
      publishedSkills.map(({ name, description, version, commands }) => ({
        name,
        description,
        version,
        installedVersion: installed.get(name),
        commands: commands.length,
      })),
    install: async (name) => {
      // Looked up before the map changes, so an unknown name throws and leaves no entry.
      const skill = publishedSkills.find((offered) => offered.name === name)
      if (!skill) throw new Error('서버에 없는 스킬입니다.')
      installed.set(name, skill.version)
      return { version: skill.version, commands: skill.commands.length }
    },
  }
}

import { optionsOf } from '~/foundation/kit/fields/options'

/** Groups or roles by name, after a first option that stands for none. */
export const slugOptions = (none: string, entries: readonly { slug: string; name: string }[]) =>
  optionsOf([['', none], ...entries.map(({ slug, name }) => [slug, name] as const)])

import { classes } from '~/foundation/kit/classes'
import { colorForKey } from '~/foundation/kit/marks/key-color'

/** A tag's colour, in the column of the icons. */
export function TagDot({ tag }: { tag: string }) {
  return (
    <span className="grid w-4 shrink-0 place-items-center">
      <span className={classes('size-2 rounded-full', colorForKey(tag).dot)} />
    </span>
  )
}

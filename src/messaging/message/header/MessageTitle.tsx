/*
 * Draws a message title, turning a known leading tag such as [PASS] into a coloured mark and
 * passing the remaining text through the inline renderer with the current search.
 */
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { renderInline } from '~/foundation/text/markdown'
import type { SearchOptions } from '~/foundation/text/search-hits'
import { searchOptions, type TextSearch } from '~/messaging/message-body/text-search'
import { splitTitleTag } from './title-tag'

interface MessageTitleProps {
  title: string
  high: boolean
  search?: TextSearch
}

export function MessageTitle({ title, high, search }: MessageTitleProps) {
  return (
    <p className={classes('max-w-170 whitespace-pre-wrap text-ink', high ? 'font-semibold' : 'font-medium')}>
      {renderTitleWithTag(title, searchOptions(search))}
    </p>
  )
}

function renderTitleWithTag(title: string, search: SearchOptions | undefined) {
  const tagged = splitTitleTag(title)
  if (!tagged) return renderInline(title, search)
  return (
    <>
      <Tag tone={tagged.tone} className="mr-1.5 align-[1px]">
        {tagged.tag}
      </Tag>
      {renderInline(tagged.rest, search)}
    </>
  )
}

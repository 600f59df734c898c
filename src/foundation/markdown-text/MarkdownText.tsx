/*
 * Turns text into React elements in two stages: `markdownBlocks` cuts it into blocks by line, then
 * `Block` picks the element for each kind and passes its text through `inline` for bold, links and
 * the like. Code blocks skip the second stage, so marks inside them show as typed. Strings reach
 * the page as React children rather than as HTML, which is why tags in the text appear literally.
 * No state is kept; the text is parsed again at each render.
 */
import { ScrollingCode } from '~/foundation/text/ScrollingCode'
import { classes } from '../kit/classes'
import { type MarkdownBlock, markdownBlocks } from './blocks'
import { renderMarkdownTextInline } from './inline'

/** For the levels 1, 2, and all deeper ones. */
const headingSizes = {
  normal: ['text-[15px]', 'text-[14px]', 'text-[13px]'],
  compact: ['text-[12.5px]', 'text-[12px]', 'text-[11.5px]'],
}

interface MarkdownTextProps {
  text: string
  /** Smaller headings, for narrow panels. */
  compact?: boolean
}

/** What a language model wrote, with its headings, lists and tables. Markup in it stays text. */
export function MarkdownText({ text, compact = false }: MarkdownTextProps) {
  return (
    <div className="min-w-0 space-y-2">
      {markdownBlocks(text).map((block, place) => (
        <Block key={place} block={block} compact={compact} />
      ))}
    </div>
  )
}

function Block({ block, compact }: { block: MarkdownBlock; compact: boolean }) {
  // Covers each kind of `MarkdownBlock`; a new kind needs a case here, or it has nothing to show.
  switch (block.kind) {
    case 'code':
      return (
        <ScrollingCode className="overflow-x-auto rounded-8 bg-ink px-3 py-2 font-mono text-[0.92em] text-slate-100">
          {block.text}
        </ScrollingCode>
      )
    case 'table':
      return <Table header={block.header} rows={block.rows} />
    case 'heading': {
      // Levels run from 1 to 6 and the sizes from index 0 to 2: level 5 becomes min(5, 3) - 1 = 2,
      // which is 11.5px when compact.
      const size = headingSizes[compact ? 'compact' : 'normal'][Math.min(block.level, 3) - 1]
      return <p className={classes('font-bold text-ink', size)}>{inline(block.text)}</p>
    }
    case 'rule':
      return <hr className="border-line" />
    case 'quote':
      return (
        <blockquote className="border-line-strong border-l-2 pl-3 text-soft">
          <Lines lines={block.lines} />
        </blockquote>
      )
    case 'list': {
      // Items are flat, one line each, because the parser does not nest lists.
      const items = block.items.map((item, place) => <li key={place}>{inline(item)}</li>)
      return block.numbered ? <ol className="list-decimal pl-5">{items}</ol> : <ul className="list-disc pl-5">{items}</ul>
    }
    case 'paragraph':
      return (
        <p>
          <Lines lines={block.lines} />
        </p>
      )
  }
}

/**
 * The fixed prefix can repeat across calls because React compares keys among siblings only, and
 * each result is put into an element of its own.
 */
const inline = (text: string) => renderMarkdownTextInline(text, 'inline')

/**
 * Keeps the line breaks of the source: a break precedes each line but the first, so none trails at
 * the end.
 */
function Lines({ lines }: { lines: string[] }) {
  return lines.map((line, place) => (
    <span key={place}>
      {place > 0 && <br />}
      {inline(line)}
    </span>
  ))
}

/**
 * Relies on the parser having fitted each row to the header's length, so no cells are filled in
 * here.
 */
function Table({ header, rows }: { header: string[]; rows: string[][] }) {
  return (
    <div className="overflow-x-auto">
      <table className="w-full border-collapse text-left [overflow-wrap:normal] [&_:is(th,td)]:border [&_:is(th,td)]:border-line [&_:is(th,td)]:px-2 [&_:is(th,td)]:py-1">
        <thead className="bg-sunken">
          <tr>
            {header.map((cell, column) => (
              <th key={column} className="font-semibold">
                {inline(cell)}
              </th>
            ))}
          </tr>
        </thead>
        <tbody className="align-top">
          {rows.map((cells, row) => (
            <tr key={row}>
              {cells.map((cell, column) => (
                <td key={column}>{inline(cell)}</td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}

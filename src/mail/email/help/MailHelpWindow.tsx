/*
 * Shows the help articles in a dialog, with the contents beside the article in a wide window and
 * one of the two at a time in a narrow one. An entry of the contents and a link inside an article
 * both run open, which swaps the article and marks it as being read. Going back only clears that
 * mark, so the article stays chosen and appears again once the window is widened.
 */
import { ChevronRight, CircleHelp } from 'lucide-react'
import { useRef, useState, useSyncExternalStore } from 'react'
import { classes } from '~/foundation/kit/classes'
import { PageDialog } from '~/foundation/kit/dialogs/PageDialog'
import { watchQuery } from '~/foundation/window/viewport'
import { type MailHelpArticle, mailHelpArticleById, mailHelpArticles } from './articles'
import { HelpBlocks } from './HelpBlocks'
import type { MailHelpTopic } from './topics'

interface MailHelpWindowProps {
  /** The article to begin with. */
  initialTopic?: MailHelpTopic
  onClose(): void
}

/** No room for the contents beside the article; this holds for a window of the desktop host too. */
const onePane = watchQuery('(max-width: 720px)')

export function MailHelpWindow({ initialTopic, onClose }: MailHelpWindowProps) {
  // Renders again when the width crosses the limit, so the layout follows while the dialog is
  // open.
  const isNarrow = useSyncExternalStore(onePane.subscribe, onePane.matches)
  const askedFor = mailHelpArticleById(initialTopic)
  // Counts on the first render only: a later change of initialTopic does not switch the article.
  // With no topic, or one that no article has, the first article is taken.
  const [article, setArticle] = useState(askedFor ?? mailHelpArticles[0])
  // Matters in a narrow window only, which begins with the contents unless a known topic was asked
  // for.
  const [isReading, setReading] = useState(askedFor !== undefined)
  const pane = useRef<HTMLElement>(null)
  const showsArticleAlone = isNarrow && isReading

  function open(topic: MailHelpTopic) {
    const found = mailHelpArticleById(topic)
    // An unknown topic leaves the present article and its scroll position alone.
    if (!found) return
    setArticle(found)
    setReading(true)
    // Both articles share one scrolling element, which would keep the old position. The next frame
    // is awaited so that the new article is rendered first; in a narrow window the pane may not
    // even exist before that.
    requestAnimationFrame(() => pane.current?.scrollTo({ top: 0 }))
  }

  return (
    <PageDialog
      label="메일 도움말"
      title={showsArticleAlone ? article.title : '메일 도움말'}
      icon={<CircleHelp size={18} />}
      back={showsArticleAlone ? { label: '목차로', onBack: () => setReading(false) } : undefined}
      size="h-[calc(88*var(--vh))] w-230"
      onClose={onClose}
    >
      <div className="flex min-h-0 flex-1">
        {!showsArticleAlone && <Contents current={isNarrow ? undefined : article} onOpen={open} />}
        {(!isNarrow || isReading) && (
          <article ref={pane} className="min-w-0 flex-1 overflow-y-auto px-6 py-5 narrow:px-4">
            {!isNarrow && <ArticleHead article={article} />}
            <HelpBlocks blocks={article.body} onOpen={open} />
          </article>
        )}
      </div>
    </PageDialog>
  )
}

interface ContentsProps {
  /** The article beside it; none while it stands alone. */
  current: MailHelpArticle | undefined
  onOpen(topic: MailHelpTopic): void
}

/**
 * The presence of current also decides the layout. With it this is a side column of fixed width
 * with one entry marked; without it the list fills the dialog, no entry is marked and each gets a
 * chevron.
 */
function Contents({ current, onOpen }: ContentsProps) {
  return (
    <nav
      aria-label="목차"
      className={classes('space-y-0.5 overflow-y-auto p-2', current ? 'w-64 shrink-0 border-line border-r bg-sunken' : 'flex-1')}
    >
      {mailHelpArticles.map(({ id, title, summary, icon: Icon }) => {
        const isCurrent = id === current?.id
        return (
          <button
            key={id}
            type="button"
            aria-current={isCurrent}
            className={classes(
              'flex w-full gap-2.5 rounded-6 px-2.5 py-2 text-left -outline-offset-2 transition-colors',
              isCurrent ? 'bg-accent-tint text-accent-ink' : 'text-ink hover:bg-hover active:bg-press',
            )}
            onClick={() => onOpen(id)}
          >
            <Icon size={16} className={classes('mt-0.5 shrink-0', !isCurrent && 'text-faint')} />
            <span className="min-w-0 flex-1">
              <span className="block font-semibold narrow:text-[15px]">{title}</span>
              <span className="block text-muted text-small">{summary}</span>
            </span>
            {!current && <ChevronRight size={16} className="shrink-0 self-center text-faint" />}
          </button>
        )
      })}
    </nav>
  )
}

/**
 * Drawn in a wide window only; an article standing alone has its title in the dialog's bar
 * instead.
 */
function ArticleHead({ article: { title, summary, icon: Icon } }: { article: MailHelpArticle }) {
  return (
    <header className="mb-5 flex items-center gap-3">
      <span className="grid size-9 shrink-0 place-items-center rounded-6 bg-indigo-50 text-indigo-600">
        <Icon size={18} />
      </span>
      <div>
        <h3 className="text-heading text-ink">{title}</h3>
        <p className="text-muted">{summary}</p>
      </div>
    </header>
  )
}

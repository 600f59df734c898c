/*
 * Joins the chat panel to whatever the user is looking at. The followed context is resolved to a
 * view, and the view decides the panel's texts, the instructions for the model, who answers, and
 * what can be done with an answer. An answer can become a mail reply, a channel post or a calendar
 * event; posts and reviewed events open a dialog beside the panel, kept in state here.
 */
import { CalendarCheck, CalendarPlus, Reply, Send } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { toast } from '~/foundation/toast/toast'
import { currentAccount } from '~/mail/email/service'
import { AiChatPanel } from '../chat/AiChatPanel'
import type { AiAnswerAction } from '../chat/ChatMessage'
import { useQuickAdd } from '../quick-add/use-quick-add'
import { askChannelAgent, panelTexts, systemTextFor } from './asking'
import { type AssistantView, contextKeyOf, useAssistantView } from './assistant-view'
import { ContextCard } from './ContextCard'
import { useFollowedContext } from './followed-context'
import { PostAnswerDialog } from './PostAnswerDialog'

/**
 * The editor's code is imported on demand, as it is needed only once an event is to be reviewed.
 */
const EventEditor = onDemand(async () => (await import('~/calendar/editor/EventEditor')).EventEditor, 'dialog')

/**
 * The channel is noted when the button is pressed, so an open dialog keeps its target even if the
 * view moves on to another channel.
 */
interface PostTarget {
  slug: string
  text: string
}

/** Writing an answer goes on in the page's compose window. Another answer to the same mail begins anew. */
async function replyWith(view: AssistantView & { kind: 'mail' }, presetBody: string): Promise<void> {
  // The button is offered only for a loaded mail; the type alone still allows a view without one.
  const { account: atHand, msg: source } = view.loaded ?? {}
  // The account at hand is passed along with the id, and the compose window opens only once this
  // has settled.
  const account = await currentAccount(view.accountId, atHand)
  const { openComposeWindow } = await import('~/mail/email/compose/open-compose-window')
  openComposeWindow(`assistant ${view.conversationKey} ${presetBody}`, {
    account,
    target: { mode: 'reply', source, presetBody },
    notify: toast,
  })
}

/** The assistant, which follows what the user looks at and offers what suits it. */
export function AssistantScreen({ onClose }: { onClose?(): void }) {
  const { context, isKnown, isPinned, togglePin } = useFollowedContext()
  const { view, isResolving, viewToAsk } = useAssistantView(context)
  // Any other context gives null, so calendars are not loaded for a mail or a channel.
  const quickAdd = useQuickAdd(context?.kind === 'calendar' ? contextKeyOf(context) : null)
  const [postTarget, setPostTarget] = useState<PostTarget>()
  const reply = useAction(replyWith)

  // Built anew on each render, so the actions belong to the current view. With no view, or a mail
  // that is still loading, there are none.
  function answerActions(): AiAnswerAction[] {
    if (view?.kind === 'mail' && view.loaded) {
      return [{ label: '답장에 사용', icon: <Reply size={14} />, run: (answer) => void reply.run(view, answer) }]
    }
    if (view?.kind === 'channel') {
      return [{ label: '채널에 게시', icon: <Send size={14} />, run: (text) => setPostTarget({ slug: view.slug, text }) }]
    }
    if (view?.kind !== 'calendar') return []
    // Registering at once shows its progress on the button; reviewing only fills quickAdd.draft,
    // which opens the editor below.
    const { registering, registerEventNow, reviewEventDraft } = quickAdd
    return [
      {
        label: registering ? '등록 중' : '바로 등록',
        icon: <CalendarCheck size={14} />,
        busy: registering,
        run: (answer) => void registerEventNow(answer),
      },
      { label: '검토 후 등록', icon: <CalendarPlus size={14} />, run: (answer) => void reviewEventDraft(answer) },
    ]
  }

  // The instructions are built when a question is asked, from the view that viewToAsk yields then
  // and not from the one rendered. Only channels have another source of answers to try. While the
  // context is unknown, or known but without its view, the panel is told that it is preparing.
  // Saving and closing the editor both discard the draft, which removes the editor.
  return (
    <>
      <AiChatPanel
        {...panelTexts[view?.kind ?? 'none']}
        conversationKey={view?.conversationKey ?? contextKeyOf(context)}
        preparing={!isKnown || (context !== null && !view)}
        buildSystem={async (question) => systemTextFor(await viewToAsk(), question)}
        askOverride={view?.kind === 'channel' ? (question, history) => askChannelAgent(view, question, history) : undefined}
        messageActions={answerActions()}
        contextCard={<ContextCard view={view} isResolving={isResolving} isPinned={isPinned} onTogglePin={togglePin} />}
        onClose={onClose}
      />
      {postTarget && <PostAnswerDialog slug={postTarget.slug} initialText={postTarget.text} onClose={() => setPostTarget(undefined)} />}
      {quickAdd.draft && (
        <EventEditor
          open
          calendars={quickAdd.calendars}
          draft={quickAdd.draft}
          defaultDate={new Date(quickAdd.draft.start_at)}
          width={380}
          initial={{ x: 20, y: 72 }}
          zIndex={120}
          onSaved={quickAdd.discardDraft}
          onClose={quickAdd.discardDraft}
        />
      )}
    </>
  )
}

/*
 * Shows a dialog in which a channel is chosen, either to hand it back to the caller or to register
 * something with it along with a memo. The view (lists, tab and year) starts from remembered
 * targets and is updated when a load ends, while the query, the chosen target and the memo are
 * kept apart from it. A click on a row only sets the target; the footer button then runs the
 * action, which calls the owner and remembers the target. The list and the year chips hold no
 * state and report back through callbacks.
 */
import { CalendarDays, Check, Send, Star } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useIsOpen } from '~/foundation/async/use-is-open'
import { useLoad } from '~/foundation/async/use-load'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { UnderlinedTabs } from '~/foundation/kit/tabs/UnderlinedTabs'
import { keyedName } from '~/foundation/text/keyed-name'
import { tellChannelsApart } from '~/foundation/text/tell-apart'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { loadTargets } from './load-targets'
import { kindOfTarget, TargetIcon, TargetRow } from './TargetRow'
import { knownTargets, readRecentTargets, rememberRecentTarget, rememberTargets } from './target-memory'
import { allTargets, listedGroups, projectYears, type TargetView, withLists } from './target-view'
import { type ChannelTarget, noTargets, targetKinds } from './targets'

interface CommonProps {
  title?: string
  /** Neither listed nor offered among the recent ones. */
  excludeSlugs?: readonly string[]
  onCancel(): void
}

interface SelectProps extends CommonProps {
  mode: 'select'
  /**
   * Called on the footer button, not on a row click. The dialog doesn't call `onCancel`
   * afterwards, so the owner has to unmount it.
   */
  onPick(target: ChannelTarget): void
}

interface RegisterProps extends CommonProps {
  /**
   * May be left out, which means registering. Code that tells the modes apart must therefore
   * compare with 'select', not with 'register'.
   */
  mode?: 'register'
  /** What is registered: a memo that was typed for it is there again after a reload. */
  subject: string
  /** The memo to start with. */
  defaultBody?: string
  bodyPlaceholder?: string
  confirmLabel?: string
  /** Does what was asked for. Then the dialog closes by `onCancel`; a failure is shown inside it. */
  onConfirm(slug: string, memo: string): Promise<unknown>
}

/** The lists known from last time, and then the fresh ones. When nothing could be reached, those shown stay. */
function useTargetView() {
  // The initializer runs on mount only, so the stored lists aren't read and parsed again at each
  // render. With nothing known, `lists` stays undefined, which the dialog shows as loading.
  const [view, setView] = useState<TargetView>(() => {
    const blank: TargetView = { lists: undefined, tab: 'project', year: undefined }
    const known = knownTargets()
    return known ? withLists(blank, known) : blank
  })
  useLoad('targets', loadTargets, {
    onLoaded(fresh) {
      // `fresh` is undefined when no source answered; skipping it keeps the remembered lists for
      // the next opening.
      if (fresh) rememberTargets(fresh)
      // Starts from the state of this moment, so a tab or year picked while the load ran isn't
      // lost. The last fallback, `noTargets`, turns undefined lists into empty ones; without it
      // the loading sign would stay for good after a failed first load.
      setView((shown) => withLists(shown, fresh ?? shown.lists ?? noTargets))
    },
  })
  return [view, setView] as const
}

/** Chooses a channel, or the project or proposal that a channel belongs to. Open while mounted. */
export function TargetPickerDialog(props: SelectProps | RegisterProps) {
  const isSelect = props.mode === 'select'
  const { title = isSelect ? '채널·프로젝트 선택' : '채널에 등록', excludeSlugs = [], onCancel } = props
  const [view, setView] = useTargetView()
  // Read once and never set again, so the recent rows don't change order while the dialog is open.
  const [recent] = useState(readRecentTargets)
  const [query, setQuery] = useState('')
  // Held as a whole target and not looked up in the rows shown, so it stays chosen when another
  // tab, year or search hides its row. The line below the list then still names it.
  const [target, setTarget] = useState<ChannelTarget>()
  // The draft's key contains the subject, so memos for two subjects don't mix. The hook has to run
  // in select mode too, as hooks can't be conditional, though no memo field is drawn there.
  const [memo, setMemo, endMemo] = useDraft(`target-memo:${isSelect ? '' : props.subject}`, (!isSelect && props.defaultBody) || '')
  // A query of blanks counts as none: the tab, the year chips and the recent rows stay.
  const isSearching = query.trim() !== ''
  const known = view.lists ? allTargets(view.lists) : []
  // Built from the known targets and not from the rows shown, so what stands behind a name doesn't
  // change with the tab or the search.
  const slugOfNamesake = tellChannelsApart(known)
  // Since then they may have been renamed, or archived.
  const stillKnown = recent.flatMap(({ slug }) => known.find((target) => target.slug === slug) ?? [])
  // Closing it doesn't stop what it began.
  const isOpen = useIsOpen()

  const {
    run: confirm,
    isBusy: busy,
    error,
  } = useAction(
    async () => {
      // The button is disabled without a target; this check also lets TypeScript treat it as
      // present below.
      if (!target) return
      if (props.mode !== 'select') {
        // A rejection leaves the function here: the draft isn't ended, the dialog stays open, and
        // the target isn't remembered, so the user can try again with the same memo.
        await props.onConfirm(target.slug, memo)
        // Gets the memo that was sent, which may differ from what the field holds by the time the
        // request ends.
        endMemo(memo)
        // Another one may stand in its place by now.
        if (isOpen()) onCancel()
      }
      // Comes after the awaited registration, so a failed one doesn't enter the recent targets. It
      // also runs when the dialog was closed meanwhile.
      rememberRecentTarget(target)
      if (props.mode === 'select') props.onPick(target)
    },
    {
      onFailure(failure) {
        // Once the dialog is gone its error strip can't be seen, so the failure becomes a toast.
        // While it is open the strip alone tells it.
        if (!isOpen()) toast(errorMessage(failure), 'error', { title })
      },
    },
  )
  const close = () => {
    // While a registration runs, the draft is left to the action, which ends it only after
    // success. Ending it here would give up the memo of a request that may still fail.
    if (!busy) endMemo()
    onCancel()
  }

  return (
    <Modal
      open
      onClose={close}
      title={title}
      size="lg"
      bodyClassName="flex flex-col"
      footer={
        <>
          <Button onClick={close}>취소</Button>
          <Button
            variant="primary"
            disabled={!target}
            busy={busy}
            icon={isSelect ? <Check size={14} /> : <Send size={14} />}
            onClick={confirm}
          >
            {isSelect ? '선택' : (props.confirmLabel ?? '등록')}
          </Button>
        </>
      }
    >
      {/* Of one height, so that nothing moves while people choose. */}
      <div className="flex h-125 min-h-0 flex-col gap-3">
        <UnderlinedTabs
          label="종류"
          items={targetKinds.map(({ kind, label, list, icon: Icon }) => ({
            key: kind,
            label,
            icon: <Icon size={16} />,
            count: view.lists?.[list].length,
          }))}
          selected={isSearching ? null : view.tab}
          onSelect={(tab) => {
            // Spreading the view keeps its lists and year, so coming back to the projects finds
            // the same year chosen.
            setView({ ...view, tab })
            // During a search no tab is marked as selected. Without emptying the query, a click on
            // a tab would leave the search results standing.
            setQuery('')
          }}
          className="-mx-5 -mt-2 shrink-0 border-line border-b px-5 narrow:-mx-4 narrow:px-4"
        />
        <SearchField autoFocus placeholder="전체에서 검색 (프로젝트·제안·채널)" value={query} onSearch={setQuery} />
        {!isSearching && view.tab === 'project' && (
          <YearChips years={projectYears(view.lists?.projects ?? [])} chosen={view.year} onChoose={(year) => setView({ ...view, year })} />
        )}
        <div className="-mx-2 min-h-24 flex-1 overflow-y-auto px-2">
          {view.lists ? (
            <TargetList
              view={view}
              query={query}
              excludeSlugs={excludeSlugs}
              recent={isSearching ? [] : stillKnown.filter(({ slug }) => !excludeSlugs.includes(slug))}
              chosenSlug={target?.slug}
              slugOfNamesake={slugOfNamesake}
              onChoose={setTarget}
            />
          ) : (
            <Loading />
          )}
        </div>
        {target && (
          <p className="flex min-w-0 items-center gap-2 text-small">
            <span className="shrink-0 text-muted">등록 대상</span>
            <TargetIcon kind={target.kind} size={14} />
            <span className="truncate font-semibold text-ink">{keyedName(target.name, slugOfNamesake(target))}</span>
            <span className="shrink-0 text-muted">· {kindOfTarget(target.kind).label}</span>
          </p>
        )}
        {!isSelect && (
          <TextField
            aria-label="메모"
            placeholder={props.bodyPlaceholder ?? '메모 (선택)'}
            value={memo}
            onChange={(event) => setMemo(event.target.value)}
          />
        )}
        {error && <ErrorStrip text={error} />}
      </div>
    </Modal>
  )
}

interface YearChipsProps {
  years: number[]
  chosen: number | undefined
  onChoose(year: number): void
}

function YearChips({ years, chosen, onChoose }: YearChipsProps) {
  // Without years, as when the lists are still loading, the whole strip is left out, its calendar
  // icon included.
  if (years.length === 0) return null
  return (
    <div className="scrollbar-none flex shrink-0 items-center gap-1.5 overflow-x-auto">
      <CalendarDays size={16} className="text-faint" />
      {years.map((year) => (
        <button
          key={year}
          type="button"
          aria-pressed={year === chosen}
          onClick={() => onChoose(year)}
          className={classes(
            'h-6.5 shrink-0 rounded-8 border px-2.5 text-small transition-colors narrow:h-9',
            year === chosen
              ? 'border-indigo-200 bg-indigo-50 font-semibold text-indigo-700'
              : 'border-line-strong text-soft hover:bg-hover active:bg-press',
          )}
        >
          {year}년
        </button>
      ))}
    </div>
  )
}

interface TargetListProps {
  view: TargetView
  query: string
  excludeSlugs: readonly string[]
  recent: readonly ChannelTarget[]
  chosenSlug: string | undefined
  /** What stands behind a target's name, if another one has that name too. */
  slugOfNamesake(target: ChannelTarget): string
  onChoose(target: ChannelTarget): void
}

function TargetList({ view, query, excludeSlugs, recent, chosenSlug, slugOfNamesake, onChoose }: TargetListProps) {
  // Exclusion happens here for the groups only; the recent targets arrive already filtered by the
  // dialog.
  const groups = listedGroups(view, query, excludeSlugs)
  // Empty outside a search. It decides whether groups get a heading with their count and which
  // text an empty result shows.
  const sought = query.trim()
  // Shared by both sections, so a target may appear twice, once as recent and once in its group.
  // The keys don't clash because each section has its own children. The year is shown only for
  // projects found by a search, when the year chips are hidden.
  const row = (target: ChannelTarget, showYear = false) => (
    <TargetRow
      key={target.slug}
      target={target}
      identifier={slugOfNamesake(target)}
      isChosen={target.slug === chosenSlug}
      showYear={showYear}
      onChoose={onChoose}
    />
  )
  return (
    <>
      {recent.length > 0 && (
        <section className="mb-2 border-line border-b pb-2">
          <h3 className="flex items-center gap-1.5 px-2 py-1 font-semibold text-caption text-muted">
            <Star size={12} />
            최근 선택
          </h3>
          {recent.map((target) => row(target))}
        </section>
      )}
      {groups.map(({ kind, label, targets }) => (
        <section key={kind} aria-label={label}>
          {sought && (
            <h3 className="px-2 pt-2 pb-1 font-semibold text-caption text-muted">
              {label} {targets.length}
            </h3>
          )}
          {targets.map((target) => row(target, sought !== '' && kind === 'project'))}
        </section>
      ))}
      {groups.length === 0 && (
        <p className="py-10 text-center text-muted">{sought ? `'${sought}' 검색 결과가 없습니다` : kindOfTarget(view.tab).emptyText}</p>
      )}
    </>
  )
}

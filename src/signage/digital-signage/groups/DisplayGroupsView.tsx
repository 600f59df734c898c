/*
 * Lists the display groups and lets them be created, assigned and deleted. One load brings the
 * groups together with the playlists and schedules that their cards offer. After a successful
 * request the loaded groups are changed in place, without loading again. GroupCard holds a choice
 * that is not saved yet and waits for the promise of onAssign to let go of it.
 */
import { MonitorSpeaker, Plus } from 'lucide-react'
import { useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { NamePromptDialog } from '~/foundation/kit/dialogs/NamePromptDialog'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { PageBody } from '~/foundation/kit/page/Page'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import type { PluginContext } from '~/foundation/plugins/context'
import { forgetOnceGone } from '../pieces/forget-once-gone'
import { tellsFailure } from '../pieces/notices'
import { TabHeader } from '../pieces/TabHeader'
import type { SignageAssignment, SignageDisplayGroup } from '../records'
import { signageApi } from '../service'
import { GroupCard } from './GroupCard'

/**
 * The three requests run side by side and succeed or fail as one, so a card is not shown without
 * the playlists and schedules it has to offer.
 */
async function loadGroups() {
  const [groups, playlists, schedules] = await Promise.all([
    signageApi.listDisplayGroups(),
    signageApi.listPlaylists(),
    signageApi.listSchedules(),
  ])
  return { groups, playlists, schedules }
}

export function DisplayGroupsView({ ctx }: { ctx: PluginContext }) {
  const [isNaming, setIsNaming] = useState(false)
  const load = useLoad('groups', loadGroups, tellsFailure(ctx))
  // Takes a function and not a finished list, so that an answer that arrives late is applied to
  // the groups that load.update hands over, not to those of the render in which the request began.
  const change = (next: (groups: SignageDisplayGroup[]) => SignageDisplayGroup[]) =>
    load.update((data) => ({ ...data, groups: next(data.groups) }))

  const create = useAction(async (name: string) => {
    // The server's record is what gets appended, since its _id serves as the row's key and is
    // needed for later changes.
    const created = await signageApi.createDisplayGroup(name)
    change((groups) => [...groups, created])
  }, tellsFailure(ctx))
  /** A kind and what is chosen of it follow each other closely; the server is to get them in that order. */
  const [inTurn] = useState(createTurns)
  const assign = useAction(
    async (group: SignageDisplayGroup, assignment: SignageAssignment) => {
      // Only the request waits for its turn; the lines below run once this group's own answer is
      // there.
      const saved = await inTurn(() => signageApi.updateDisplayGroup(group, assignment))
      // Replaces the group where it stands, so the order of the cards stays. If the group was
      // deleted in the meantime, nothing matches and it does not come back.
      change((groups) => groups.map((other) => (other._id === saved._id ? saved : other)))
      ctx.notify('그룹 편성 저장됨', 'success')
    },
    { overlapping: true, ...tellsFailure(ctx) },
  )
  const remove = useAction(
    async ({ _id, name }: SignageDisplayGroup) => {
      const title = `'${name}' 그룹을 삭제할까요? (소속 화면은 그룹 해제됩니다)`
      // Ends before any request is sent, so a refusal leaves the server and the list untouched.
      if (!(await askConfirmation({ title, confirmLabel: '삭제', variant: 'danger' }))) return
      const forget = () => change((groups) => groups.filter((group) => group._id !== _id))
      // The removal is handed over as a callback together with the running request, so the card is
      // not taken off the page before the outcome is known.
      await forgetOnceGone(signageApi.deleteDisplayGroup(_id), forget)
    },
    { keyOf: ({ _id }) => _id, ...tellsFailure(ctx) },
  )

  return (
    <>
      <TabHeader title="그룹">
        <Button variant="primary" icon={<Plus size={14} />} onClick={() => setIsNaming(true)}>
          새 그룹
        </Button>
      </TabHeader>
      <PageBody>
        <Loaded load={load}>
          {({ groups, playlists, schedules }) =>
            groups.length === 0 ? (
              <EmptyState
                icon={<MonitorSpeaker size={20} />}
                title="그룹이 없습니다"
                description="여러 화면을 묶어 한 번에 편성하세요. 디스플레이 설정에서 그룹을 지정합니다."
              />
            ) : (
              groups.map((group) => (
                <RowBoundary key={group._id} record={group}>
                  <GroupCard
                    group={group}
                    playlists={playlists}
                    schedules={schedules}
                    onAssign={(assignment) => assign.run(group, assignment)}
                    onDelete={() => remove.run(group)}
                  />
                </RowBoundary>
              ))
            )
          }
        </Loaded>
      </PageBody>
      <NamePromptDialog
        open={isNaming}
        title="새 그룹"
        label="그룹 이름"
        placeholder={'예: "1층 로비 전체"'}
        onClose={() => setIsNaming(false)}
        onConfirm={(name) => {
          // The dialog closes before the request begins, so a failure is told by the notice of the
          // action and not inside the dialog.
          setIsNaming(false)
          void create.run(name)
        }}
      />
    </>
  )
}

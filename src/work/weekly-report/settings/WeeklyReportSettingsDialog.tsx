/*
 * Edits a user's weekly report settings as a draft and hands them on when they are complete.
 * Stored settings are turned into form fields, each control changes its own field of the draft,
 * and saving turns the form back into settings for the caller. Pickers also note text that was
 * typed but not chosen, which stops a save before the caller is asked. The draft ends on a
 * successful save or on cancelling; unmounting alone keeps it.
 */
import { type ReactNode, useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { FormErrorStrip } from '~/foundation/kit/states/ErrorState'
import { EmployeePicker } from '~/foundation/pickers/EmployeePicker'
import { createSearches, unpickedWarning } from '~/foundation/pickers/unpicked'
import type { PluginContext } from '~/foundation/plugins/context'
import { BusyNote } from '../BusyNote'
import { deadlineHours, deadlineWeekdays, defaultWeeklySettings, repositoryLines, type WeeklyReportSettings } from '../storage/settings'
import { storedTeamName } from '../storage/teams'
import { ChannelField } from './ChannelField'
import { TeamPicker } from './TeamPicker'
import { useKnownTeams } from './use-known-teams'

/** The repositories stay as they are typed, so that a new line can be begun. */
type Form = Omit<WeeklyReportSettings, 'githubRepos'> & { repositories: string }

/**
 * The list becomes one text with a repository per line: ['a', 'b'] is shown as 'a' and 'b' on two
 * lines. Empty lines survive while typing and are dropped by repositoryLines on saving.
 */
const formOf = ({ githubRepos, ...settings }: WeeklyReportSettings): Form => ({ ...settings, repositories: githubRepos.join('\n') })

/**
 * The way back from formOf, with names brought to their stored form. White space goes, and led
 * teams left empty by that are dropped: ['Platform Team', ' '] becomes ['PlatformTeam']. Throws
 * without a channel, so call it inside the save action, where the message is shown in the dialog.
 */
function settingsOf({ repositories, ...form }: Form): WeeklyReportSettings {
  if (!form.channelSlug) throw new Error('발송 채널을 선택하세요')
  return {
    ...form,
    team: storedTeamName(form.team),
    isManagerOf: form.isManagerOf.map(storedTeamName).filter(Boolean),
    githubRepos: repositoryLines(repositories),
  }
}

interface WeeklyReportSettingsDialogProps {
  ctx: PluginContext
  /**
   * May be replaced while the dialog is open: fields the user has not changed then follow the new
   * value.
   */
  settings: WeeklyReportSettings
  /**
   * A rejection keeps the dialog open with the draft intact, and its text is shown above the
   * preview line.
   */
  onSave(settings: WeeklyReportSettings): Promise<void>
  onClose(): void
}

export function WeeklyReportSettingsDialog({ ctx, settings, onSave, onClose }: WeeklyReportSettingsDialogProps) {
  // The settings are converted anew on each render, so that ones arriving late reach the fields
  // that are still untouched.
  const draft = useRecordDraft('weekly-report-settings', formOf(settings))
  const { fields: form, change } = draft
  const { known, register } = useKnownTeams(ctx)
  // Undefined means still loading and shows the busy note in place of the pickers. A failed load
  // gives an empty list instead, so a team can still be registered and chosen while the failure is
  // shown beneath.
  const teams = known.data ?? (known.error === undefined ? undefined : [])
  const loadingTeams = <BusyNote>팀 목록 가져오는 중…</BusyNote>
  // The initialiser runs once, so the same object lasts as long as the dialog. The four pickers
  // note their text in it under keys of their own; two pickers sharing a key would overwrite each
  // other's text.
  const [searches] = useState(createSearches)
  const save = useAction(
    async () => {
      // The form holds chosen values only, so text left in a search box would be lost without a
      // word if this check did not come first.
      const warning = unpickedWarning(searches.unpicked())
      if (warning) throw new Error(warning)
      await onSave(settingsOf(form))
      // Has to follow the awaited save: when that fails, this line is not reached and what was
      // typed remains for another try.
      draft.end()
      onClose()
    },
    { inline: true },
  )

  // Serves both the footer button and the modal's own closing. Without ending the draft, the
  // discarded edits would be back at the next opening.
  const cancel = () => {
    draft.end()
    onClose()
  }

  // Both team pickers draw on the same list and the same register function, so a team registered
  // in one is offered in the other too. Select boxes give strings, hence the Number calls: the
  // weekday's value is its index, so 수요일 is stored as 2.
  return (
    <Modal
      open
      size="md"
      title="주간보고 설정"
      description="디바이스 간 동기화됩니다."
      busy={save.isBusy}
      onClose={cancel}
      bodyClassName="flex flex-col gap-3"
      footer={
        <>
          <Button disabled={save.isBusy} onClick={cancel}>
            취소
          </Button>
          <Button variant="primary" busy={save.isBusy} onClick={() => save.run()}>
            저장
          </Button>
        </>
      }
    >
      <DraftNotice draft={draft} />
      <HintedFieldLabel label="발송 채널" hint="제출 시 이 채널에 메시지 발송. 운영자가 미리 생성한 채널 중 선택.">
        <ChannelField
          ctx={ctx}
          value={form.channelSlug}
          onChange={(channelSlug) => change({ channelSlug })}
          onType={(text) => searches.note('channel', text)}
        />
      </HintedFieldLabel>
      <HintedFieldLabel label="본인 팀" hint="조직 대시보드에서 팀별 묶음에 사용. 목록에서 선택하거나 새로운 팀을 등록할 수 있습니다.">
        {teams ? (
          <TeamPicker
            value={form.team}
            teams={teams}
            placeholder="본인 팀을 선택하거나 검색하세요"
            onChange={(team) => change({ team })}
            onRegister={register}
            onType={(text) => searches.note('team', text)}
          />
        ) : (
          loadingTeams
        )}
        <LoadFailure load={known} />
      </HintedFieldLabel>
      <HintedFieldLabel
        label="알림 받을 매니저 (cc)"
        hint="제출 시 메시지 끝에 @mention 자동 추가 → 메신저가 notification 발송. 검색하여 복수 선택 가능."
      >
        <EmployeePicker
          isMulti
          value={form.notifyTags}
          placeholder="알림 받을 매니저를 선택/검색하세요"
          onChange={(notifyTags) => change({ notifyTags })}
          onType={(text) => searches.note('notified', text)}
        />
      </HintedFieldLabel>
      <HintedFieldLabel
        label="내가 팀장인 팀 (취합용)"
        hint="비어있지 않으면 작성 화면에 '팀원 보고 가져오기' 활성. 검색하여 여러 팀 입력 가능."
      >
        {teams ? (
          <TeamPicker
            isMulti
            value={form.isManagerOf}
            teams={teams}
            placeholder="내가 관리하는 팀을 선택/검색하세요"
            onChange={(isManagerOf) => change({ isManagerOf })}
            onRegister={register}
            onType={(text) => searches.note('led', text)}
          />
        ) : (
          loadingTeams
        )}
        <LoadFailure load={known} />
      </HintedFieldLabel>
      <TextArea
        label="GitHub 저장소 (AI 초안용)"
        hint="AI 초안 생성 시 참조할 저장소/PR URL — 한 줄에 하나씩 여러 개. 예: https://github.com/org/repo"
        rows={3}
        placeholder={'https://github.com/org/repo\nhttps://github.com/org/another-repo'}
        className="[&_textarea]:font-mono"
        value={form.repositories}
        onChange={(event) => change({ repositories: event.target.value })}
      />
      <TextField
        label="내 GitHub username"
        hint="지정하면 그 사람의 커밋·PR 만 요약(비공개 저장소는 서버 GITHUB_TOKEN 필요). 비우면 기간 내 전체 커밋."
        placeholder="예: gildong-hong"
        value={form.githubUsername}
        onChange={(event) => change({ githubUsername: event.target.value.trim() })}
      />
      <HintedFieldLabel label="마감일" hint="마감 D-N 표시 + Phase 2 자동 reminder.">
        <div className="flex items-center gap-2">
          <SelectField
            aria-label="마감 요일"
            value={form.deadlineDayOffset}
            onChange={(event) => change({ deadlineDayOffset: Number(event.target.value) })}
          >
            {deadlineWeekdays.map((weekday, offset) => (
              <option key={weekday} value={offset}>
                {weekday}
              </option>
            ))}
          </SelectField>
          <SelectField
            aria-label="마감 시각"
            value={form.deadlineHour}
            onChange={(event) => change({ deadlineHour: Number(event.target.value) })}
          >
            {deadlineHours.map((hour) => (
              <option key={hour} value={hour}>
                {hour}:00
              </option>
            ))}
          </SelectField>
          <Button variant="plain" {...tooltip('기본값으로 되돌림')} onClick={() => change(formOf(defaultWeeklySettings))}>
            기본값
          </Button>
        </div>
      </HintedFieldLabel>
      {save.error && <FormErrorStrip text={save.error} />}
      {form.channelSlug && (
        <p className="text-small text-soft">
          제출 미리보기: #{form.channelSlug}
          {form.team && ` · 팀 ${form.team}`}
        </p>
      )}
    </Modal>
  )
}

/**
 * For fields whose control takes no hint of its own or that hold several controls. The hint comes
 * after the children, so a load failure or busy note stays next to the control it concerns.
 */
function HintedFieldLabel({ label, hint, children }: { label: string; hint: string; children: ReactNode }) {
  return (
    <FieldGroup label={label}>
      <div className="space-y-1">
        {children}
        <p className="text-muted text-small">{hint}</p>
      </div>
    </FieldGroup>
  )
}

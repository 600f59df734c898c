/*
 * Shows the grade definitions as chips and, while editing, as rows of text fields over a draft.
 * Typing replaces rows in the draft; saving checks them with `checkGradeRows`, loads the current
 * definitions, merges the changes into them and sends the whole set. The draft is ended after the
 * server has accepted, and then `write` shows the remap counts and reloads. A failed save
 * therefore leaves the rows as they were typed.
 */
import { Crown, Plus, X } from 'lucide-react'
import { useState } from 'react'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useDraft } from '~/foundation/drafts/use-draft'
import { mergeList } from '~/foundation/edits/merge'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Tag } from '~/foundation/kit/marks/Tag'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { toast } from '~/foundation/toast/toast'
import type { IamGradeDef, IamLeadership } from '../iam/records'
import { iamApi } from '../iam/service'
import { useWrites } from '../iam/use-writes'
import { KeyText } from '../pieces/badges'
import { Section } from '../pieces/sections'
import { EditButton, GradeChip, SaveButtons } from './grade-pieces'
import { checkGradeRows, type GradeRow, gradeRowsOf, juniorFirst, remapNotice, withNewGradeRow } from './grades'

interface GradeDefsEditorProps {
  defs: readonly IamGradeDef[]
  /**
   * Shown as a warning whenever it is not empty, during editing and to readers without the right
   * to edit as well.
   */
  unmapped: IamLeadership['unmapped_grades']
  mayManage: boolean
  /** Also ends the editing. */
  reload(): unknown
}

export function GradeDefsEditor({ defs, unmapped, mayManage, reload }: GradeDefsEditorProps) {
  // A save does not set this back here. `LeadershipTab` keys the editor by its load round, so the
  // next round mounts it anew with false.
  const [isEditing, setEditing] = useState(false)
  return (
    <Section
      title="직급 체계"
      hint="낮은 → 높은 서열 · 왕관 = 경영진(경영진 대시보드 열람)"
      actions={mayManage && !isEditing && <EditButton onClick={() => setEditing(true)} />}
    >
      {!isEditing && (
        <ul className="flex flex-wrap gap-1.5">
          {juniorFirst(defs).map(({ code, label, rank, is_executive }) => (
            <GradeChip key={code} isExecutive={is_executive}>
              {label} <KeyText>{`${code}·${rank}`}</KeyText>
            </GradeChip>
          ))}
        </ul>
      )}
      {unmapped.length > 0 && (
        <NoticeStrip level="warn">
          <div className="flex flex-wrap items-center gap-1.5">
            코드 미매핑 직급:
            {unmapped.map(({ label, count }) => (
              <Tag key={label} tone="amber">{`${label} ×${count}`}</Tag>
            ))}
            <span>— 편집에서 해당 직급의 별칭으로 추가하면 자동 연결됩니다</span>
          </div>
        </NoticeStrip>
      )}
      {isEditing && <GradeRows defs={defs} reload={reload} onCancel={() => setEditing(false)} />}
    </Section>
  )
}

/**
 * Each `name` is a text field of `GradeRow` and a key of `narrowSpans`. `as const` keeps the names
 * literal, which lets `row[name]` and `narrowSpans[name]` be typed.
 */
const textColumns = [
  { name: 'label', head: '표시명(한글)', placeholder: '대표이사' },
  { name: 'code', head: '코드(영문)', placeholder: 'ceo' },
  { name: 'rank', head: '서열', placeholder: undefined },
  { name: 'aliases', head: '별칭(쉼표로 구분)', placeholder: '대표, 수석' },
] as const

/**
 * Head and rows share this grid so that their columns line up: four texts, the crown and the
 * delete button.
 */
const rowGrid = 'grid grid-cols-6 items-center gap-1.5 @xl:grid-cols-[1fr_1fr_64px_1.5fr_40px_40px]'
/**
 * In a narrow container the six columns fill two lines: 2 + 2 + 2 for label, code and rank, then 4
 * for the aliases and 1 for each button.
 */
const narrowSpans = { label: '@max-xl:col-span-2', code: '@max-xl:col-span-2', rank: '@max-xl:col-span-2', aliases: '@max-xl:col-span-4' }

function GradeRows({ defs, reload, onCancel }: Pick<GradeDefsEditorProps, 'defs' | 'reload'> & { onCancel(): void }) {
  // `opened` is the base for the merge at saving. It travels with the rows, so edits are compared
  // with the definitions they began from, even when `defs` has changed since.
  const loaded = { opened: juniorFirst(defs), rows: gradeRowsOf(defs) }
  const [{ opened, rows }, setForm, endDraft, notice] = useDraft('org-grade-defs', loaded)
  // Passes `opened` on untouched; replacing it with newer definitions would make the merge mistake
  // the changes of others for edits made here.
  const setRows = (changed: GradeRow[]) => setForm({ opened, rows: changed })
  const { write, isBusy } = useWrites(reload)
  // Finds the row by identity, not by code, since two rows may hold the same code while someone
  // types. The row must come from the current `rows`, or nothing matches and the change is lost.
  const change = (row: GradeRow, patch: Partial<GradeRow>) => setRows(rows.map((other) => (other === row ? { ...row, ...patch } : other)))
  const send = async (edited: IamGradeDef[]) => {
    // The server takes them whole: what was changed here goes into what they are by now.
    const now = await iamApi.leadership().catch(() => undefined)
    // Falls back to the loaded `defs` when the request fails or its answer has no definitions, so
    // a save can still go ahead.
    const newest = juniorFirst(now?.grade_defs ?? defs)
    // Definitions are matched by code. A row changed from `senior` to `senior_2` no longer matches
    // its opened definition, while one with just a new label does.
    const remap = await iamApi.setGradeDefs(mergeList(opened, edited, newest, ({ code }) => code))
    // Reached after the server has accepted; a refusal throws on the line above and leaves the
    // draft alone. These `rows` belong to the render in which the save began, the same ones
    // `edited` was made from.
    endDraft({ opened, rows })
    return remap
  }
  const saveGradeDefs = () => {
    // Faulty rows end in a warning and no request. Otherwise the counts that `send` returns reach
    // `remapNotice` through `done`, so `send` has to keep returning them.
    const checked = checkGradeRows(rows)
    if ('warning' in checked) toast(checked.warning, 'warn')
    else void write({ send: () => send(checked.defs), done: remapNotice })
  }
  return (
    <>
      <DraftNotice draft={notice} />
      <div aria-hidden="true" className={classes(rowGrid, 'font-medium text-muted text-small @max-xl:hidden')}>
        {textColumns.map(({ head }) => (
          <span key={head}>{head}</span>
        ))}
        <span>경영진</span>
      </div>
      <ul className="space-y-1.5 @max-xl:space-y-4">
        {rows.map((row) => (
          <li key={row.key} className={rowGrid}>
            {textColumns.map(({ name, head, placeholder }) => (
              <TextField
                key={name}
                aria-label={head}
                placeholder={placeholder}
                inputMode={name === 'rank' ? 'numeric' : undefined}
                className={narrowSpans[name]}
                value={row[name]}
                onChange={(event) => change(row, { [name]: event.target.value })}
              />
            ))}
            <IconButton
              label="경영진(대표급) — 경영진 대시보드 열람"
              active={row.isExecutive}
              onClick={() => change(row, { isExecutive: !row.isExecutive })}
            >
              <Crown />
            </IconButton>
            <IconButton label="직급 삭제" onClick={() => setRows(rows.filter((other) => other !== row))}>
              <X />
            </IconButton>
          </li>
        ))}
      </ul>
      <div className="flex">
        <Button icon={<Plus size={14} />} onClick={() => setRows(withNewGradeRow(rows))}>
          직급 추가
        </Button>
        <SaveButtons
          isBusy={isBusy}
          onCancel={() => {
            // Cancelling gives up the draft as well, before the rows are unmounted.
            endDraft()
            onCancel()
          }}
          onSave={saveGradeDefs}
        />
      </div>
      <p className="text-muted text-small">
        저장하면 전 직원의 직급 코드가 새 정의로 재매핑됩니다. 코드는 시스템 판정용이라 한 번 정하면 유지하세요.
      </p>
    </>
  )
}

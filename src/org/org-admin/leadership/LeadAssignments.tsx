/*
 * Shows one division or team with its lead, or a warning when it has none, and lets editors
 * appoint a lead or turn the unit into the other kind. Both writes go through one `useWrites`, so
 * they share a busy flag, while other rows keep their own. After either one, `reload` brings the
 * units anew, and `LeadershipTab` groups them again by kind and parent.
 */
import { TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { RowControls } from '~/foundation/kit/lists/RowControls'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { leadTitleOf } from '../iam/labels'
import type { IamLeader } from '../iam/records'
import { useWrites } from '../iam/use-writes'
import { UnitIcon, UnitKindTag } from '../pieces/badges'
import { AppointButtons, AppointPicker, PersonName } from '../pieces/people'
import { appointLead, leadPlaceholder, otherKind, switchKind } from '../teams/team-writes'

interface LeadAssignmentsProps {
  unit: IamLeader
  mayEdit: boolean
  reload(): unknown
  /** For a division. */
  prominent?: boolean
}

export function LeadAssignments({ unit, mayEdit, reload, prominent = false }: LeadAssignmentsProps) {
  // Opening the picker hides the row's controls, so the kind cannot be switched from here while a
  // lead is being chosen.
  const [isPicking, setPicking] = useState(false)
  const { write, isBusy } = useWrites(reload)
  // An empty `lead_user_tag` means that nobody leads the unit; it brings up the warning in place
  // of a name.
  const { team_id, kind, lead_user_tag: holder } = unit
  // `kind` goes along with the id because a division and a team have different titles for their
  // lead. A null tag asks for the lead to be removed.
  const post = { holder, isBusy, onAppoint: (tag: string | null) => write(appointLead(team_id, kind, tag)) }
  return (
    <fieldset aria-label={unit.name} className="has-row-controls min-w-0 space-y-2 px-3 py-2">
      <div className="flex flex-wrap items-center gap-x-2.5 gap-y-1">
        <UnitIcon unit={unit} />
        <div className="min-w-0 grow basis-40">
          <div className="flex items-center gap-1.5">
            <span className={classes('truncate text-ink', prominent ? 'text-title' : 'font-medium')}>{unit.name}</span>
            <UnitKindTag kind={kind} />
          </div>
          <div className="flex h-7 items-center gap-2 text-small">
            <span className="shrink-0 text-muted">{leadTitleOf(kind)}</span>
            {holder ? (
              <PersonName tag={holder} name={unit.lead_display_name} />
            ) : (
              <span className="flex items-center gap-1 text-amber-700">
                <TriangleAlert size={14} />
                미지정
              </span>
            )}
          </div>
        </div>
        {mayEdit && !isPicking && (
          <RowControls className="ml-auto">
            <Button
              variant="plain"
              size="small"
              {...tooltip('본부/팀 전환')}
              disabled={isBusy}
              onClick={() => void write(switchKind(team_id, kind))}
            >
              {otherKind(kind).into}
            </Button>
            <AppointButtons {...post} onEdit={() => setPicking(true)} />
          </RowControls>
        )}
      </div>
      {isPicking && <AppointPicker {...post} placeholder={leadPlaceholder(kind)} onClose={() => setPicking(false)} />}
    </fieldset>
  )
}

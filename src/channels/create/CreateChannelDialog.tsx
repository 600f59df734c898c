/*
 * Collects the name, slug, description, visibility, priority and members of a new channel in a
 * modal form and creates the channel from them. One draft object holds the form: the sections get
 * it together with `onChange` and hand back a changed copy. The create action turns the draft into
 * a request, ends the draft, reloads the channel list, and only then navigates, reports the slug
 * and closes. Text in the member search is not part of the draft; it is noted separately, so that
 * a name left unpicked can stop the creation.
 */
import { Hash, Lock } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useIsOpen } from '~/foundation/async/use-is-open'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { ChoiceCard } from '~/foundation/kit/choices/ChoiceCard'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { TextField } from '~/foundation/kit/fields/TextField'
import { FormErrorStrip } from '~/foundation/kit/states/ErrorState'
import { createSearches } from '~/foundation/pickers/unpicked'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels } from '~/foundation/store/load-channels'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { type ChannelDraft, canCreate, creationRequest, newDraft, withName, withSlug, withTypedTag } from './channel-draft'
import { FormSection } from './FormSection'
import { MemberSection } from './MemberSection'
import { isValidSlug, longestSlug } from './slug'
import { useCreateT } from './texts'

export interface CreateChannelDialogProps {
  onClose(): void
  /** Called with the new channel's slug. */
  onCreated?(slug: string): void
  /**
   * Fills in the name and, through `newDraft`, the slug. It is also part of the key the draft is
   * kept under, so a dialog opened with another initial name doesn't share its draft.
   */
  initialName?: string
  /** Opens the new channel; true when absent. */
  navigateOnCreate?: boolean
}

export function CreateChannelDialog({ onClose, onCreated, initialName = '', navigateOnCreate = true }: CreateChannelDialogProps) {
  const t = useCreateT()
  const me = useAppStore((state) => state.settings?.user_tag)
  const [draft, setDraft, endDraft] = useDraft(`new-channel:${initialName}`, newDraft(initialName))
  // Passed as an initializer, so that later renders keep the same object: the member section notes
  // its text there, and the create action asks it for what was left.
  const [searches] = useState(createSearches)
  // Closing it doesn't stop what it began.
  const isOpen = useIsOpen()
  const {
    run: create,
    isBusy: isCreating,
    error,
  } = useAction(
    async () => {
      // Comes before the request, so nothing has been created when this throws. Going on would
      // leave out a person the user had typed but not picked.
      const name = searches.unpicked()
      if (name) throw new Error(t('create.memberUnpicked', { name }))
      // Somebody whose tag was typed is meant, also without a press on "add".
      await api.createChannel(creationRequest(withTypedTag(draft, me)))
      // Only reached when the request has succeeded; a failed one throws above and leaves the
      // draft for another try.
      endDraft(draft)
      // The channel stands, whether the list can be read or not.
      await loadChannels().catch(() => undefined)
      // `creationRequest` passes the slug on unchanged, so this is the one the channel was created
      // with.
      if (navigateOnCreate) openConversation(draft.slug)
      onCreated?.(draft.slug)
      // The dialog may have been closed while the request ran; `close` has then called `onClose`
      // already.
      if (isOpen()) onClose()
    },
    {
      onFailure(failure) {
        // While the dialog is open, the strip at the end of the form shows the failure. Once it is
        // closed that strip is gone, and a toast is the way left to tell the user.
        if (!isOpen()) toast(errorMessage(failure), 'error', { title: t('create.title') })
      },
    },
  )

  // Closing gives up what was filled in, except while a creation is running: its outcome is still
  // open, and a failure would otherwise cost the user the whole form. Cancel is disabled and
  // Escape is off during that time, so this case is for the other ways to close.
  const close = () => {
    if (!isCreating) endDraft()
    onClose()
  }
  return (
    <Modal
      open
      onClose={close}
      closeOnBackdrop={false}
      closeOnEsc={!isCreating}
      size="lg"
      title={t('create.title')}
      closeLabel={t('common.close')}
      footer={
        <>
          <Button disabled={isCreating} onClick={close}>
            {t('common.cancel')}
          </Button>
          <Button variant="primary" busy={isCreating} disabled={!canCreate(draft)} onClick={create}>
            {t(isCreating ? 'create.submitting' : 'create.submit')}
          </Button>
        </>
      }
    >
      <div inert={isCreating} className="flex flex-col gap-5">
        <BasicsSection draft={draft} onChange={setDraft} />
        <VisibilitySection draft={draft} onChange={setDraft} />
        <PrioritySection draft={draft} onChange={setDraft} />
        <MemberSection draft={draft} onChange={setDraft} onType={(text) => searches.note('member', text)} />
        {error && <FormErrorStrip text={error} />}
      </div>
    </Modal>
  )
}

/**
 * `onChange` replaces the whole draft, so a section that changes one field has to bring the others
 * along.
 */
interface SectionProps {
  draft: ChannelDraft
  onChange(draft: ChannelDraft): void
}

/**
 * Name and slug go through `withName` and `withSlug` because one can change the other: the name
 * "Build Alerts!" puts "build-alerts" into the slug field, but a slug typed by hand stays as the
 * name goes on changing. An empty slug shows no error, since the user may not have got to it yet;
 * `canCreate` still keeps the submit button disabled.
 */
function BasicsSection({ draft, onChange }: SectionProps) {
  const t = useCreateT()
  return (
    <FormSection title={t('create.sectionBasic')}>
      <TextField
        autoFocus
        label={t('create.fieldName')}
        placeholder={t('create.placeholderName')}
        maxLength={64}
        value={draft.name}
        onChange={(event) => onChange(withName(draft, event.target.value))}
      />
      <TextField
        label={t('create.fieldSlug')}
        hint={t('create.slugHint')}
        error={draft.slug && !isValidSlug(draft.slug) ? t('create.slugError') : undefined}
        placeholder="build-alerts"
        maxLength={longestSlug}
        startElement={<Hash size={14} />}
        autoCapitalize="none"
        autoComplete="off"
        spellCheck={false}
        style={{ fontFamily: 'var(--font-mono)' }}
        value={draft.slug}
        onChange={(event) => onChange(withSlug(draft, event.target.value))}
      />
      <TextField
        label={t('create.fieldDescription')}
        hint={t('create.descHint')}
        placeholder={t('create.placeholderDescription')}
        maxLength={200}
        value={draft.description}
        onChange={(event) => onChange({ ...draft, description: event.target.value })}
      />
    </FormSection>
  )
}

/**
 * `as const` keeps each `key` a literal type, which is what lets it be assigned to `visibility` in
 * the draft; a plain string would not fit.
 */
const visibilities = [
  { key: 'public', icon: <Hash />, label: 'create.visPublic', description: 'create.visPublicDesc' },
  { key: 'private', icon: <Lock />, label: 'create.visPrivate', description: 'create.visPrivateDesc' },
] as const

/**
 * The choice reaches beyond this section: `MemberSection` reads it from the same draft and changes
 * its title and hint for a private channel.
 */
function VisibilitySection({ draft, onChange }: SectionProps) {
  const t = useCreateT()
  return (
    <FormSection title={t('create.sectionVisibility')}>
      <Choices label={t('create.sectionVisibility')}>
        {visibilities.map(({ key, icon, label, description }) => (
          <ChoiceCard
            key={key}
            name="visibility"
            icon={icon}
            title={t(label)}
            description={t(description)}
            selected={draft.visibility === key}
            onSelect={() => onChange({ ...draft, visibility: key })}
          />
        ))}
      </Choices>
    </FormSection>
  )
}

const priorities = [
  { key: 'low', label: 'create.priLow', description: 'create.priLowDesc' },
  { key: 'normal', label: 'create.priNormal', description: 'create.priNormalDesc' },
  { key: 'high', label: 'create.priHigh', description: 'create.priHighDesc' },
] as const

/**
 * The chosen key is sent as the channel's `default_priority`. A new draft starts with "normal", so
 * there is a selected card from the beginning.
 */
function PrioritySection({ draft, onChange }: SectionProps) {
  const t = useCreateT()
  return (
    <FormSection title={t('create.sectionNotify')}>
      <div>
        <p className="mb-1 font-medium text-small text-soft">{t('create.fieldDefaultPriority')}</p>
        <Choices label={t('create.fieldDefaultPriority')}>
          {priorities.map(({ key, label, description }) => (
            <ChoiceCard
              key={key}
              name="priority"
              title={t(label)}
              description={t(description)}
              selected={draft.priority === key}
              onSelect={() => onChange({ ...draft, priority: key })}
            />
          ))}
        </Choices>
        <p className="mt-1 text-muted text-small">{t('create.defaultPriorityHint')}</p>
      </div>
    </FormSection>
  )
}

/**
 * Gives the cards a common accessible name, as the visible heading or paragraph above them isn't
 * linked to the group.
 */
function Choices({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div role="radiogroup" aria-label={label} className="flex gap-2">
      {children}
    </div>
  )
}

/*
 * Pieces shared by the form for a new account and the page of a stored one: the form frame, a
 * labelled text field, the choice of protocol, the server rows and the line for a test verdict.
 * They keep no account data themselves. Values come in as props and changes go up, for servers as
 * a partial object holding just the server that was touched. The frame checks the number fields
 * before it passes a submit on, and both forms depend on that.
 */
import { CircleCheck, CircleX, ShieldCheck } from 'lucide-react'
import { type ComponentProps, type ReactNode, useId } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { classes } from '~/foundation/kit/classes'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { MailConnectionTestResult } from '~/platform/bridge/tool-records/mail-settings'
import { type MailHelpTopic, mailHelpTopics } from '../../help/topics'
import { type IncomingServer, type Protocol, protocolNames, type SmtpServer, withSmtpPort } from './servers'

/**
 * Names the server group and the verdict row alike, so that both read the same; 'imap' gives 받는 메일
 * (IMAP).
 */
export const incomingTitle = (protocol: Protocol) => `받는 메일 (${protocolNames[protocol]})`
export const outgoingTitle = '보내는 메일 (SMTP)'

interface AccountFormProps {
  onSubmit(): void
  children: ReactNode
  buttons: ReactNode
  /** A line about safety at the very end. */
  assurance: string
}

/**
 * Enter and the submit button both arrive at the form's submit event, so they share the check
 * below. The submit button has to be among `buttons`, which are placed inside the form.
 */
export function AccountForm({ onSubmit, children, buttons, assurance }: AccountFormProps) {
  const submit = useAction(() => {
    // Throws when a number field holds text that can't be read, such as 58T, and onSubmit is then
    // not called.
    requireReadFields()
    onSubmit()
  })
  return (
    <form
      noValidate
      className="flex flex-col gap-4"
      onSubmit={(event) => {
        // Otherwise the browser would submit the form itself and load a page.
        event.preventDefault()
        void submit.run()
      }}
    >
      {children}
      <div className="flex justify-end gap-2">{buttons}</div>
      <p className="flex items-center gap-1.5 border-line border-t pt-3 text-muted text-small">
        <ShieldCheck size={14} />
        {assurance}
      </p>
    </form>
  )
}

/**
 * Accepts what TextField accepts, but hands the text to onChange instead of the event.
 */
interface AccountFormFieldProps extends Omit<ComponentProps<typeof TextField>, 'onChange'> {
  label: string
  icon?: ReactNode
  optional?: boolean
  onChange(text: string): void
}

/**
 * The caller's props come after autoComplete="off" and so can replace it, as the password fields
 * do with new-password. The id comes after them, which keeps the label tied to its input. The mark
 * of an optional field lies outside the label and is not part of the input's name.
 */
export function AccountFormField({ label, icon, optional, onChange, ...input }: AccountFormFieldProps) {
  const id = useId()
  return (
    <div>
      <div className="mb-1 flex gap-1.5 text-small">
        <label htmlFor={id} className="font-medium text-soft">
          {label}
        </label>
        {optional && <span className="text-muted">선택</span>}
      </div>
      <TextField autoComplete="off" {...input} id={id} startElement={icon} onChange={(event) => onChange(event.target.value)} />
    </div>
  )
}

const protocols = [
  { key: 'imap', label: 'IMAP (권장)' },
  { key: 'pop3', label: 'POP3' },
] as const

interface ProtocolChoiceProps {
  protocol: Protocol
  /** Not called for the one that is chosen already. */
  onChange(protocol: Protocol): void
  onOpenHelp?(topic: MailHelpTopic): void
}

/**
 * Choosing the current protocol again is swallowed here, so a caller may take each call as a
 * change, as the add form does when it drops its test result. The help button needs type="button",
 * since a plain button inside a form submits it.
 */
export function ProtocolChoice({ protocol, onChange, onOpenHelp }: ProtocolChoiceProps) {
  return (
    <FieldGroup label="수신 방식">
      <div className="flex items-center gap-3">
        <SegmentedTabs size="md" items={protocols} selected={protocol} onSelect={(chosen) => chosen !== protocol && onChange(chosen)} />
        {onOpenHelp && (
          <button
            type="button"
            {...tooltip('IMAP과 POP3의 차이')}
            className="text-accent-ink text-small hover:underline narrow:min-h-11"
            onClick={() => onOpenHelp(mailHelpTopics.imapVsPop3)}
          >
            IMAP과 POP3 차이
          </button>
        )}
      </div>
    </FieldGroup>
  )
}

interface Servers {
  imap: IncomingServer
  smtp: SmtpServer
}

interface ServerRowsProps extends Servers {
  protocol: Protocol
  onChange(change: Partial<Servers>): void
}

/**
 * The handlers copy a server with one value replaced. An SMTP port goes through withSmtpPort,
 * which sets the security along with it: typing 587 over 465 turns the tag from SSL to STARTTLS.
 * The incoming row shows SSL whatever its port.
 */
export function ServerRows({ protocol, imap, smtp, onChange }: ServerRowsProps) {
  return (
    <>
      <ServerSettingsRow
        title={incomingTitle(protocol)}
        security="SSL"
        server={imap}
        onHost={(host) => onChange({ imap: { ...imap, host } })}
        onPort={(port) => onChange({ imap: { ...imap, port } })}
      />
      <ServerSettingsRow
        title={outgoingTitle}
        security={smtp.secure === 'ssl' ? 'SSL' : 'STARTTLS'}
        server={smtp}
        onHost={(host) => onChange({ smtp: { ...smtp, host } })}
        onPort={(port) => onChange({ smtp: withSmtpPort(smtp, port) })}
      />
    </>
  )
}

interface ServerSettingsRowProps {
  title: string
  security: string
  server: { host: string; port: number }
  onHost(host: string): void
  /** An emptied field gives 0. */
  onPort(port: number): void
}

/**
 * Port 0 stands for an empty field: it is shown as empty, and emptying the field gives 0 back,
 * which canSave refuses.
 */
function ServerSettingsRow({ title, security, server, onHost, onPort }: ServerSettingsRowProps) {
  // The tag is part of the group's label, so the group is named, for example, 보내는 메일 (SMTP) SSL,
  // and its name changes with the security.
  const legend = (
    <span className="flex items-center gap-1.5">
      {title} <Tag>{security}</Tag>
    </span>
  )
  return (
    <FieldGroup label={legend}>
      <div className="flex gap-2">
        <TextField
          aria-label="호스트"
          className="flex-1"
          autoCapitalize="none"
          spellCheck={false}
          value={server.host}
          onChange={(event) => onHost(event.target.value)}
        />
        <NumberField
          aria-label="포트"
          className="w-20"
          grouped={false}
          min={0}
          value={server.port || null}
          onChange={(port) => onPort(port ?? 0)}
        />
      </div>
    </FieldGroup>
  )
}

/**
 * An empty or missing error text falls back to 실패, so a failed row never stands without words.
 */
export function ConnectionTestRow({ label, verdict }: { label: string; verdict: MailConnectionTestResult['imap'] }) {
  const Mark = verdict.ok ? CircleCheck : CircleX
  return (
    <li className={classes('flex gap-2 py-2', verdict.ok ? 'text-emerald-700' : 'text-rose-700')}>
      <Mark size={16} className="mt-0.5 shrink-0" />
      <span className="shrink-0 text-body">{label}</span>
      <span className="min-w-0 flex-1 text-right">{verdict.ok ? '연결됨' : verdict.error || '실패'}</span>
    </li>
  )
}

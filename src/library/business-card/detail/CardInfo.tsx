/*
 * Lists the filled fields of a card in the order of shownFields, with links for those that can be
 * dialled, mailed or opened.
 */
import type { ReactNode } from 'react'
import { ExternalLink } from '~/foundation/text/ExternalLink'
import { contactFieldIcons } from '../../contact-text/field-icons'
import type { ContactField } from '../../contact-text/parsed-contact'
import { shownFields } from '../field-labels'
import type { BusinessCard } from '../storage/card'

/**
 * An empty prefix still makes a link, with the value itself as its target; a field that is not
 * named here stays plain text.
 */
const linkPrefixes: Partial<Record<ContactField, string>> = { phone: 'tel:', mobile: 'tel:', email: 'mailto:', url: '' }

export function CardInfo({ card }: { card: BusinessCard }) {
  return (
    <dl className="grid grid-cols-1 gap-3">
      {shownFields.map(({ field, label }) => {
        const value = card[field]
        const prefix = linkPrefixes[field]
        const link = prefix === undefined ? undefined : prefix + value
        // An empty or missing value yields no row, so a link built from null above is never shown.
        // A phone of 123 gets "tel:123".
        return value && <CardInfoRow key={field} label={label} icon={contactFieldIcons[field]} value={value} link={link} />
      })}
    </dl>
  )
}

interface CardInfoRowProps {
  label: string
  icon: ReactNode
  value: string
  link?: string
}

function CardInfoRow({ label, icon, value, link }: CardInfoRowProps) {
  return (
    <div>
      <dt className="flex items-center gap-1.5 text-muted text-small">
        {icon}
        {label}
      </dt>
      <dd className="select-text whitespace-pre-wrap pl-5 text-ink">{link ? <ExternalLink href={link}>{value}</ExternalLink> : value}</dd>
    </div>
  )
}

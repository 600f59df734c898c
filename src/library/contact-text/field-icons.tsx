/*
 * Gives each contact field the small icon that stands before its label in the form.
 */
import { BriefcaseBusiness, Building2, Globe, Languages, Mail, MapPin, Phone, Smartphone, StickyNote, User, Users } from 'lucide-react'
import type { ReactNode } from 'react'
import type { ContactField } from './parsed-contact'

/**
 * The Record type demands an entry for every ContactField, so a field added without an icon fails
 * to compile.
 */
export const contactFieldIcons: Record<ContactField, ReactNode> = {
  name: <User size={14} />,
  name_en: <Languages size={14} />,
  company: <Building2 size={14} />,
  department: <Users size={14} />,
  title: <BriefcaseBusiness size={14} />,
  mobile: <Smartphone size={14} />,
  phone: <Phone size={14} />,
  email: <Mail size={14} />,
  url: <Globe size={14} />,
  address: <MapPin size={14} />,
  notes: <StickyNote size={14} />,
}

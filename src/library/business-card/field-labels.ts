import type { LabelledField } from '../contact-text/ContactTextForm'

/** A card's fields as the detail and the crop editor show them. */
export const shownFields: readonly LabelledField[] = [
  { field: 'name', label: '이름' },
  { field: 'name_en', label: '영문 이름' },
  { field: 'company', label: '회사' },
  { field: 'department', label: '부서' },
  { field: 'title', label: '직책' },
  { field: 'phone', label: '전화' },
  { field: 'mobile', label: '휴대폰' },
  { field: 'email', label: '이메일' },
  { field: 'url', label: 'URL' },
  { field: 'address', label: '주소' },
  { field: 'notes', label: '메모' },
]

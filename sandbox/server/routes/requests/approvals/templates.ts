/*
 * Defines the approval forms as plain data. The routes offer them to the client and check new
 * documents against their required fields, and the seed builds its documents from them.
 */
import type { ApprovalTemplate } from '~/platform/bridge/tool-records/approvals'

/**
 * Fields are required unless made with optionalField. The label also appears in the refusal when
 * the value is empty.
 */
const field = (key: string, label: string, type: string, placeholder = '') => ({ key, label, type, required: true, placeholder })
/**
 * Takes the same arguments as `field`. `required: false` must come after the spread, or the true
 * from `field` would win.
 */
const optionalField: typeof field = (...named) => ({ ...field(...named), required: false })

/**
 * Documents refer to a form by its key, so keys must stay unique and stable. The order of fields
 * matters too, because the seed fills them by position.
 */
export const templates: ApprovalTemplate[] = [
  {
    key: 'general',
    name: '일반 기안',
    description: '정해진 양식이 없는 결재',
    fields: [field('content', '내용', 'textarea', '결재 받을 내용')],
  },
  {
    key: 'leave',
    name: '휴가 신청서',
    description: '연차, 반차, 경조 휴가',
    fields: [
      field('start_date', '시작일', 'date'),
      field('end_date', '종료일', 'date'),
      field('days', '일수', 'number'),
      field('reason', '사유', 'textarea'),
    ],
  },
  {
    key: 'expense',
    name: '지출 결의서',
    description: '비용 지급 요청',
    fields: [field('amount', '금액 (원)', 'number'), optionalField('payee', '지급처', 'text'), field('details', '지출 내역', 'textarea')],
  },
  {
    key: 'purchase',
    name: '구매 품의서',
    description: '장비와 소프트웨어 구매',
    fields: [
      field('item', '품목', 'text', '예: 27형 모니터 2대'),
      field('amount', '예상 금액 (원)', 'number'),
      optionalField('reason', '구매 사유', 'textarea'),
    ],
  },
  {
    key: 'trip',
    name: '출장 신청서',
    fields: [field('place', '출장지', 'text'), optionalField('start_date', '출발일', 'date'), field('purpose', '목적', 'textarea')],
  },
]

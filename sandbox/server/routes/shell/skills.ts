import type { Context } from '../../context'
import { Refusal } from '../../refusal'

/** Skills of a command-line assistant that the company offers; the desktop host installs them. */
export const publishedSkills = [
  {
    name: 'parlora-reports',
    description: '이번 주 채널 대화와 업무를 모아 주간 보고 초안을 씁니다. 팀 보고서 양식을 따르고, 빠진 항목은 물어봅니다.',
    version: '1.2.0',
    commands: ['reports', 'reports-share', 'reports-outline'],
    usage: ['작업 폴더에서 아래 명령을 입력합니다.', '/reports', '기간을 적지 않으면 이번 주를 씁니다.'],
    examples: ['/reports 지난주', '/reports-share 디자인 이야기'],
  },
  {
    name: 'parlora-meeting-notes',
    description: '회의 메모를 결정 사항과 할 일로 정리합니다.',
    version: '0.4.1',
    commands: [],
    usage: ['회의 메모가 있는 파일을 열고 정리를 부탁하세요.'],
    examples: [],
  },
]

/** What anybody may read about the skills. */
export function routes({ app }: Context): void {
  app.get<{ Params: { name: string } }>('/skills/:name/manifest.json', async ({ params }) => {
    const skill = publishedSkills.find(({ name }) => name === params.name)
    if (!skill) throw new Refusal(404, 'No skill has this name.')
    return { usage: skill.usage, examples: skill.examples }
  })
}

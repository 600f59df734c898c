import { type ScenarioPack, type ScenarioStep, scenarioTargetSelector } from '../../scenario'

const CHANNEL_ONBOARDING_PACK_ID = 'onboarding'
const CHANNEL_ONBOARDING_SCENARIO_ID = 'channel-basics'

/** The tour needs somebody to guide, and never insists. */
const tourStepPreset = { interactiveOnly: true, optional: true } as const

const channels = scenarioTargetSelector('sidebar-channels')
const composer = scenarioTargetSelector('message-composer')
const search = scenarioTargetSelector('channel-search')

/** Whether the field holds more than blanks. */
function isFilled(selector: string): boolean {
  const field = document.querySelector(selector)
  return (field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement) && field.value.trim() !== ''
}

const timeToTry = 120_000

const channelOnboardingSteps: ScenarioStep[] = [
  {
    ...tourStepPreset,
    id: 'welcome',
    kind: 'given',
    mode: 'confirm',
    title: '채널이란?',
    instruction:
      '채널은 주제나 팀별로 대화와 파일이 모이는 곳입니다. 나중에 들어온 동료도 지난 기록을 읽을 수 있어요.\n“다음”을 눌러 시작하세요.',
  },
  {
    ...tourStepPreset,
    id: 'where-channels',
    kind: 'given',
    mode: 'confirm',
    title: '채널 목록 찾기',
    instruction: '왼쪽 사이드바의 이 목록에 내 채널이 있습니다. 고정한 채널은 맨 위에 모입니다.',
    target: channels,
  },
  {
    ...tourStepPreset,
    id: 'enter-channel',
    kind: 'when',
    mode: 'manual',
    title: '채널에 들어가기',
    instruction: '목록에서 채널 하나를 클릭해 들어가 보세요. 아직 채널이 없다면 건너뛰어도 됩니다.',
    // The first channel. The heading would fold the list away.
    target: `${channels} + button`,
    pollMs: 400,
    timeoutMs: timeToTry,
    check({ app }) {
      const { view, currentChannel } = app.getState()
      if (view !== 'channel' || !currentChannel) return { pass: false, detail: '채널을 여는 것을 기다리는 중' }
      return { pass: true, detail: `#${currentChannel} 채널에 들어왔습니다` }
    },
  },
  {
    ...tourStepPreset,
    id: 'focus-composer',
    kind: 'when',
    mode: 'manual',
    title: '메시지 입력창 써 보기',
    instruction: '메시지 입력창을 클릭해 보세요. 글을 쓰고 Enter 를 누르면 채널의 모든 멤버에게 전송됩니다.',
    target: composer,
    pollMs: 350,
    timeoutMs: timeToTry,
    check() {
      const isUsed = document.activeElement?.matches(composer) || isFilled(composer)
      return isUsed ? { pass: true, detail: '입력창을 찾았습니다' } : { pass: false, detail: '입력창 클릭을 기다리는 중' }
    },
  },
  {
    ...tourStepPreset,
    id: 'try-search',
    kind: 'when',
    mode: 'manual',
    title: '채널 검색하기',
    instruction: '검색창에 한 글자만 입력해 보세요. 채널 목록이 바로 좁혀집니다.',
    target: search,
    pollMs: 350,
    timeoutMs: timeToTry,
    check: () => (isFilled(search) ? { pass: true, detail: '검색해 보았습니다' } : { pass: false, detail: '검색어 입력을 기다리는 중' }),
  },
  {
    ...tourStepPreset,
    id: 'add-channel',
    kind: 'given',
    mode: 'confirm',
    title: '채널 추가하기',
    instruction: '사이드바 위쪽의 + 버튼으로 새 채널을 만들거나 다른 채널을 둘러볼 수 있습니다.',
    target: scenarioTargetSelector('channel-add'),
  },
  {
    ...tourStepPreset,
    id: 'done',
    kind: 'then',
    mode: 'confirm',
    title: '정리',
    instruction: '네 가지를 익혔습니다: 채널 찾기, 들어가서 메시지 쓰기, 검색하기, 추가하기.\n이제 동료에게 첫 메시지를 보내 보세요!',
  },
]

const channelOnboardingPack: ScenarioPack = {
  id: CHANNEL_ONBOARDING_PACK_ID,
  title: '시작하기',
  group: '둘러보기',
  scenarios: [
    {
      id: CHANNEL_ONBOARDING_SCENARIO_ID,
      title: '채널 기본 익히기',
      summary:
        '채널이 무엇인지, 어떻게 들어가고 메시지를 쓰고 검색하고 추가하는지 직접 해 보며 1분 만에 익힙니다. 처음 쓰는 분께 권합니다.',
      tags: ['onboarding', 'channel', 'basics'],
      estimatedMin: 1,
      steps: channelOnboardingSteps,
    },
  ],
}

export const pack = channelOnboardingPack

import type { Desktop, Service } from '../../process/desktop'
import { claudeChat } from './claude-chat'

export const service = (desktop: Desktop): Service => ({
  'ai.claude-chat': claudeChat(desktop),
})

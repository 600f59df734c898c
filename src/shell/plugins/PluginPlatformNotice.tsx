/*
 * Explains why a plugin is not available on the present host and names the hosts that have it. The
 * wording comes from platformNoticeTexts, which only computes strings; the component adds tags for
 * the device features needed and, where it helps, a button to the desktop app.
 */
import { Download, Lock, Monitor } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Tag } from '~/foundation/kit/marks/Tag'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { RegisteredPlugin } from '~/foundation/plugins/manifest'
import { capabilityLabels, type PluginPlatform, platformLabel } from '~/foundation/plugins/requirement-labels'
import { restUrl } from '~/platform/bridge/host'

/** Where the desktop app is offered: set at build time, else the server's own start page. */
const productSiteUrl: string = import.meta.env.VITE_PRODUCT_SITE_URL || restUrl('/')

interface PluginPlatformNoticeProps {
  manifest: RegisteredPlugin
  /** The host that cannot run it. */
  platform?: PluginPlatform
}

/** Stands in place of a plugin that this host cannot run, and says where it does. */
export function PluginPlatformNotice({ manifest, platform = 'web' }: PluginPlatformNoticeProps) {
  // A manifest may leave the capabilities out; the list of tags is then not drawn.
  const capabilities = manifest.nativeCapabilities ?? []
  const { title, description } = platformNoticeTexts(manifest, platform)
  // The download button needs both conditions: the user is not on the desktop already, and the
  // plugin does run there. With noopener the new page gets no handle on this window.
  return (
    <EmptyState
      icon={
        <span className="relative">
          <Monitor size={20} />
          <Lock size={12} strokeWidth={2.5} className="absolute -right-2 -bottom-1.5 box-content rounded-full bg-indigo-50 p-0.5" />
        </span>
      }
      title={title}
      description={description}
      action={
        <>
          {capabilities.length > 0 && (
            <ul className="flex max-w-80 flex-wrap justify-center gap-1.5">
              {capabilities.map((capability) => (
                <li key={capability} className="flex">
                  <Tag>{capabilityLabels[capability]}</Tag>
                </li>
              ))}
            </ul>
          )}
          {platform !== 'desktop' && manifest.platforms.includes('desktop') && (
            <Button onClick={() => window.open(productSiteUrl, '_blank', 'noopener')}>
              <Download size={14} />
              데스크톱 앱 다운로드
            </Button>
          )}
        </>
      }
    />
  )
}

export function platformNoticeTexts({ name, platforms, nativeCapabilities }: RegisteredPlugin, platform: PluginPlatform) {
  // For platforms web and desktop, seen on web, this leaves desktop, and the title ends in that
  // label.
  const others = platforms.filter((other) => other !== platform)
  // Falls back to desktop when no other platform remains, so the texts still name a place.
  const there = (others.length > 0 ? others : ['desktop' as const]).map(platformLabel).join('·')
  const here = platformLabel(platform)
  // Missing and empty capabilities both give the second description, which speaks of a poor fit
  // and not of a lacking device feature.
  return {
    title: `${name} — ${there} 전용`,
    description: nativeCapabilities?.length
      ? `이 기능은 ${here}에서 제공할 수 없는 기기 기능이 필요해, 여기서는 사용할 수 없어요. ${there}에서 모든 기능을 사용할 수 있습니다.`
      : `이 기능은 ${here}에 최적화되어 있지 않아 여기서는 사용할 수 없어요. ${there}에서 사용할 수 있습니다.`,
  }
}

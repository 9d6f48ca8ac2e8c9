import { createRoot } from 'react-dom/client'
import { agoraService, type CallParams } from '~/call/rtc/AgoraService'
import { RtcVideo } from '~/call/rtc/RtcVideo'
import { buildSettings } from '~/core/buildSettings'
import { BrowserRtcEngine } from '~/platform/browser/rtc/BrowserRtcEngine'
import { setPlatform } from '~/platform/current'
import type { Platform } from '~/platform/Platform'

declare global {
  interface Window {
    calls: typeof calls
  }
}

setPlatform({
  name: 'android',
  createRtcEngine: async () => new BrowserRtcEngine(buildSettings.inBrowser.rtc, new Audio()),
} as unknown as Platform)
const heard: string[] = []
for (const name of ['onRemoteJoined', 'onRemoteLeft', 'onConnectionLost', 'onError'] as const) {
  agoraService.hooks[name as 'onError'] = (...details: unknown[]) => heard.push([name, ...details].join(' '))
}

const calls = {
  service: agoraService,
  /** What the hooks of the call have heard, in order. */
  heard,
  join(params: CallParams, isVideo: boolean): Promise<boolean> {
    agoraService.setCallParams(params)
    return agoraService.joinChannel(isVideo, new AbortController().signal)
  },
  leave: () => agoraService.leaveChannel(),
}
window.calls = calls

const root = document.querySelector('#root') as HTMLElement
createRoot(root).render(
  <div style={{ position: 'relative', height: '100vh', overflow: 'hidden' }}>
    <RtcVideo side="remote" />
    <div style={{ position: 'absolute', top: 20, right: 20, width: 100, height: 200 }}>
      <RtcVideo side="local" />
    </div>
  </div>,
)

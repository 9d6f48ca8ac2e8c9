import { setAppForeground } from '~/core/appState'
import type { HeartbeatService } from '~/net/services/HeartbeatService'
import { isNotOhosPlatform, platform } from '~/platform/current'
import type { LifecycleState } from '~/platform/Platform'

/** Tells the heartbeat and the rest of the app when the app goes to the background and comes back. */
export class AppLifecycleObserver {
  constructor(private readonly heartbeat: Pick<HeartbeatService, 'start' | 'stop' | 'stopLater'>) {
    // A browser may open the app's window behind other windows.
    if (platform.lifecycle.state !== 'resumed') setAppForeground(false)
    platform.lifecycle.subscribe((state) => this.changed(state))
    if (isNotOhosPlatform()) return
    platform.channels.events('native_app_lifecycle_events', (event) => {
      if (event === 'background') this.changed('inactive')
      else if (event === 'foreground') this.changed('resumed')
    })
  }

  changed(state: LifecycleState): void {
    if (state === 'detached') {
      this.heartbeat.stop()
      return
    }
    const isForeground = state === 'resumed'
    setAppForeground(isForeground)
    if (isForeground) void this.heartbeat.start()
    else this.heartbeat.stopLater()
  }
}

import type { Audio, Boxes, DeviceInfo, Files, Notifications, Permissions } from '../../Platform'
import type { OpenApp } from '../openApp'
import type { ServiceAddresses } from '../ServiceAddresses'

/** The things that the browser's stand-ins for the native side use. */
export interface ChannelHost {
  readonly boxes: Boxes
  readonly appVersion: string
  device(): Promise<DeviceInfo>
  readonly files: Files
  readonly audio: Audio
  /** What the browser says of permissions. `platform` has what a phone app around it says, which knows better. */
  readonly permissions: Permissions
  readonly notifications: Notifications
  readonly openApp: OpenApp
  readonly addresses: ServiceAddresses
  /** Sends the app an event of a channel. */
  emit(channel: string, event: unknown): void
  /** Calls the handler that the app has set for a channel. */
  callApp(channel: string, method: string, args?: unknown): Promise<unknown>
}

/** The methods of one channel, or of one module of the bridge. Their arguments come from the app's own code. */
export type ChannelMethods = Record<string, (args: Record<string, any>) => unknown>

/** Makes a channel's methods on the first call. The data that it keeps live as long as the page. */
export type Channel = (host: ChannelHost) => ChannelMethods

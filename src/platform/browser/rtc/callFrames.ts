/** What the service says in the channel of a call. */
export type ChannelFrame =
  | {
      readonly type: 'joined'
      readonly userId: number
      /** Stays the same when the user's line breaks and comes back. */
      readonly session: string
      /** Whether the one who hears this makes the offer for the connection. */
      readonly offers: boolean
      /** STUN and TURN servers, by which phones in different networks find a way to each other. */
      readonly servers?: readonly RTCIceServer[]
      readonly resident?: Resident
    }
  | { readonly type: 'left'; readonly userId: number }
  | { readonly type: 'pong' }

/** What the apps of a call say to each other through the service. `link` names the connection that is meant. */
export type PeerFrame =
  | { readonly type: 'offer' | 'answer'; readonly link: string; readonly sdp: string }
  | { readonly type: 'address'; readonly link: string; readonly address: RTCIceCandidateInit | null }
  | { readonly type: 'camera'; readonly link: string; readonly on: boolean }

/** What an app says to the service itself. */
export type OwnFrame = { readonly type: 'leave' | 'ping' }

/** Somebody who lives in the local service, played by the page that talks to them. Files are addresses or relative paths. */
export interface Resident {
  /** The recorded lines, the greeting first. */
  readonly voice: readonly string[]
  /** How much higher the voice is than the recorded one. */
  readonly pitch: number
  /** Null in a voice call. */
  readonly backdrop: string | null
  /** Calm, with closed eyes, with the mouth half open, with the mouth open. */
  readonly faces: readonly string[]
}
